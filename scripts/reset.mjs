import { existsSync, readFileSync, rmSync } from 'node:fs'
import { fail } from './prepare.mjs'

const holder = existsSync('.data/database.lock') && Number(readFileSync('.data/database.lock', 'utf8'))
if (holder && isRunning(holder)) fail(`Tavelo is running (process ${holder}): end it first.`)
rmSync('.data', { recursive: true, force: true })
console.log('The data is gone: the next "npm start" begins anew.')

function isRunning(id) {
  try {
    return process.kill(id, 0)
  } catch (error) {
    return error.code === 'EPERM'
  }
}
