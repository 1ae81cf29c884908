/*
 * Puts together the notification admin page: a header with totals, a tab bar and the content of
 * the chosen tab. The server's props enter here and are handed down, each tab getting just what it
 * needs. When a tab reloads part of these props, the page renders again and its counts follow. The
 * chosen tab is kept through the address hook, not in plain local state.
 */
import { Head } from '@inertiajs/react'
import { Bell, ChartNoAxesColumn, Tag, Volume2, Zap } from 'lucide-react'
import type { ReactNode } from 'react'
import type {
  NotificationCategory,
  NotificationStats,
  NotificationTemplate,
  NotificationTrigger,
} from '@/admin/model/notifications'
import { CategoriasTab } from '@/admin/notifications/CategoriasTab'
import { EstadisticasTab } from '@/admin/notifications/EstadisticasTab'
import { TemplatesTab } from '@/admin/notifications/TemplatesTab'
import { TriggersTab } from '@/admin/notifications/TriggersTab'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { AppLayout } from '@/shell/AppLayout'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { TabList } from '@/ui/Tabs'

/**
 * The prop names are also what the categories tab asks for in its partial reload, so renaming one
 * here means renaming it there.
 */
type NotificationSystemIndexProps = {
  categorias?: NotificationCategory[]
  templatesRecientes?: NotificationTemplate[]
  stats?: NotificationStats
  sonidosPredefinidos?: string[]
  triggers?: NotificationTrigger[]
  roles?: string[]
  permisos?: string[]
}

/** What notifications say, how they sound, and which changes set them off. */
export default function NotificationSystemIndex(props: NotificationSystemIndexProps) {
  useNeverWaits()
  // Missing lists become empty ones, so the tabs can map over them and read their length. stats
  // gets no default: its readers use optional access and can tell an absent total from 0.
  const { categorias = [], templatesRecientes = [], stats, sonidosPredefinidos = [], triggers = [] } = props
  // Compares with undefined so that a count of 0 still gets its pill; with no count the text
  // stands alone.
  const label = (text: string, count?: number) => (
    <>
      {text}
      {count !== undefined && (
        <span className="ml-1.5 rounded-full bg-muted px-1.5 py-0.5 text-muted-foreground text-xs tabular-nums max-phone:hidden">
          {count}
        </span>
      )}
    </>
  )
  // The templates count comes from stats because this page holds just the recent templates, whose
  // number isn't the total. Categories and triggers are here as lists, so their lengths serve.
  const tabs = [
    { value: 'estadisticas', icon: <ChartNoAxesColumn className="max-phone:hidden" />, label: 'Dashboard' },
    {
      value: 'categorias',
      icon: <Tag className="max-phone:hidden" />,
      label: label('Categorías', categorias.length),
    },
    {
      value: 'templates',
      icon: <Bell className="max-phone:hidden" />,
      label: label('Templates', stats?.total_templates),
    },
    {
      value: 'triggers',
      icon: <Zap className="max-phone:hidden" />,
      label: label('Triggers', triggers.length),
    },
  ]
  // Must have the same values as the comparisons in the markup below; a tab without a matching
  // branch there would show nothing under the bar.
  const [tab, setTab] = useTabInAddress(tabs)
  // The icons carry keys because they are elements inside array literals. The word serves as the
  // badge's key, so it has to be unique.
  const figures: [ReactNode, number | undefined, string][] = [
    [<Bell key="templates" />, stats?.total_templates, 'Templates'],
    [<Tag key="categorias" />, stats?.total_categorias, 'Categorías'],
    [<Volume2 key="sonido" />, stats?.categorias_con_sonido, 'Con sonido'],
  ]
  // Just the chosen tab is mounted, so moving to another drops the state held in the one left
  // behind, such as an open category dialog.
  return (
    <AppLayout header={<PageHeader title="Sistema de Notificaciones" icon={<Bell />} />}>
      <Head title="Sistema de Notificaciones" />
      <section className="card flex flex-col gap-3 px-4 phone:pt-4">
        {/* On phones the header above says it, and the first tab has the figures. */}
        <div className="flex flex-wrap items-start justify-between gap-3 max-phone:hidden">
          <div>
            <h2 className="font-semibold text-lg">Sistema de Notificaciones</h2>
            <p className="text-muted-foreground">
              Gestiona templates, categorías y configuraciones de notificaciones
            </p>
          </div>
          <div className="flex flex-wrap gap-2">
            {figures.map(([icon, count, word]) => (
              <Badge key={word} icon={icon}>
                {count} {word}
              </Badge>
            ))}
          </div>
        </div>
        <TabList value={tab} onChange={setTab} items={tabs} stretch className="max-phone:-mx-2.5" />
      </section>
      {tab === 'estadisticas' && (
        <EstadisticasTab stats={stats} categorias={categorias} templatesRecientes={templatesRecientes} />
      )}
      {tab === 'categorias' && (
        <CategoriasTab categorias={categorias} sonidosPredefinidos={sonidosPredefinidos} />
      )}
      {tab === 'templates' && <TemplatesTab categorias={categorias} />}
      {tab === 'triggers' && (
        <TriggersTab triggers={triggers} roles={props.roles ?? []} permissions={props.permisos ?? []} />
      )}
    </AppLayout>
  )
}
