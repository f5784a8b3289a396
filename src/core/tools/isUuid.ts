const form = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i

/** Is this the id of a stored person or thing? Built-in ones such as "support" are none. */
export const isUuid = (text: string): boolean => form.test(text)
