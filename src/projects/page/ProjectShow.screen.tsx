/*
 * Shows one project: header, progress line, tab list and the panel of the open tab. The server's
 * list pestanas decides which tabs exist for this person, while the address, the session's storage
 * or a click only express a wish that is checked against it. A tab that was opened once stays
 * mounted and is merely hidden when another is chosen. Panels get all the page's props and can
 * switch tabs themselves through openTab. Messages on two channels make the page reload its data.
 */
import { Head, usePage } from '@inertiajs/react'
import {
  Brush,
  Calculator,
  CalendarDays,
  CalendarRange,
  FileText,
  Flag,
  FolderKanban,
  Info,
  ListTodo,
  Pencil,
  UserPlus,
  Users,
  Zap,
} from 'lucide-react'
import { Activity, type FunctionComponent, type ReactNode, useState } from 'react'
import { formatDay } from '@/lib/format'
import { readStored, session, writeStored } from '@/lib/storage'
import { useChannel } from '@/lib/useChannel'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { type ProjectTab, SECTIONS } from '@/projects/model/guests'
import { projectColor } from '@/projects/model/projects'
import type { ProjectPageProps, TabProps } from '@/projects/page/pageProps'
import { AppLayout } from '@/shell/AppLayout'
import { useAddressFor } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { useGatheredReload } from '@/shell/realtime/gatheredReload'
import { Badge } from '@/ui/Badge'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'
import { ProgressBar } from '@/ui/ProgressBar'
import { StatusBadge } from '@/ui/StatusBadge'
import { TabList } from '@/ui/Tabs'
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * Separate from the task vocabularies because a project can be pausado and its en_progreso has the
 * tone warning, where a task's has info.
 */
const states = defineVocabulary({
  planificacion: { label: 'Planificación', tone: 'info' },
  en_progreso: { label: 'En Progreso', tone: 'warning' },
  en_revision: { label: 'En Revisión', tone: 'primary' },
  completado: { label: 'Completado', tone: 'success' },
  cancelado: { label: 'Cancelado', tone: 'error' },
  pausado: { label: 'Pausado', tone: 'neutral' },
})

/**
 * Takes a function and not a promise: a bare import() in the table below would start loading every
 * panel as soon as this module runs. Call it at module level only, since a component created
 * during a render is a new type each time and React would throw away the panel's state.
 */
const tab = (load: () => Promise<FunctionComponent<TabProps>>) => onDemand<TabProps>(load, () => <Loading />)

/** Each is fetched when it is opened: charts, boards and calendars are heavy. */
const PANELS: Record<ProjectTab, FunctionComponent<TabProps>> = {
  resumen: tab(() => import('@/projects/page/summary/SummaryTab').then(file => file.SummaryTab)),
  tareas: tab(() => import('@/projects/tasks/TasksTab').then(file => file.TasksTab)),
  hitos: tab(() => import('@/projects/page/milestones/MilestonesTab').then(file => file.MilestonesTab)),
  documentos: tab(() => import('@/projects/page/documents/DocumentsTab').then(file => file.DocumentsTab)),
  cronograma: tab(() => import('@/projects/page/schedule/ScheduleTab').then(file => file.ScheduleTab)),
  equipo: tab(() => import('@/projects/page/team/TeamTab').then(file => file.TeamTab)),
  invitados: tab(() => import('@/projects/page/team/GuestsTab').then(file => file.GuestsTab)),
  calendario: tab(() => import('@/projects/page/calendar/CalendarTab').then(file => file.CalendarTab)),
  automatizaciones: tab(() =>
    import('@/projects/page/automations/AutomationsTab').then(file => file.AutomationsTab),
  ),
  pizarrones: tab(() => import('@/projects/whiteboards/WhiteboardsTab').then(file => file.WhiteboardsTab)),
  calculadora: tab(() => import('@/projects/calculator/CalculatorTab').then(file => file.CalculatorTab)),
}

/**
 * A full Record, so that a tab added to ProjectTab does not compile until it has an icon here.
 */
const ICONS: Record<ProjectTab, ReactNode> = {
  resumen: <Info />,
  tareas: <ListTodo />,
  hitos: <Flag />,
  documentos: <FileText />,
  cronograma: <CalendarRange />,
  equipo: <Users />,
  invitados: <UserPlus />,
  calendario: <CalendarDays />,
  automatizaciones: <Zap />,
  pizarrones: <Brush />,
  calculadora: <Calculator />,
}

/**
 * Partial because the compiler cannot see which tabs SECTIONS covers: one that is neither there
 * nor listed here gets the label undefined without a type error. Entries after the spread win over
 * a section of the same value.
 */
const LABELS: Partial<Record<ProjectTab, string>> = {
  ...Object.fromEntries(SECTIONS.map(({ value, label }) => [value, label])),
  invitados: 'Invitados',
  calendario: 'Calendario',
  automatizaciones: 'Automatizaciones',
  pizarrones: 'Pizarrones',
  calculadora: 'Calculadora',
}

/**
 * Here canEdit only decides whether the header offers the edit link, but it also reaches the
 * panels with the spread props.
 */
type ProjectShowProps = ProjectPageProps & { canEdit: boolean }

export default function ProjectShow(props: ProjectShowProps) {
  const { proyecto, pestanas, canEdit } = props
  const { isOnline } = useOnlineStatus()
  // Only a wish, as it may come from the address or from storage. Render from open below instead:
  // if chosen is 'equipo' and pestanas is ['resumen', 'tareas'], open becomes 'resumen', and with
  // no pestanas it is undefined and the empty state shows.
  const [chosen, setChosen] = useOpenTab(proyecto.id)
  useProjectNews(proyecto.id)
  // An invitation may have changed while the page was open.
  const open = pestanas.includes(chosen) ? chosen : pestanas[0]
  // Given open and not chosen, so that a tab this person may not see is never mounted.
  const visited = useVisited(open)
  // The summary is the last fallback of useOpenTab, so it goes out as an empty text, as does
  // having no tab at all; 'tareas' goes out as it is.
  useAddressFor({ pestana: !open || open === 'resumen' ? '' : open })
  return (
    <AppLayout
      header={
        <PageHeader
          title={proyecto.nombre}
          subtitle={proyecto.codigo}
          icon={<FolderKanban />}
          badge={<StatusBadge of={states} value={proyecto.estado} />}
          backHref={route('proyectos.index')}
          actions={
            canEdit ? [{ label: 'Editar', icon: <Pencil />, href: route('proyectos.edit', proyecto.id) }] : []
          }
        />
      }
    >
      <Head title={proyecto.nombre} />
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <span className="flex items-center gap-2 font-mono text-muted-foreground text-xs">
          <span className="size-2.5 rounded-full" style={{ background: projectColor(proyecto.color) }} />
          {proyecto.codigo}
        </span>
        <span className="flex min-w-44 flex-1 items-center gap-2 phone:max-w-80">
          <ProgressBar value={proyecto.porcentaje_avance} label="Avance del proyecto" />
          <span className="tabular-nums">{proyecto.porcentaje_avance}%</span>
        </span>
        <span className="text-muted-foreground">
          {formatDay(proyecto.fecha_inicio)} → {formatDay(proyecto.fecha_fin_estimada)}
        </span>
        {proyecto.esta_vencido && <Badge tone="error">Vencido</Badge>}
      </div>
      <TabList
        value={open ?? ''}
        onChange={value => setChosen(value as ProjectTab)}
        items={pestanas.map(value => ({ value, label: LABELS[value], icon: ICONS[value] }))}
        className="-mx-4 overflow-x-auto border-border border-b px-4 [scrollbar-width:none] phone:mx-0 phone:px-0 [&_[role=tab]]:shrink-0 [&_[role=tab]]:gap-1 phone:[&_[role=tablist]]:gap-3"
      />
      {open ? (
        visited
          .filter(tab => pestanas.includes(tab))
          .map(tab => {
            // The key keeps each panel the same instance while others come and go. React keeps the
            // state of a hidden Activity but cleans up its effects until it is visible again. A
            // tab withdrawn from pestanas is unmounted and loses its state, though it stays in
            // visited and mounts anew if it returns.
            const Panel = PANELS[tab]
            return (
              <Activity key={tab} mode={tab === open ? 'visible' : 'hidden'}>
                <Panel {...props} isOnline={isOnline} openTab={setChosen} />
              </Activity>
            )
          })
      ) : (
        <EmptyState icon={FolderKanban} title="No hay secciones para ti en este proyecto" />
      )}
    </AppLayout>
  )
}

/** The address names the tab for others too; without it the project opens where somebody was, as long as the window is open. */
function useOpenTab(project: number): [ProjectTab, (tab: ProjectTab) => void] {
  // Holds the project's id, so that each project remembers its own tab.
  const key = `proyecto_${project}_pestana`
  // The page's url may be a bare path, which URL cannot parse without a base. The cast checks
  // nothing; the caller compares the value with pestanas.
  const named = new URL(usePage().url, location.origin).searchParams.get('pestana') as ProjectTab | null
  // Read once, when the page mounts: a later change of the address does not move the tab by
  // itself.
  const [tab, setTab] = useState(() => named ?? readStored<ProjectTab>(key, session) ?? 'resumen')
  // Only a choice made through this function is stored. A tab that the address named is not, until
  // somebody chooses it.
  const open = (next: ProjectTab) => {
    setTab(next)
    writeStored(key, next, session)
  }
  return [tab, open]
}

/** A tab that was open keeps its view, its filters and what was chosen there. */
function useVisited(open: ProjectTab | undefined): ProjectTab[] {
  // Tabs in the order of their first opening: ['resumen'] becomes ['resumen', 'tareas'], and going
  // back to the summary changes nothing.
  const [visited, setVisited] = useState<ProjectTab[]>([])
  // Also what ends the loop: setting state during a render makes React render again, and that
  // second pass returns here because the tab is in the list by then.
  if (!open || visited.includes(open)) return visited
  const next = [...visited, open]
  setVisited(next)
  return next
}

/** What colleagues change appears by itself, whatever is open. */
function useProjectNews(project: number): void {
  const reload = useGatheredReload()
  useChannel('private', `proyecto.${project}`, {
    '.proyecto.actualizado': reload,
  })
  // Deleted, or closed to this person: the server leads on from here.
  const empresa = useTenantId()
  // Everybody in the company can hear this channel, so the message's id must be compared with this
  // project. Without a company there is no channel name to pass.
  useChannel<{ '.proyecto.cerrado': { id?: number } }>('private', empresa ? `empresa.${empresa}` : null, {
    '.proyecto.cerrado': ({ id }) => {
      if (id === project) reload()
    },
  })
}
