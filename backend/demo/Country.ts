import type { Transaction } from '@electric-sql/pglite'
import { type Columns, insertRow } from '../insertRow.ts'
import type { GuestName, OwnerName } from './people.ts'

export type PersonName = GuestName | OwnerName | 'admin'

export interface LoadedHouse {
  id: string
  owner: OwnerName
  title: string
  price: number
}

/** What is being loaded: its people and houses by their names, and the time as seen from today. */
export class Country {
  readonly people = new Map<PersonName, { id: string; name: string; phone: string }>()
  readonly houses = new Map<string, LoadedHouse>()

  constructor(private readonly transaction: Transaction) {}

  person(name: PersonName) {
    const person = this.people.get(name)
    if (!person) throw new Error(`Nobody is called ${name}`)
    return person
  }

  house(name: string): LoadedHouse {
    const house = this.houses.get(name)
    if (!house) throw new Error(`No house is called ${name}`)
    return house
  }

  /** What follows is done by this person, as far as the database asks who acts. */
  async as(name: PersonName): Promise<void> {
    const claims = JSON.stringify({ sub: this.person(name).id, role: 'authenticated' })
    await this.transaction.query("select set_config('request.jwt.claims', $1, true)", [claims])
  }

  put(table: string, columns: Columns): Promise<Columns & { id: string }> {
    return insertRow(this.transaction, table, columns)
  }

  async run(sql: string, values: unknown[] = []): Promise<void> {
    await this.transaction.query(sql, values)
  }
}

const hour = 3_600_000

/** Some hours from now, into the past with a minus. */
export const hoursFromNow = (hours: number) => new Date(Date.now() + hours * hour).toISOString()

/** The calendar day of Algeria that lies so many days from today. */
export const dayFromNow = (days: number) =>
  new Date(Date.now() + days * 24 * hour).toLocaleDateString('en-CA', { timeZone: 'Africa/Algiers' })
