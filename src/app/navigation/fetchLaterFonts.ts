import { fetchInTurn } from './fetchInTurn.ts'

const fonts = ['800 1em Tajawal', '700 1em Rajdhani', '400 1em Cairo', '600 1em Cairo', '700 1em Cairo']
/** Arabic and Latin letters come in files of their own. */
const letters = ['ا', '0']

/**
 * Loads the fonts of prices, main buttons and filters, which the first screens don't need. A text that has to wait for
 * its font is laid out twice, first in a font of the phone that takes long to find.
 */
export async function fetchLaterFonts(): Promise<void> {
  for (const font of fonts) {
    for (const letter of letters) {
      if (!document.fonts.check(font, letter)) await fetchInTurn(() => document.fonts.load(font, letter))
    }
  }
}
