interface ImportMetaEnv {
  readonly VITE_BACKEND_URL?: string
  readonly VITE_BACKEND_KEY?: string
  readonly EMBEDDED_BACKEND_KEY: string
  /** That of `package.json`. */
  readonly INSTALLED_VERSION: string
}
