/**
 * Fetches the fonts of prices and main buttons, which the first screens do not need. A page that waits for a font is laid
 * out twice, at first with one of the phone's own that takes long to find.
 */
export async function fetchBoldFonts(): Promise<void> {
  const fonts = ['800 1em Tajawal', '700 1em Rajdhani']
  await Promise.all(fonts.map((font) => document.fonts.load(font, 'ا0')))
}
