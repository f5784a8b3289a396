import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import { expect, inject, onTestFinished } from 'vitest'
import { computer, openBrowser, phone } from './phone.ts'

/** All test files of this process share one browser. */
let browser: Promise<Browser> | undefined

const consoleErrors = new WeakMap<Page, string[]>()

/** What the page wrote to the console as errors. Errors that nobody caught fail the test by themselves. */
export const consoleErrorsOf = (page: Page): string[] => consoleErrors.get(page) ?? []

interface Visit {
  path?: string
  /** Keep the app on the device, as a real visit does. Most tests want the network's answer. */
  installs?: boolean
  /** The test begins with somebody signed in: `signInAs` opens the app, which costs more than all else. */
  signsIn?: boolean
  /** The app runs in a wide window, with a mouse and a keyboard. */
  onComputer?: boolean
  /** The test sets the phone's time zone itself, and changes it. */
  travels?: boolean
  /**
   * A picture that the camera shows, or 'refused' if the user doesn't allow the camera. By default there is no camera.
   */
  camera?: Buffer | 'refused'
  /** The program of another browser. */
  program?: string
}

/** Opens the app on a device of its own, which nobody has used before; it is gone after the test. */
export async function openApp({
  path = '/',
  installs = false,
  signsIn = false,
  onComputer = false,
  travels = false,
  camera,
  program,
}: Visit = {}): Promise<Page> {
  browser ??= openBrowser()
  const opened = camera ? openBrowserWith(camera) : program ? openForTest([], program) : browser
  const context = await (await opened).newContext({
    ...(onComputer ? computer : phone),
    ...(travels && { timezoneId: undefined }),
    baseURL: inject('address'),
    serviceWorkers: installs ? 'allow' : 'block',
  })
  // As long as a poll: the machine may be busy.
  context.setDefaultTimeout(60_000)
  const page = await context.newPage()
  const written: string[] = []
  const errors: string[] = []
  const uncaught: Error[] = []
  consoleErrors.set(page, errors)
  page.on('console', (message) => {
    written.push(message.text())
    if (message.type() === 'error') errors.push(message.text())
  })
  page.on('pageerror', (error) => uncaught.push(error))

  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await showFailure(page, task.name, written)
    // Some answers may still be under way.
    for (const each of context.pages()) await each.unrouteAll({ behavior: 'ignoreErrors' })
    await context.close()
    expect(uncaught, 'errors that nobody caught').toEqual([])
  })
  await page.goto(signsIn ? '/icon-192.png' : path)
  return page
}

/** Chromium can play a video instead of a camera: here the same picture ten times. */
async function openBrowserWith(camera: Buffer | 'refused'): Promise<Browser> {
  const wishes = ['fake-device-for-media-stream']
  if (camera === 'refused') wishes.push('fake-ui-for-media-stream=deny')
  else {
    const film = join(mkdtempSync(join(tmpdir(), 'tavelo-camera-')), 'film.mjpeg')
    writeFileSync(film, Buffer.concat(Array<Buffer>(10).fill(camera)))
    wishes.push('fake-ui-for-media-stream', `file-for-fake-video-capture=${film}`)
  }
  return openForTest(wishes.map((wish) => `--use-${wish}`))
}

async function openForTest(...wishes: Parameters<typeof openBrowser>): Promise<Browser> {
  const opened = await openBrowser(...wishes)
  onTestFinished(() => opened.close())
  return opened
}

async function showFailure(page: Page, test: string, written: string[]): Promise<void> {
  const folder = join(tmpdir(), 'tavelo-failures')
  mkdirSync(folder, { recursive: true })
  const picture = join(folder, `${test.replace(/[^\p{L}\p{N}]+/gu, '-')}.png`)
  await page.screenshot({ path: picture }).catch(() => {})
  console.error([`${test}: ${page.url()}, picture in ${picture}`, ...written].join('\n'))
}
