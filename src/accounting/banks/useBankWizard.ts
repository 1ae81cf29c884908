/*
 * Leads somebody through choosing a bank, signing in, answering its questions and reading the
 * accounts, and holds the state that a screen needs for it. signIn opens a new conversation and
 * verify goes on with the same one; both pass through read, which fetches the accounts, moves to
 * the verification or sets an error. Requests are tied to the number of their conversation, and an
 * answer whose conversation was left meanwhile changes nothing on the screen.
 */
import { useState } from 'react'
import { type BankLogin, NO_LOGIN } from '@/accounting/banks/BankLoginFields'
import { type BankReply, bankCall } from '@/accounting/banks/bankCall'
import { useBankSession } from '@/accounting/banks/useBankSession'
import type { BankAccountEntry, BankProvider } from '@/accounting/model/bankAccounts'

type Asked = { field: string; prompt: string; value: string }
const NOT_ASKED: Asked = { field: '', prompt: '', value: '' }
type Step = 'bank' | 'login' | 'verification' | 'account'

/** The way from the choice of a bank to the accounts that somebody has there, with as many questions as it asks. */
export function useBankWizard() {
  const session = useBankSession()
  const [provider, setProvider] = useState<BankProvider | null>(null)
  const [step, setStep] = useState<Step>('bank')
  const [login, setLogin] = useState(NO_LOGIN)
  const [asked, setAsked] = useState(NOT_ASKED)
  const [accounts, setAccounts] = useState<BankAccountEntry[]>([])
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState('')
  /** The bank has let somebody in, but its accounts didn't come. */
  const [lacksAccounts, setLacksAccounts] = useState(false)

  const begin = () => {
    setBusy(true)
    setError('')
    setLacksAccounts(false)
  }
  /** What one bank has told means nothing to the next. */
  const forget = () => {
    session.end()
    setBusy(false)
    setError('')
    setLacksAccounts(false)
    setAccounts([])
    setAsked(NOT_ASKED)
  }

  const goTo = (next: Step) => {
    // The password stays in state no longer than the login step. A refused login stays on that
    // step and keeps it for another try.
    if (next !== 'login') setLogin(NO_LOGIN)
    setStep(next)
  }

  const chooseBank = (next: BankProvider) => {
    forget()
    setProvider(next)
    goTo('login')
  }

  const showAccounts = async (talk: number, key: string) => {
    const reply = await bankCall<{ accounts: BankAccountEntry[] }>(route('contabilidad.bancos.cuentas'), {
      session_key: key,
    }).catch(() => ({ status: 'unanswered', error: 'Error al obtener cuentas bancarias' }) as const)
    if (session.isOver(talk)) return
    if (reply.status !== 'success') {
      // The session is still held here, so askAccounts can try again with the same key and without
      // another login.
      setLacksAccounts(true)
      return setError(reply.error || 'Error al obtener cuentas')
    }
    setAccounts(('accounts' in reply && reply.accounts) || [])
    goTo('account')
  }

  type Texts = { refused: string; unanswered: string }
  // talk is the number that the answer must still match. heldKey is used when a question comes
  // without a session_key of its own.
  const read = async (talk: number, ask: () => Promise<BankReply>, heldKey: string, texts: Texts) => {
    begin()
    try {
      const reply = await ask()
      if (reply.status === 'success' && reply.session_key) {
        // busy stays on until the accounts are here too, because finally runs after this await.
        if (session.take(talk, reply.session_key)) await showAccounts(talk, reply.session_key)
      } else if (reply.status === 'interaction_required') {
        if (!session.take(talk, reply.session_key || heldKey)) return
        // The bank may ask again after an answer, so the value starts empty each time. A question
        // that names no field goes as 'otp'.
        setAsked({ field: reply.field || 'otp', prompt: reply.context || reply.message || '', value: '' })
        goTo('verification')
      } else if (!session.isOver(talk)) setError(reply.error || texts.refused)
    } catch {
      if (!session.isOver(talk)) setError(texts.unanswered)
    } finally {
      if (!session.isOver(talk)) setBusy(false)
    }
  }

  return {
    provider,
    step,
    login,
    setLogin: (next: BankLogin) => setLogin(next),
    asked,
    answer: (value: string) => setAsked({ ...asked, value }),
    accounts,
    busy,
    error,
    chooseBank,
    backToBanks: () => {
      forget()
      goTo('bank')
    },
    signIn: () => {
      if (!login.username || !login.password) return setError('Completa usuario y contraseña')
      const body = { provider: provider?.code, ...login }
      // session.begin() runs before the request and gives back the key of an earlier try, so there
      // is no held key to pass.
      void read(session.begin(), () => bankCall(route('contabilidad.bancos.login'), body), '', {
        refused: 'Error al conectar con el banco',
        unanswered: 'Error de red al intentar conectar',
      })
    },
    verify: () => {
      if (!asked.value) return setError('Ingresa el código de verificación')
      const body = { session_key: session.key, field: asked.field, value: asked.value }
      // Goes on under current(): begin() would give back the very key that this request needs.
      void read(session.current(), () => bankCall(route('contabilidad.bancos.mfa'), body), session.key, {
        refused: 'Código de verificación incorrecto',
        unanswered: 'Error de red al enviar verificación',
      })
    },
    askAccounts: lacksAccounts
      ? async () => {
          const talk = session.current()
          begin()
          await showAccounts(talk, session.key)
          if (!session.isOver(talk)) setBusy(false)
        }
      : undefined,
    leaveBank: session.end,
  }
}
