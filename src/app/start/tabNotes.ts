/** Small texts that stay with this tab while another site is open in it. Where the browser refuses, there are none. */
export const tabNotes = {
  get(key: string): string {
    try {
      return sessionStorage.getItem(key) ?? ''
    } catch {
      return ''
    }
  },

  set(key: string, text: string): void {
    try {
      sessionStorage.setItem(key, text)
    } catch {
      // `get` then returns an empty text.
    }
  },
}
