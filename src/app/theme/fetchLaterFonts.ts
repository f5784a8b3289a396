/**
 * Fetches the fonts of prices, main buttons and filters, which the first screens do not need. What waits for a font is
 * laid out twice, at first with one of the phone's own that takes long to find.
 */
export async function fetchLaterFonts(): Promise<void> {
  const fonts = ['800 1em Tajawal', '700 1em Rajdhani', '400 1em Cairo', '600 1em Cairo', '700 1em Cairo']
  await Promise.all(fonts.map((font) => document.fonts.load(font, 'ا0')))
}
