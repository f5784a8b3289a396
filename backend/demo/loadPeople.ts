import type { Transaction } from '@electric-sql/pglite'
import bcrypt from 'bcryptjs'
import { addAccount } from '../auth/accounts.ts'
import { type Country, hoursFromNow, type PersonName } from './Country.ts'
import { admin, customPlan, guests, owners, password } from './people.ts'

/** Those whose accounts are printed can sign in with a password. */
export const printed: PersonName[] = ['amina', 'karim', 'nadia', 'admin']

export async function loadPeople(country: Country, transaction: Transaction): Promise<void> {
  const passwordHash = await bcrypt.hash(password, 10)
  let age = 400
  const enter = async (name: PersonName, person: { name: string; email: string; phone?: string }, columns: object) => {
    const { id } = await addAccount(transaction, {
      email: person.email,
      provider: 'email',
      passwordHash: printed.includes(name) ? passwordHash : undefined,
      metadata: { name: person.name },
      confirmed: true,
    })
    age -= 13
    const created_at = hoursFromNow(-24 * age)
    await country.put('app_users', {
      id,
      name: person.name,
      email: person.email,
      email_verified: true,
      created_at,
      ...columns,
    })
    country.people.set(name, { id, name: person.name, phone: person.phone ?? '' })
  }

  await enter('admin', admin, { role: 'admin' })
  for (const [name, owner] of Object.entries(owners)) {
    const plan = owner.plan && {
      subscription_plan: owner.plan,
      subscription_days_left: owner.days,
      subscription_activated_at: hoursFromNow(-24 * ((owner.plan === customPlan.name ? 90 : 30) - owner.days)),
      plan_expires_at: hoursFromNow(24 * owner.days + 5),
      custom_plan: owner.plan === customPlan.name ? customPlan : null,
    }
    await enter(name as PersonName, owner, { role: 'renter', ...plan })
  }
  for (const [name, guest] of Object.entries(guests)) await enter(name as PersonName, guest, {})
}
