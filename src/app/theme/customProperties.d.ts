import 'react'

declare module 'react' {
  /** Components hand colours and sizes to their style sheets as custom properties. */
  interface CSSProperties {
    [property: `--${string}`]: string | number | undefined
  }
}
