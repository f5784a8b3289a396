import type { Plugin } from 'vite'

/** Puts the style sheets behind the first logo: a page shows nothing of what comes after one that is on its way. */
export function logoBeforeStyles(): Plugin {
  return {
    name: 'logo-before-styles',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const links = html.match(/<link rel="stylesheet"[^>]*>/g) ?? []
        return links.reduce((page, link) => page.replace(link, '').replace('</body>', `${link}</body>`), html)
      },
    },
  }
}
