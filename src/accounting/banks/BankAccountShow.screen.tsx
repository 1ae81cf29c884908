/*
 * Shows one linked bank account with its facts, its stored movements and a desk for talking to the
 * bank. Signing in at the desk yields a session key, and that key decides what the desk offers:
 * the login form while it is empty, the date range and synchronisation once it is set. A
 * successful synchronisation doesn't bring the movements itself; the page props are reloaded a
 * little later and the table draws them. The cards section uses the same key but keeps its own
 * state.
 */
import { Head, router } from '@inertiajs/react'
import { ArrowLeftRight, CreditCard, Landmark, LogOut, RefreshCw } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { BankLoginFields, NO_LOGIN } from '@/accounting/banks/BankLoginFields'
import { ConnectionState } from '@/accounting/banks/BankStateBadge'
import { type BankReply, bankCall } from '@/accounting/banks/bankCall'
import { movementColumns } from '@/accounting/banks/movementColumns'
import { giveBack, useBankSession } from '@/accounting/banks/useBankSession'
import { withoutSecrets } from '@/accounting/model/bankSecrets'
import { type BankConnectionRecord, type BankMovementRecord, movementStates } from '@/accounting/model/banks'
import { formatMoney, today } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'
import { Field, Input } from '@/ui/Field'
import { Settling } from '@/ui/Settling'

type BankAccountShowProps = {
  /**
   * The reload after a synchronisation names these props as strings, so renaming one here means
   * changing the lists of `only` as well.
   */
  conexion: BankConnectionRecord
  movimientos: PaginatedData<BankMovementRecord>
  filters: Filters
}

/**
 * The page itself holds no bank state; all of it lives in `BankDesk`. The desk is keyed by the
 * account's id, so going from one account to another mounts a new desk, and the typed login, the
 * dates and the last message of the first account don't carry over.
 */
export default function BankAccountShow({ conexion, movimientos, filters }: BankAccountShowProps) {
  useNeverWaits()
  // Filtering asks for the movements and the filters alone; the account's facts and balance stay
  // as they are until a reload that names `conexion`.
  const list = useServerList(route('contabilidad.bancos.show', conexion.id), filters, {
    only: ['movimientos', 'filters'],
  })
  // `||` rather than `??`, so an alias stored as an empty string also gives way to the bank's
  // name.
  const name = conexion.alias || conexion.proveedor_nombre
  // Decides only whether the button to the reconciliation page is drawn.
  const mayReconcile = can(useUser(), 'conciliar bancos')
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={conexion.numero_cuenta_enmascarado}
          icon={<Landmark />}
          badge={<ConnectionState value={conexion.estado} />}
          actions={[
            backAction(route('contabilidad.bancos.index')),
            ...(mayReconcile
              ? [
                  {
                    label: 'Conciliar',
                    icon: <ArrowLeftRight />,
                    href: route('contabilidad.bancos.conciliacion', { conexion_id: conexion.id }),
                    variant: 'outline' as const,
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={name} />
      <div className="grid items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <Card title="Cuenta">
          <Facts
            facts={[
              ['Banco', conexion.proveedor_nombre],
              ['País', conexion.pais || false],
              ['Tipo', conexion.tipo_cuenta],
              ['Moneda', conexion.moneda],
              ['Saldo', formatMoney(conexion.saldo_actual, conexion.moneda)],
            ]}
          />
        </Card>
        <BankDesk key={conexion.id} account={conexion} />
      </div>
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar movimiento..." />
        <SelectFilter
          list={list}
          name="estado_conciliacion"
          all="Todos los estados"
          options={movementStates.options}
        />
      </ListFilters>
      <DataTable
        label="Movimientos"
        rows={movimientos.data}
        rowKey={({ id }) => id}
        columns={movementColumns}
        loading={list.loading}
        empty={
          <EmptyState
            icon={Landmark}
            title={list.isFiltered ? 'Ningún movimiento coincide' : 'Todavía no hay movimientos'}
            description={list.isFiltered ? undefined : 'Entra al banco y sincroniza un rango de fechas.'}
          />
        }
      />
      <Pagination data={movimientos} />
    </AppLayout>
  )
}

/** After so long the movements of a synchronisation stand in the list, in ms. */
const ARRIVES_MS = 2000

/** Login, synchronisation and cards of one account. */
function BankDesk({ account }: { account: BankConnectionRecord }) {
  const session = useBankSession()
  const [login, setLogin] = useState(NO_LOGIN)
  // The function form computes the range once, when the desk mounts, and later renders leave it
  // alone. Both ends are kept as strings because that is what the date inputs read and write.
  const [days, setDays] = useState(() => ({ date_start: today(-30), date_end: today() }))
  const [busy, setBusy] = useState(false)
  const [result, setResult] = useState<BankReply | null>(null)
  // A ref and not state, since setting the timer must not cause a render, and the cleanup below
  // has to see the latest timer rather than the one from the first render.
  const reload = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Without this a reload that is still pending would run after the user has left the desk,
  // against whatever page is open by then.
  useEffect(() => () => clearTimeout(reload.current), [])

  const signIn = async () => {
    // Returns before `begin`, so an incomplete login starts no talk and sends nothing.
    if (!login.username || !login.password) return
    // The talk is opened before the request and handed to `take` together with the key that comes
    // back, which ties the reply to this attempt. The typed login is cleared only when `take`
    // accepts the key; otherwise the fields keep what was typed.
    const talk = session.begin()
    setBusy(true)
    try {
      const body = { provider: account.proveedor_codigo, ...login }
      const reply = await bankCall(route('contabilidad.bancos.login'), body)
      if (reply.status === 'success') {
        if (reply.session_key && session.take(talk, reply.session_key)) setLogin(NO_LOGIN)
      } else {
        // A bank that asks further questions waits for answers that nobody can give here.
        giveBack(reply.session_key)
        // Reached for any status but success, including one that carries no error text, hence the
        // fallback: a result without a message would draw no alert at all.
        setResult({ status: 'error', message: reply.error || 'Error al conectar' })
      }
    } catch {
      setResult({ status: 'error', message: 'Error de red' })
    } finally {
      // In `finally`, so that a refused login or a network failure also unlocks the form.
      setBusy(false)
    }
  }
  const synchronise = async () => {
    setBusy(true)
    // Takes down the message of the previous run, so that an old success doesn't stand beside a
    // synchronisation still under way.
    setResult(null)
    try {
      const reply = await bankCall(route('contabilidad.bancos.sincronizar', account.id), {
        session_key: session.key,
        ...days,
      })
      // The reply is kept whole for its status, which picks the colour of the alert, while the
      // text is the first non-empty one of message, error and the fixed sentence. A reply with
      // neither text therefore still tells the user something.
      setResult({
        ...reply,
        message: reply.message || reply.error || 'El banco no respondió a la sincronización.',
      })
      // Success means that the bank took the order, so the list is fetched after `ARRIVES_MS`. The
      // earlier timer is cleared first: with successes at 0 ms and 1500 ms there is one reload, at
      // 3500 ms, and not a second one at 2000 ms.
      if (reply.status === 'success') {
        clearTimeout(reload.current)
        reload.current = setTimeout(
          () => router.reload({ only: ['conexion', 'movimientos', 'filters'] }),
          ARRIVES_MS,
        )
      }
    } catch {
      setResult({ status: 'error', message: 'Error de red' })
    } finally {
      setBusy(false)
    }
  }
  // A date input that has been emptied gives '', so both ends are checked and not just the
  // session.
  const isReady = session.key !== '' && days.date_start !== '' && days.date_end !== ''
  return (
    <Card title="Movimientos del banco" className="flex flex-col gap-4">
      <Settling key={session.key}>
        {session.key === '' ? (
          <form
            autoComplete="off"
            className="flex flex-col gap-3"
            onSubmit={event => {
              event.preventDefault()
              void signIn()
            }}
          >
            <BankLoginFields login={login} onChange={setLogin} disabled={busy} />
            <SubmitButton busy={busy} busyText="Conectando..." disabled={!login.username || !login.password}>
              Entrar al banco
            </SubmitButton>
          </form>
        ) : (
          <>
            <div className="grid grid-cols-2 gap-3">
              <Field label="Desde">
                <Input
                  type="date"
                  value={days.date_start}
                  onChange={event => setDays({ ...days, date_start: event.target.value })}
                />
              </Field>
              <Field label="Hasta">
                <Input
                  type="date"
                  value={days.date_end}
                  onChange={event => setDays({ ...days, date_end: event.target.value })}
                />
              </Field>
            </div>
            <Button disabled={busy || !isReady} onClick={() => void synchronise()}>
              <RefreshCw /> {busy ? 'Sincronizando...' : 'Sincronizar'}
            </Button>
            <Button variant="ghost" disabled={busy} onClick={session.end}>
              <LogOut /> Salir del banco
            </Button>
          </>
        )}
      </Settling>
      {result?.message && (
        <Alert tone={result.status === 'success' ? 'success' : 'error'}>{result.message}</Alert>
      )}
      <Cards sessionKey={session.key} />
    </Card>
  )
}

type CardsReply = { credit_cards: unknown[]; cards: unknown[] }

/**
 * Can be opened with or without a session. Without one it makes no call and just unfolds, and the
 * empty list then explains that signing in comes first.
 */
function Cards({ sessionKey }: { sessionKey: string }) {
  const [cards, setCards] = useState<unknown[]>([])
  const [isOpen, setOpen] = useState(false)
  const [busy, setBusy] = useState(false)
  const [hasFailed, setFailed] = useState(false)
  const open = async () => {
    if (sessionKey) {
      setBusy(true)
      // The `catch` turns a failed call into undefined, so a network error and a reply without
      // success take the same path below, and `busy` is reset without a `finally`.
      const reply = await bankCall<CardsReply>(route('contabilidad.bancos.tarjetas'), {
        session_key: sessionKey,
      }).catch(() => undefined)
      const isKnown = reply?.status === 'success'
      // The list is replaced only on success, so after a failed call the cards loaded earlier
      // remain, under the warning. `credit_cards` goes before `cards`, and a reply with neither
      // gives an empty list.
      if (isKnown) setCards(reply.credit_cards ?? reply.cards ?? [])
      setFailed(!isKnown)
      setBusy(false)
    }
    setOpen(true)
  }
  return (
    <section className="flex flex-col gap-2 border-border border-t pt-3">
      <Button variant="outline" disabled={busy} onClick={() => void open()}>
        <CreditCard /> {busy ? 'Cargando...' : 'Ver tarjetas'}
      </Button>
      {isOpen && (
        <>
          {hasFailed && <Alert tone="warning">No se pudieron cargar las tarjetas.</Alert>}
          {cards.length === 0 && !hasFailed && (
            <p className="text-muted-foreground">
              {sessionKey ? 'El banco no informó tarjetas.' : 'Entra al banco para ver las tarjetas.'}
            </p>
          )}
          <ul className="flex flex-col gap-2">
            {cards.map((card, index) => (
              <li key={index} className="rounded-md border border-border p-3">
                <BankObject value={withoutSecrets(card)} />
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}

/** What banks call the parts of a card. */
const CARD_WORDS: Record<string, string> = {
  name: 'Tarjeta',
  number: 'Número',
  currency: 'Moneda',
  limit: 'Límite',
  used: 'Utilizado',
  available: 'Disponible',
  balance: 'Saldo',
}
/**
 * These parts are written as money, but only when they arrive as numbers; an amount sent as text
 * is shown as it came.
 */
const AMOUNTS = ['limit', 'used', 'available', 'balance']

/** As the bank gives it; names that aren't known stand as they are. */
function BankObject({ value }: { value: unknown }) {
  // Cards are typed as unknown, so anything may arrive here. Text and numbers are shown as they
  // are, and null becomes '-'; without this check `Object.entries` would throw on null.
  if (typeof value !== 'object' || value === null) return String(value ?? '-')
  const { currency } = value as { currency?: unknown }
  const written = (name: string, part: unknown) => {
    // The currency is read from the card itself, and CLP stands in when it names none. So a
    // `limit` of 500 beside a `currency` of 'USD' is written in USD, and in CLP if `currency` is
    // missing or empty.
    if (AMOUNTS.includes(name) && typeof part === 'number')
      return formatMoney(part, String(currency || 'CLP'))
    // Nested parts are written as JSON, since `String` would give '[object Object]'. A 0 or false
    // is still written out, and null becomes an empty text.
    return typeof part === 'object' && part !== null ? JSON.stringify(part) : String(part ?? '')
  }
  // Known names get their Spanish word and others lose their underscores: `available` becomes
  // 'Disponible', while `card_type` becomes 'card type'. Parts keep the order in which the object
  // lists them.
  return (
    <Facts
      facts={Object.entries(value).map(([name, part]) => [
        CARD_WORDS[name] ?? name.replaceAll('_', ' '),
        written(name, part),
      ])}
    />
  )
}
