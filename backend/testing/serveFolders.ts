import { startBackend } from '../startBackend.ts'

/** Serves a project from several data folders in one process, so that one kill ends them all. */
const [project = '', ...folders] = process.argv.slice(2)
for (const data of folders) {
  const { address, keys } = await startBackend({ project, data })
  console.log(`${address()} ${keys.serviceKey}`)
}
