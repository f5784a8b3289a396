/** The backend of this build. Without `VITE_BACKEND_URL` it is the embedded one, on the app's own address. */
export const backendSettings = {
  get address(): string {
    return import.meta.env.VITE_BACKEND_URL || location.origin
  },
  key: import.meta.env.VITE_BACKEND_URL
    ? (import.meta.env.VITE_BACKEND_KEY ?? '')
    : import.meta.env.EMBEDDED_BACKEND_KEY,
}
