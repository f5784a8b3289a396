import type { Plugin } from 'vite'

/**
 * The browser paints nothing before the style sheets that it knows of. Those for print do not hold it back: the first
 * logo stands at once, and the app puts them in force before it draws (`applyStyles`).
 */
export function stylesBesideLogo(): Plugin {
  return {
    name: 'styles-beside-logo',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler: (html) =>
        html.includes('first-logo')
          ? html.replaceAll('<link rel="stylesheet"', '<link rel="stylesheet" media="print" fetchpriority="high"')
          : html,
    },
  }
}
