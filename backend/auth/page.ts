import { html } from 'hono/html'

type Html = ReturnType<typeof html>

/** The frame of the service's own pages, which a person sees between two pages of the app. */
export const page = (title: string, body: Html) => html`<!doctype html>
<html lang="ar" dir="rtl">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="referrer" content="no-referrer">
<title>${title}</title>
<style>
  :root { color-scheme: light dark; }
  body { max-width: 26rem; margin: 0 auto; padding: 1.5rem 1rem; font: 1rem/1.6 system-ui, sans-serif; }
  h1 { font-size: 1.4rem; }
  h2 { margin: 0.25rem 0 0.75rem; font-size: 1.05rem; }
  label { display: block; margin: 1rem 0; font-weight: 600; }
  input { box-sizing: border-box; width: 100%; min-height: 3rem; margin-top: 0.25rem; padding: 0 0.75rem;
    border: 1px solid #8888; border-radius: 0.75rem; font: inherit; }
  button, .button { display: flex; align-items: center; justify-content: center; box-sizing: border-box; width: 100%;
    min-height: 3rem; border: 0; border-radius: 0.75rem; background: #1a56c4; color: #fff; font: inherit;
    font-weight: 600; text-decoration: none; cursor: pointer; }
  button.quiet { margin-top: 0.75rem; background: none; color: inherit; }
  article { margin: 1rem 0; padding: 1rem; border: 1px solid #8884; border-radius: 1rem; overflow-wrap: anywhere; }
  .empty { padding: 3rem 0; text-align: center; opacity: 0.7; }
</style>
<body>${body}</body>
</html>`
