import type { Transaction } from '@electric-sql/pglite'
import bcrypt from 'bcryptjs'
import { addAccount } from '../auth/accounts.ts'
import type { ObjectStore } from '../storage/ObjectStore.ts'
import { type DemoLoader, hoursFromNow, type PersonName } from './DemoLoader.ts'
import { loadPicture } from './loadPicture.ts'
import { admin, customPlan, guests, owners, password } from './people.ts'

/** Those whose accounts are printed. Nobody else can sign in with a password. */
const printed: PersonName[] = ['amina', 'karim', 'nadia', 'admin']

export async function loadPeople(loader: DemoLoader, transaction: Transaction, store: ObjectStore): Promise<void> {
  // The start prints this password, so it needs no slow hash, and signing in is quicker.
  const passwordHash = await bcrypt.hash(password, 4)
  const persons = Object.entries({ admin, ...owners, ...guests }) as [PersonName, { name: string; email: string }][]

  for (const [place, [key, person]] of persons.entries()) {
    const { id } = await addAccount(transaction, {
      email: person.email,
      provider: 'email',
      passwordHash: printed.includes(key) ? passwordHash : undefined,
      metadata: { name: person.name },
      confirmed: true,
    })
    const photo = `profiles/profile_${id}_${Date.now()}.webp`
    await loader.put('app_users', {
      id,
      name: person.name,
      email: person.email,
      email_verified: true,
      photo_url: key === 'admin' ? null : await loadPicture(store, `face-${key}`, photo),
      created_at: hoursFromNow(-24 * (390 - place * 13)),
      ...(key === 'admin' ? { role: 'admin' } : key in owners && ownerColumns(owners[key as keyof typeof owners])),
    })
    loader.people.set(key, { id, name: person.name, phone: 'phone' in person ? String(person.phone) : '' })
  }
}

function ownerColumns({ plan, days }: (typeof owners)[keyof typeof owners]) {
  if (!plan) return { role: 'renter' }
  const isCustom = plan === customPlan.name
  return {
    role: 'renter',
    subscription_plan: plan,
    subscription_days_left: days,
    subscription_activated_at: hoursFromNow(-24 * ((isCustom ? customPlan.days : 30) - days)),
    plan_expires_at: hoursFromNow(24 * days + 5),
    custom_plan: isCustom ? customPlan : null,
  }
}
