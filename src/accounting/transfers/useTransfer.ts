/*
 * Leads a bank transfer through numbered steps: 0 chooses the linked account, 1 signs in to its
 * bank, 2 fills in the order and 3 shows what came of it. Signing in yields a session key and the
 * two lists of accounts, and the order cannot go out without that key. Calls remember the talk
 * they were started in, so a reply that comes after the user has moved on does not fill the form
 * of another account. What was typed lives in React state alone, and leaving with it unsent raises
 * a question.
 */
import { useState } from 'react'
import { NO_LOGIN } from '@/accounting/banks/BankLoginFields'
import { bankCall } from '@/accounting/banks/bankCall'
import { giveBack, useBankSession } from '@/accounting/banks/useBankSession'
import type { BankAccountEntry } from '@/accounting/model/bankAccounts'
import { maskNumber } from '@/accounting/model/bankAccounts'
import type { BankConnectionRecord } from '@/accounting/model/banks'
import { readTransferAmount } from '@/accounting/transfers/transferAmount'
import { useBackStep } from '@/lib/wayBack'
import { keyOfTries } from '@/shell/forms/keyOfTries'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'

export type Destination = {
  account: string
  name?: string | null
  institution?: string | null
  currency?: string | null
}
export type Device = { type?: string; name?: string }
/**
 * `complaint` is set when the order has a request id but was not accepted; `devices` is then
 * empty.
 */
type Sent = { id?: number; devices: Device[]; complaint?: string }

const NOTHING = { cuenta_origen: '', cuenta_destino: '', monto: '', concepto: '' }

const LOOK_FIRST =
  'El banco puede haber recibido la orden: mira la lista de transferencias antes de enviar otros datos.'

/**
 * An empty number falls through to the id as well as a missing one. With neither, the result is
 * '', which `isReady` reads as no account chosen.
 */
export const numberOf = ({ number, id }: BankAccountEntry) => number || id || ''

/** From the choice of an account to the order that waits for its authorisation. */
export function useTransfer() {
  const session = useBankSession()
  const [step, setStep] = useState(0)
  const [account, setAccount] = useState<BankConnectionRecord | null>(null)
  const [login, setLogin] = useState(NO_LOGIN)
  const [origins, setOrigins] = useState<BankAccountEntry[]>([])
  const [destinations, setDestinations] = useState<Destination[]>([])
  const [fields, setFields] = useState(NOTHING)
  const [sent, setSent] = useState<Sent>({ devices: [] })
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState('')

  /** An order went out, and nobody knows whether the bank has it. */
  const [isDoubtful, setDoubtful] = useState(false)
  // Step 3 asks nothing although the fields are still filled, because the order has been answered
  // by then. Before that, doubt about a sent order outranks unsent text: it asks even with both
  // fields empty, and with its own wording.
  useLeaveQuestion(
    step < 3 && (isDoubtful || fields.monto !== '' || fields.concepto !== ''),
    isDoubtful ? LOOK_FIRST : 'La transferencia no se ha enviado, y esta página no guarda lo que escribiste.',
  )

  /** What one bank has told means nothing to the next. */
  const forget = () => {
    setOrigins([])
    setDestinations([])
    // Amount and concept stay, since they do not depend on the bank; a user who changes accounts
    // need not type them again.
    setFields(now => ({ ...now, cuenta_origen: '', cuenta_destino: '' }))
  }
  const chooseAccount = (next: BankConnectionRecord | null) => {
    // Ending the session comes first, so that a call still running finds its talk over and leaves
    // the new state alone. That call then skips its own `setBusy(false)` too, which is why busy is
    // cleared here. Doubt about an earlier order is left standing on purpose of the question
    // above: it concerns the bank, not this choice.
    session.end()
    forget()
    setBusy(false)
    setError('')
    setLogin(NO_LOGIN)
    setAccount(next)
    setStep(next ? 1 : 0)
  }
  useBackStep(step === 1, () => chooseAccount(null))

  // Opens a session, fetches both lists with its key and moves on to step 2. A failure leaves the
  // user on step 1 with the login still filled in, ready for another try.
  const signIn = async () => {
    if (!account || !login.username || !login.password) return
    const talk = session.begin()
    forget()
    setError('')
    setBusy(true)
    try {
      const body = { provider: account.proveedor_codigo, ...login }
      const reply = await bankCall(route('contabilidad.transferencias.login'), body)
      if (reply.status !== 'success' || !reply.session_key) {
        // A bank that asks further questions waits for answers that nobody can give here.
        giveBack(reply.session_key)
        if (!session.isOver(talk)) setError(reply.error || 'Error al conectar con el banco')
        return
      }
      // A key that the session does not take is not used: no list is fetched with it.
      if (!session.take(talk, reply.session_key)) return
      const key = { session_key: reply.session_key }
      // Both lists are asked for at once. If either call throws, the catch below reports it and
      // the step does not change; a reply with another status than success merely leaves its list
      // empty, and step 2 opens all the same.
      const [from, to] = await Promise.all([
        bankCall<{ accounts: BankAccountEntry[] }>(route('contabilidad.transferencias.cuentas-origen'), key),
        bankCall<{ destinations: Destination[] }>(route('contabilidad.transferencias.destinos'), key),
      ])
      if (session.isOver(talk)) return
      const accounts = from.status === 'success' ? (from.accounts ?? []) : []
      setOrigins(accounts)
      if (to.status === 'success') setDestinations(to.destinations ?? [])
      // The books follow the linked account: it is the one that pays.
      const own = accounts.find(
        entry =>
          maskNumber(entry) === account.numero_cuenta_enmascarado &&
          (entry.currency || 'CLP') === account.moneda,
      )
      // Without a match in both masked number and currency the origin stays '', and `isReady`
      // holds the order back until the user picks one.
      setFields(now => ({ ...now, cuenta_origen: own ? numberOf(own) : '' }))
      // The password is dropped from state as soon as it has served; from here on the session key
      // is enough.
      setLogin(NO_LOGIN)
      setStep(2)
    } catch {
      if (!session.isOver(talk)) setError('Error de conexión')
    } finally {
      // A newer talk may be busy by now, and an old one must not switch off its indicator.
      if (!session.isOver(talk)) setBusy(false)
    }
  }

  const currency = account?.moneda ?? 'CLP'
  // A blank field gives undefined and so differs from an amount that could not be read, which
  // gives a result without `amount`. Neither can be sent.
  const amount = fields.monto.trim() ? readTransferAmount(fields.monto, currency) : undefined
  const isReady =
    session.key !== '' &&
    fields.cuenta_origen !== '' &&
    fields.cuenta_destino !== '' &&
    fields.concepto.trim() !== '' &&
    amount !== undefined &&
    'amount' in amount

  // Sends the order once `isReady` holds. The check on `'amount' in amount` inside it is also what
  // lets TypeScript read `amount.amount` below.
  const order = async () => {
    if (!isReady || !account) return
    const destination = destinations.find(({ account }) => account === fields.cuenta_destino)
    const url = route('contabilidad.transferencias.store')
    // The session key stays out of this object and joins just the body that is sent, so the key of
    // tries is derived from the order alone.
    const order = {
      conexion_bancaria_id: account.id,
      cuenta_origen: fields.cuenta_origen,
      cuenta_destino: fields.cuenta_destino,
      institucion_destino: destination?.institution ?? '',
      nombre_destinatario: destination?.name ?? '',
      concepto: fields.concepto.trim(),
      monto: amount.amount,
      moneda: currency,
    }
    // A new login makes no second transfer of it.
    const tries = keyOfTries({ method: 'POST', url, data: order })
    const talk = session.current()
    setError('')
    setBusy(true)
    try {
      const reply = await bankCall<{
        request_id: string
        transferencia_id: number
        authorization_devices: Device[]
      }>(url, { ...order, session_key: session.key }, tries.headers)
      // A server that broke down on the way says nothing about the order.
      const isAnswer = reply.status !== undefined || reply.request_id !== undefined
      // A reply of `{}` has neither status nor request id and ends the try as unanswered; one with
      // `status: 'error'` is a plain refusal and counts as recorded.
      tries.end({ kind: isAnswer ? 'recorded' : 'unanswered' })
      // Set before the talk is checked, so the doubt is kept even when the user has already gone
      // to another account.
      setDoubtful(!isAnswer)
      if (session.isOver(talk)) return
      const isTaken = reply.status === 'success' || reply.status === 'needs_authorization'
      const complaint = reply.error || 'Error al preprocesar la transferencia'
      // Three outcomes part here. Without acceptance or request id the form stays, with the
      // complaint and, if there was no real answer, the advice to look first. A request id without
      // acceptance goes on to step 3 with the complaint. An accepted order goes there with its
      // devices.
      if (!isTaken && !reply.request_id) return setError(isAnswer ? complaint : `${complaint}. ${LOOK_FIRST}`)
      setSent({
        id: reply.transferencia_id,
        devices: isTaken ? (reply.authorization_devices ?? []) : [],
        complaint: isTaken ? undefined : complaint,
      })
      setStep(3)
    } catch {
      // The connection can break after the order has left, so an exception proves nothing about
      // whether it arrived.
      setDoubtful(true)
      setError(`Error de conexión. ${LOOK_FIRST}`)
    } finally {
      if (!session.isOver(talk)) setBusy(false)
    }
  }

  return {
    step,
    account,
    chooseAccount,
    login,
    setLogin,
    signIn,
    origins,
    destinations,
    fields,
    change: (changes: Partial<typeof NOTHING>) => setFields(now => ({ ...now, ...changes })),
    currency,
    amount,
    isReady,
    order,
    sent,
    busy,
    error,
  }
}
