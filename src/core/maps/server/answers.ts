type Headers = Record<string, string>

/** The map and its workers ask from pages of any origin. */
const corsHeaders: Headers = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, OPTIONS',
  'Access-Control-Allow-Headers': 'Content-Type',
}
const aDay = 'public, max-age=86400'

/** The answers that maps get, each with the headers for its contents. */
export const answers = {
  empty: (status: number) => new Response(null, { status, headers: corsHeaders }),
  text: (status: number, body: string) => new Response(body, { status, headers: corsHeaders }),
  json: (body: string, cacheControl = aDay) =>
    new Response(body, {
      headers: { ...corsHeaders, 'Content-Type': 'application/json', 'Cache-Control': cacheControl },
    }),
  /** Tiles and glyphs. Compressed contents get the header that says so. */
  protobuf: (body: Uint8Array<ArrayBuffer>) =>
    new Response(body, {
      headers: {
        ...corsHeaders,
        'Content-Type': 'application/x-protobuf',
        'Cache-Control': 'no-cache',
        ...(isGzipped(body) && { 'Content-Encoding': 'gzip' }),
      },
    }),
  sprite: (path: string, body: Uint8Array<ArrayBuffer>) =>
    new Response(body, {
      headers: {
        ...corsHeaders,
        'Content-Type': path.endsWith('.png') ? 'image/png' : 'application/json',
        'Cache-Control': aDay,
      },
    }),
}

export const isGzipped = (data: Uint8Array): boolean => data[0] === 0x1f && data[1] === 0x8b
