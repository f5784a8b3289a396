import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

/** Chromium without a window. The browser tests take half the processor time with it. */
const shell = 'chromium-headless-shell'
const names = [shell, 'chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome.exe']

/** The browser for the tests: the one that CHROMIUM names, else the first on the PATH. */
export const findChromium = () => process.env.CHROMIUM || find(names)

/** The browser that is the quickest for tests, or the one that CHROMIUM names. */
export const findQuickChromium = () => process.env.CHROMIUM || find([shell])

function find(names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram)
}

function isProgram(file) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}
