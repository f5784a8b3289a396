/**
 * Loads the fonts of prices, main buttons and filters, which the first screens don't need. A text that has to wait for
 * its font is laid out twice, first in a font of the phone that takes long to find.
 */
export async function fetchLaterFonts(): Promise<void> {
  const fonts = ['800 1em Tajawal', '700 1em Rajdhani', '400 1em Cairo', '600 1em Cairo', '700 1em Cairo']
  await Promise.all(fonts.map((font) => document.fonts.load(font, 'ا0')))
}
