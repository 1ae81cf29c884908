import { outside } from '../../core/outside'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { transaction } from '../../core/transaction'

const FIRST_CREDITS = 40

const accounts = collection<{ id: number; creditos: number }>('crm_apollo_cuentas')

export const credits = () => accounts.all()[0]?.creditos ?? FIRST_CREDITS

/** Pays within the same transaction that keeps what was bought. */
export function buy(price: number, keep: () => void): void {
  transaction(() => {
    const left = credits() - price
    if (left < 0) throw refused('No quedan créditos de Apollo.')
    const account = accounts.all()[0]
    if (account) accounts.update(account.id, { creditos: left })
    else accounts.create({ creditos: left })
    keep()
  })
}

/** The service takes its time, and may refuse; what it knows stands in `world.ts`. */
export const apollo = outside<object, true>('apollo', { after: 250, answer: () => true })
