import { createStore, promisifyRequest, type UseStore } from 'idb-keyval'
import { forgetAtSessionEnd } from '../backend/session.ts'
import { attempt } from '../tools/attempt.ts'

let opened: UseStore | undefined
const store: UseStore = (mode, step) => {
  opened ??= createStore('kept_forms', 'fields')
  return opened(mode, step)
}

/** The range of all fields of a form: each is stored under the form's name and its own. */
const fieldsOf = (form: string) => IDBKeyRange.bound([form], [form, []])

/** What is typed and picked in forms, pictures included, kept on the device until the form is sent or given up. */
export const keptForms = {
  /** Deletes the unfinished forms at each sign-out, also those whose page was not opened again. */
  start(): void {
    forgetAtSessionEnd(() => {
      void attempt('[keptForms] not forgotten: ', () =>
        store('readwrite', (fields) => promisifyRequest(fields.clear())),
      )
    })
  },

  async read(form: string): Promise<Record<string, unknown>> {
    const found = await attempt('[keptForms] not read: ', () =>
      store('readonly', async (fields) => {
        const keys = promisifyRequest(fields.getAllKeys(fieldsOf(form)))
        const values = promisifyRequest(fields.getAll(fieldsOf(form)))
        return { keys: await keys, values: await values }
      }),
    )
    return Object.fromEntries(
      (found?.keys ?? []).map((key, index) => [String([key].flat().at(-1)), found?.values[index]]),
    )
  },

  /** Each field is stored for itself, so that typing a letter doesn't write all pictures again. */
  async write(form: string, changed: object): Promise<void> {
    await attempt('[keptForms] not written: ', () =>
      store('readwrite', (fields) => {
        for (const [field, value] of Object.entries(changed)) fields.put(value, [form, field])
        return promisifyRequest(fields.transaction)
      }),
    )
  },

  async forget(form: string): Promise<void> {
    await attempt('[keptForms] not forgotten: ', () =>
      store('readwrite', (fields) => promisifyRequest(fields.delete(fieldsOf(form)))),
    )
  },
}
