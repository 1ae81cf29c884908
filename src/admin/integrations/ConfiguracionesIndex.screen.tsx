/*
 * Renders the settings page: the integrations sent by the server are split into groups, and each
 * group is a collapsible section with one ConfiguracionCard per service. States are counted twice,
 * over all entries for the summary on top and within each group for its header. Which groups are
 * closed is the only state held here. The rest comes from Inertia props, so when a card reloads
 * `configuraciones`, the groups, counts and cards follow without further work.
 */
import { Head } from '@inertiajs/react'
import {
  Blocks,
  BrainCircuit,
  ChartNoAxesColumn,
  ChevronDown,
  Contact,
  Database,
  FileCheck,
  Landmark,
  type LucideIcon,
  Mail,
  MessagesSquare,
  PlugZap,
  Puzzle,
  ScrollText,
  Settings,
  SquareTerminal,
} from 'lucide-react'
import { useState } from 'react'
import { ConfiguracionCard } from '@/admin/integrations/ConfiguracionCard'
import {
  agruparPorCategoria,
  contarEstados,
  type IntegrationEntry,
  type IntegrationSetting,
  type OauthInfo,
  type SettingsPermissions,
} from '@/admin/model/integrations'
import { counted } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'

/**
 * Everything is optional and gets a default in the component. Without `configuraciones` the page
 * shows a summary of no services, and without `permisos` the cards refuse to save or clear.
 */
type ConfiguracionesIndexProps = {
  configuraciones?: Record<string, IntegrationSetting>
  permisos?: SettingsPermissions
  isGlobal?: boolean
  oauthInfo?: OauthInfo
  esSuperAdmin?: boolean
}

/**
 * The keys must match the group names from `agruparPorCategoria` letter for letter, accents
 * included. A group that is missing here still works and gets the Blocks icon.
 */
const GROUP_ICONS: Record<string, LucideIcon> = {
  'APIs Externas': PlugZap,
  Comunicaciones: MessagesSquare,
  'Correo Electrónico': Mail,
  'Inteligencia Artificial': BrainCircuit,
  Integraciones: Puzzle,
  CRM: Contact,
  Contabilidad: Landmark,
  'Facturación Electrónica': FileCheck,
}

/**
 * Each row holds the key into the counts, the label and the colour of the dot. The class names are
 * written out in full because Tailwind only generates classes that it finds as whole strings. `as
 * const` keeps the keys as literal types, so they can index the counts.
 */
const STATES = [
  ['connected', 'Conectadas', 'bg-success'],
  ['pending', 'Pendientes', 'bg-warning'],
  ['error', 'Error', 'bg-error'],
  ['unconfigured', 'Sin configurar', 'bg-muted-foreground'],
] as const
/**
 * Group headers put errors ahead of pending services: positions 0, 2, 1, 3 give connected, error,
 * pending, unconfigured. The rows are picked by position, so moving a row in STATES changes this
 * order too.
 */
const IN_GROUP = [STATES[0], STATES[2], STATES[1], STATES[3]]

const integraciones = (count: number) => counted(count, 'integración', 'integraciones')

/**
 * A function and not a constant, so that `route` is called while rendering and not as soon as the
 * module loads. It runs only for super administrators.
 */
const serverTools = (): PageHeaderAction[] => [
  { label: 'Log', icon: <ScrollText />, href: route('admin.logs.index'), variant: 'outline' },
  { label: 'Consola', icon: <SquareTerminal />, href: route('admin.db.console'), variant: 'outline' },
  { label: 'Empresas y comandos', icon: <Database />, href: route('admin.db.index'), variant: 'outline' },
  {
    label: 'Uso de APIs',
    icon: <ChartNoAxesColumn />,
    href: route('admin.uso-apis.index'),
    variant: 'outline',
  },
]

/** Where administrators connect the services that the rest of the system relies on. */
export default function ConfiguracionesIndex({
  configuraciones = {},
  permisos = {},
  isGlobal = false,
  oauthInfo = {},
  esSuperAdmin = false,
}: ConfiguracionesIndexProps) {
  const entries: IntegrationEntry[] = Object.entries(configuraciones)
  const groups = agruparPorCategoria(entries)
  // Holds the closed groups and not the open ones, so that all start open, including a group that
  // first turns up after a reload.
  const [closed, setClosed] = useState<readonly string[]>([])
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuraciones"
          subtitle="Servicios conectados de la empresa"
          icon={<Settings />}
          actions={esSuperAdmin ? serverTools() : []}
        />
      }
    >
      <Head title="Configuraciones" />
      <ResumenEstados entries={entries} />
      {isGlobal && <Alert>Estos servicios valen para todas las empresas que no conectan los suyos.</Alert>}
      {groups.map(({ nombre, entries }) => {
        // With ['CRM'] closed, a click on Contabilidad gives ['CRM', 'Contabilidad'], and a click
        // on CRM then leaves ['Contabilidad']. Closing a group unmounts its cards, so their local
        // state, such as the message of the last test, is gone when it opens again.
        const isOpen = !closed.includes(nombre)
        const Icon = GROUP_ICONS[nombre] ?? Blocks
        // `entries` here is the group's own list, which shadows the page's full list of the same
        // name.
        const counts = contarEstados(entries)
        return (
          <section key={nombre} aria-label={nombre} className="flex flex-col gap-3">
            <button
              type="button"
              aria-expanded={isOpen}
              onClick={() => setClosed(isOpen ? [...closed, nombre] : closed.filter(name => name !== nombre))}
              className="card flex w-full items-center gap-3 px-4 py-3 text-left"
            >
              <span className="flex size-9 shrink-0 items-center justify-center rounded-md bg-primary-soft text-primary-ink">
                <Icon className="size-5" aria-hidden />
              </span>
              <span className="min-w-0 flex-1">
                <span className="block font-semibold">{nombre}</span>
                <span className="text-muted-foreground text-sm">{integraciones(entries.length)}</span>
              </span>
              <span className="flex gap-3 text-sm tabular-nums max-phone:hidden">
                {IN_GROUP.filter(([state]) => counts[state] > 0).map(([state, label, dot]) => (
                  <span key={state} title={label} className="flex items-center gap-1.5">
                    <span className={`size-2 rounded-full ${dot}`} aria-hidden />
                    {counts[state]}
                    <span className="sr-only">{label}</span>
                  </span>
                ))}
              </span>
              <ChevronDown
                className={`size-4 text-muted-foreground transition-transform ${isOpen ? 'rotate-180' : ''}`}
                aria-hidden
              />
            </button>
            {isOpen && (
              <div className="grid grid-cols-1 gap-3 phone:grid-cols-2 xl:grid-cols-3">
                {entries.map(([key, setting]) => (
                  <ConfiguracionCard
                    key={key}
                    categoria={key}
                    data={setting}
                    permisos={permisos}
                    isGlobal={isGlobal}
                    oauthInfo={oauthInfo}
                  />
                ))}
              </div>
            )}
          </section>
        )
      })}
    </AppLayout>
  )
}

function ResumenEstados({ entries }: { entries: IntegrationEntry[] }) {
  // States with a count of zero are shown here as well, unlike in the group headers, so the
  // summary has the same four figures whatever the services are doing.
  const counts = contarEstados(entries)
  return (
    <div className="card flex flex-wrap items-center gap-x-5 gap-y-2 px-4 py-3">
      {STATES.map(([state, label, dot]) => (
        <span key={state} className="flex items-center gap-2">
          <span className={`size-2.5 rounded-full ${dot}`} aria-hidden />
          <b className="tabular-nums">{counts[state]}</b>
          <span className="text-muted-foreground">{label}</span>
        </span>
      ))}
      <span className="h-5 w-px bg-border max-phone:hidden" aria-hidden />
      <span className="text-muted-foreground">{integraciones(counts.total)} en total</span>
    </div>
  )
}
