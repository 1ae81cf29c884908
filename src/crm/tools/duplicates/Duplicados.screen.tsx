/*
 * Lets the user go through groups of suspected duplicates, contacts or companies, and either merge
 * a pair or mark it as no duplicate. A card reports the chosen pair, which is stored in merging or
 * ignoring and so opens the matching dialog. Its confirmation goes through decide, which checks
 * the connection, posts and clears the pair again. Groups and the records within them are shown in
 * portions, and the busy flag is shared by the cards and both dialogs.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { Building2, CircleCheck, Copy, IdCard, Mail, Phone, Users } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { DuplicateCard } from '@/crm/tools/duplicates/DuplicateCard'
import {
  type DuplicateGroup,
  type DuplicateKind,
  type DuplicateRecord,
  KINDS,
} from '@/crm/tools/duplicates/duplicates'
import { IgnorePairDialog } from '@/crm/tools/duplicates/IgnorePairDialog'
import { MergeConfirmDialog, type Pair } from '@/crm/tools/duplicates/MergeConfirmDialog'
import { counted, formatNumber } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { MetricCard } from '@/ui/MetricCard'
import { TabList } from '@/ui/Tabs'
import { appToast } from '@/ui/toast'

/**
 * Lists and figures may be missing and then count as empty or 0. The metric cards use resumen,
 * while the tabs count the groups in the lists.
 */
type DuplicadosProps = {
  contactosDuplicados?: DuplicateGroup[]
  empresasDuplicadas?: DuplicateGroup[]
  resumen?: Partial<
    Record<'contactos_grupos' | 'contactos_total' | 'empresas_grupos' | 'empresas_total', number>
  >
}

/**
 * Merging has a route for each kind. Ignoring has a single one and sends the kind as tipo instead.
 */
const ROUTES = {
  contacto: 'crm.herramientas.duplicados.fusionar-contactos',
  empresa: 'crm.herramientas.duplicados.fusionar-empresas',
} as const
/** An import that ran twice leaves thousands of groups. */
const PORTION = 40
/** Hundreds may share the number of a switchboard, and each card offers all the others. */
const CARDS = 12

export default function Duplicados(props: DuplicadosProps) {
  const { contactosDuplicados = [], empresasDuplicadas = [], resumen = {} } = props
  const [tab, setTab] = useState<DuplicateKind>('contacto')
  // Counts groups, not records. With 95 groups the page starts with 40 and offers 55 more, then
  // shows 80 and offers 15. The next press raises it to 120, slice stops at the 95th and the
  // button goes away.
  const [shown, setShown] = useState(PORTION)
  // Holds the pair and also says whether the dialog is open: undefined means closed. The pair
  // carries its own kind, so the request doesn't depend on the tab.
  const [merging, setMerging] = useState<Pair>()
  const [ignoring, setIgnoring] = useState<Pair>()
  const { busy, run } = useBusy()
  const groups = tab === 'contacto' ? contactosDuplicados : empresasDuplicadas

  /** A decision about present data can't wait: by the time it arrived, a colleague may have made another one. */
  const decide = (url: string, data: Record<string, string | number | string[]>, close: () => void) =>
    run(async () => {
      // Returns without calling close, so the dialog and its pair are still there when the
      // connection is back.
      if (!navigator.onLine) {
        appToast.error('Sin conexión', 'Para decidir sobre duplicados necesitas conexión.')
        return
      }
      // Keeps the scroll position, since the user is often far down a long list and goes on with
      // the next pair. Every outcome except 'unanswered' closes the dialog.
      const outcome = await write('POST', url, data, { preserveScroll: true })
      // Nobody knows whether it was done: a second press asks for the same again, and not for more.
      if (outcome.kind !== 'unanswered') close()
    })
  // Direction matters: stays is sent as destino_id and goes as fuente_id, so swapping them would
  // keep the other record. campos_rellenar is added only if at least one field was picked; with
  // none, the key is absent from the request rather than an empty list.
  const merge = ({ kind, stays, goes }: Pair, fields: string[]) =>
    decide(
      route(ROUTES[kind]),
      {
        destino_id: stays.id,
        fuente_id: goes.id,
        ...(fields.length > 0 && { campos_rellenar: fields }),
      },
      () => setMerging(undefined),
    )
  // Sends the pair with its kind, since an id alone doesn't tell a contact from a company.
  const ignore = ({ kind, stays, goes }: Pair) =>
    decide(route('crm.herramientas.duplicados.ignorar'), { tipo: kind, id_1: stays.id, id_2: goes.id }, () =>
      setIgnoring(undefined),
    )

  return (
    <AppLayout
      header={
        <PageHeader
          title="Detección de Duplicados"
          subtitle="Registros potencialmente duplicados por email, teléfono, RUT o nombre similar"
          icon={<Copy />}
        />
      }
    >
      <Head title="Duplicados - CRM" />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard
          icon={<Users />}
          tone="info"
          title="Grupos contactos"
          value={formatNumber(resumen.contactos_grupos ?? 0)}
        />
        <MetricCard
          icon={<Users />}
          tone="info"
          title="Contactos afectados"
          value={formatNumber(resumen.contactos_total ?? 0)}
        />
        <MetricCard
          icon={<Building2 />}
          color="#9333ea"
          title="Grupos empresas"
          value={formatNumber(resumen.empresas_grupos ?? 0)}
        />
        <MetricCard
          icon={<Building2 />}
          color="#9333ea"
          title="Empresas afectadas"
          value={formatNumber(resumen.empresas_total ?? 0)}
        />
      </div>
      <TabList
        className="border-border border-b"
        value={tab}
        onChange={value => {
          setTab(value as DuplicateKind)
          // Starts the other kind at the first portion again. Otherwise a list opened up to 200
          // groups would make the next tab draw as many at once.
          setShown(PORTION)
        }}
        items={[
          {
            value: 'contacto',
            label: tabLabel('Contactos', 'Duplicados', contactosDuplicados.length),
            icon: <Users />,
          },
          {
            value: 'empresa',
            label: tabLabel('Empresas', 'Duplicadas', empresasDuplicadas.length),
            icon: <Building2 />,
          },
        ]}
      />
      {groups.length === 0 && (
        <div className="card">
          <EmptyState icon={CircleCheck} {...EMPTY[tab]} />
        </div>
      )}
      {groups.slice(0, shown).map(group => {
        // A group keeps its records under a key that depends on the kind, and KINDS gives that
        // key. Each card gets the other records of the whole group, including those not yet shown,
        // so a pair can be formed with any of them.
        const records = group[KINDS[tab].plural] ?? []
        return (
          <GroupCard
            key={group.grupo}
            group={group}
            records={records}
            cardOf={record => (
              <DuplicateCard
                key={record.id}
                kind={tab}
                record={record}
                others={records.filter(({ id }) => id !== record.id)}
                busy={busy}
                onKeep={(stays, goes) => setMerging({ kind: tab, stays, goes })}
                onIgnore={(stays, goes) => setIgnoring({ kind: tab, stays, goes })}
              />
            )}
          />
        )
      })}
      {groups.length > shown && (
        <Button variant="outline" className="self-center" onClick={() => setShown(shown + PORTION)}>
          Mostrar más grupos ({groups.length - shown})
        </Button>
      )}
      {merging && (
        <MergeConfirmDialog
          {...merging}
          busy={busy}
          onClose={() => setMerging(undefined)}
          onConfirm={fields => merge(merging, fields)}
        />
      )}
      {ignoring && (
        <IgnorePairDialog
          {...ignoring}
          busy={busy}
          onClose={() => setIgnoring(undefined)}
          onConfirm={() => ignore(ignoring)}
        />
      )}
    </AppLayout>
  )
}

/** A phone has room for the first word and the count. */
const tabLabel = (what: string, how: string, count: number) => (
  <>
    {what} <span className="max-phone:sr-only">{how}</span> ({count})
  </>
)

/**
 * Keyed by the kind and spread into EmptyState, so the keys inside must match the names of its
 * props. It may stand below the component because it is read during rendering, after the module
 * has been evaluated.
 */
const EMPTY = {
  contacto: {
    title: 'No se detectaron contactos duplicados',
    description: 'Tu base de datos de contactos está limpia.',
  },
  empresa: {
    title: 'No se detectaron empresas duplicadas',
    description: 'Tu base de datos de empresas está limpia.',
  },
}

/**
 * Looks for the criteria known here, keyed by the value a group carries in criterio. A group with
 * another criterion is still shown, with a neutral look.
 */
const CRITERIA: Record<string, { label: string; icon: ReactNode; look: string }> = {
  email: { label: 'Email duplicado', icon: <Mail />, look: 'border-red-500/35 bg-red-500/6' },
  telefono: { label: 'Teléfono duplicado', icon: <Phone />, look: 'border-orange-500/35 bg-orange-500/6' },
  rut: { label: 'RUT duplicado', icon: <IdCard />, look: 'border-purple-500/35 bg-purple-500/6' },
  nombre_similar: {
    label: 'Nombre muy similar',
    icon: <Building2 />,
    look: 'border-blue-500/35 bg-blue-500/6',
  },
}

type GroupCardProps = {
  group: DuplicateGroup
  records: DuplicateRecord[]
  /**
   * Makes the card of one record. GroupCard passes it straight to map and so needs to know nothing
   * of kinds, dialogs or the busy flag. The function must set the key itself.
   */
  cardOf: (record: DuplicateRecord) => ReactNode
}

function GroupCard({ group: { criterio, valor }, records, cardOf }: GroupCardProps) {
  // Each group counts its own open cards, so opening one up leaves the others short. With 30
  // records it shows 12, then 24 with 6 left to offer, then all 30.
  const [shown, setShown] = useState(CARDS)
  // Checks for an own key because a plain lookup also finds what objects inherit: 'constructor'
  // would return a function instead of undefined, and the fallback below would be skipped.
  const known = Object.hasOwn(CRITERIA, criterio) ? CRITERIA[criterio] : undefined
  // An unknown criterion is its own label, so its raw value appears as the heading and in the
  // section's accessible name.
  const { label, icon, look } = known ?? {
    label: criterio,
    icon: <Copy />,
    look: 'border-border bg-muted/50',
  }
  return (
    <section className={clsx('rounded-md border p-3', look)} aria-label={`${label}: ${valor}`}>
      <header className="mb-3 flex flex-wrap items-center gap-x-3 gap-y-1 [&>svg]:size-4">
        {icon}
        <h3 className="font-semibold">{label}</h3>
        <span className="wrap-anywhere min-w-0 text-muted-foreground">Valor: {valor}</span>
        <span className="ml-auto rounded-sm border border-input px-2 text-xs">
          {counted(records.length, 'duplicado')}
        </span>
      </header>
      <div className="grid gap-3 phone:grid-cols-2 2xl:grid-cols-3">
        {records.slice(0, shown).map(cardOf)}
      </div>
      {records.length > shown && (
        <Button variant="outline" className="mx-auto mt-3 flex" onClick={() => setShown(shown + CARDS)}>
          Mostrar más registros ({records.length - shown})
        </Button>
      )}
    </section>
  )
}
