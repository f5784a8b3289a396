import { createStore, promisifyRequest, type UseStore } from 'idb-keyval'
import { attempt } from '../tools/attempt.ts'

let opened: UseStore | undefined
const store: UseStore = (mode, step) => {
  opened ??= createStore('kept_forms', 'fields')
  return opened(mode, step)
}

/** The user to whom the kept forms belong. */
interface Owner {
  /** Empty after a user has signed out himself. */
  readonly userId: string
  /** When the app first started without this user. */
  readonly missedSince?: number
}

const ownerKey = ['']
/** In milliseconds. A user who stays away for longer may have deleted the account on another device. */
const keptFor = 30 * 24 * 60 * 60 * 1000

const ownerOf = (fields: IDBObjectStore): Promise<Owner | undefined> => promisifyRequest(fields.get(ownerKey))
const isFor = (userId: string, owner?: Owner) => !owner || owner.userId === userId
const setOwner = (fields: IDBObjectStore, owner: Owner) => promisifyRequest(fields.put(owner, ownerKey))

/** Runs a step, unless the forms have gone to another account meanwhile: all tabs of the device share them. */
const ofUser = <T>(userId: string, mode: IDBTransactionMode, step: (fields: IDBObjectStore) => Promise<T>) =>
  store(mode, async (fields) => (isFor(userId, await ownerOf(fields)) ? step(fields) : undefined))

/** The range of all fields of a form: each is stored under the form's name and its own. */
const fieldsOf = (form: string) => IDBKeyRange.bound([form], [form, []])

async function forgetRange(userId: string, range: IDBKeyRange): Promise<void> {
  await attempt('[keptForms] not forgotten: ', () =>
    ofUser(userId, 'readwrite', (fields) => promisifyRequest(fields.delete(range))),
  )
}

/**
 * The contents of unfinished forms, pictures included. The device keeps them until the form is sent or given up. When a
 * session ends by itself, the forms wait for their user.
 */
export const keptForms = {
  /** Call before the pages of an account open: deletes what another one has left unfinished. */
  async handOver(userId: string): Promise<void> {
    await attempt('[keptForms] not handed over: ', () =>
      store('readwrite', async (fields) => {
        if (!userId || !isFor(userId, await ownerOf(fields))) fields.clear()
        await setOwner(fields, { userId })
      }),
    )
  },

  /** Call when a user signs out himself, or deletes his account. */
  forgetAll: (): Promise<void> => keptForms.handOver(''),

  /** Call when the app starts and nobody is signed in: deletes forms whose user has long been away. */
  async missOwner(): Promise<void> {
    await attempt('[keptForms] owner not missed: ', () =>
      store('readwrite', async (fields) => {
        const owner = await ownerOf(fields)
        if (!owner) return
        const { missedSince = Date.now() } = owner
        if (Date.now() - missedSince > keptFor) fields.clear()
        else await setOwner(fields, { ...owner, missedSince })
      }),
    )
  },

  async read(userId: string, form: string): Promise<Record<string, unknown>> {
    const found = await attempt('[keptForms] not read: ', () =>
      ofUser(userId, 'readonly', async (fields) => {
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
  async write(userId: string, form: string, changed: object): Promise<void> {
    await attempt('[keptForms] not written: ', () =>
      ofUser(userId, 'readwrite', (fields) => {
        for (const [field, value] of Object.entries(changed)) fields.put(value, [form, field])
        return promisifyRequest(fields.transaction)
      }),
    )
  },

  forget: (userId: string, form: string): Promise<void> => forgetRange(userId, fieldsOf(form)),

  /**
   * Deletes the forms of a kind that were begun more than a month ago. It is for pages that begin a new one each time
   * they are opened, and name it after that moment: "edit 1798761600000".
   */
  forgetOld: (userId: string, kind: string): Promise<void> =>
    forgetRange(userId, IDBKeyRange.bound([`${kind} `], [`${kind} ${Date.now() - keptFor}`])),
}
