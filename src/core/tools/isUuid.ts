const form = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i

/** True for the id of a stored record. Built-in ids such as "support" are none. */
export const isUuid = (text: string): boolean => form.test(text)
