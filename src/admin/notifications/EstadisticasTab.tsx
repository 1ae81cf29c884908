/*
 * Draws the dashboard tab of the notification admin: four totals, the categories, the recently
 * changed templates and a short explanation of the system. It keeps no state and sends nothing;
 * all figures and lists come in as props from the page. The coloured dot defined here is shared
 * with the category cards, so a category looks the same in both places.
 */
import { Bell, Tag, Users, Volume2 } from 'lucide-react'
import {
  NO_CATEGORY_COLOR,
  type NotificationCategory,
  type NotificationStats,
  type NotificationTemplate,
} from '@/admin/model/notifications'
import { dateAs } from '@/lib/dates'
import { counted } from '@/lib/format'
import { kindLabel } from '@/shell/notifications/historyVocabulary'
import { Badge, type Tone } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'

/**
 * Leaves out 'baja' on purpose of the lookup: a key not listed gives undefined, and Badge is then
 * left to its own tone. The same happens with a priority the table doesn't know.
 */
const PRIORITY_TONES: Record<string, Tone> = { alta: 'error', media: 'primary' }

/**
 * Marks a category by colour. The colour is stored data, so it is set as an inline style, not a
 * class. Undefined turns into the grey for templates without a category; an empty string would
 * not, since ?? replaces just null and undefined. It is hidden from screen readers because the
 * name beside it already says which category is meant.
 */
export const Dot = ({ color }: { color: string | undefined }) => (
  <span
    className="size-2.5 shrink-0 rounded-full"
    style={{ background: color ?? NO_CATEGORY_COLOR }}
    aria-hidden
  />
)

type EstadisticasTabProps = {
  /**
   * May be absent. The cards then receive undefined, not 0, so a missing total isn't passed on as
   * a real count of none.
   */
  stats?: NotificationStats
  /**
   * Drawn in the order received, with no sorting or limit here.
   */
  categorias: NotificationCategory[]
  /**
   * Also shown as received: which templates count as recent, and how many there are, is settled
   * before they get here.
   */
  templatesRecientes: NotificationTemplate[]
}

export function EstadisticasTab({ stats, categorias, templatesRecientes }: EstadisticasTabProps) {
  // The speaker icon in the category list stands for an uploaded file alone; a category with just
  // a predefined sound gets none here, though its card in the categories tab can play it. A
  // template's dot reads its colour through an optional chain, because categoria may be null. In
  // the explanation, the placeholders are written as quoted strings since bare braces in JSX would
  // be taken as an expression. The effects of the three priorities are spelled out again there, so
  // a change to the descriptions in CATEGORY_PRIORITIES has to be repeated in this text.
  return (
    <>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard
          title="Total Templates"
          icon={<Bell />}
          value={stats?.total_templates}
          description="Templates de notificaciones configurados"
        />
        <MetricCard
          title="Categorías"
          icon={<Tag />}
          value={stats?.total_categorias}
          description="Categorías de notificaciones"
        />
        <MetricCard
          title="Con Sonido Personalizado"
          icon={<Volume2 />}
          value={stats?.categorias_con_sonido}
          description="Categorías con archivos MP3"
        />
        <MetricCard
          title="Usuarios con Preferencias"
          icon={<Users />}
          value={stats?.total_usuarios_preferencias}
          description="Usuarios que han personalizado sus notificaciones"
        />
      </div>
      <div className="grid grid-cols-1 items-start gap-3 lg:grid-cols-2">
        <Card title="Categorías de Notificaciones">
          <p className="mb-2 text-muted-foreground">Estado actual de las categorías configuradas</p>
          {categorias.length === 0 && <p className="py-4 text-center">No hay categorías configuradas</p>}
          <ul className="divide-y divide-border">
            {categorias.map(category => (
              <li key={category.id} className="flex items-center gap-3 py-2">
                <Dot color={category.color} />
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{category.nombre}</span>
                  <span className="text-muted-foreground text-sm">
                    {counted(category.templates_count ?? 0, 'template')}
                  </span>
                </span>
                {category.sonido_archivo && <Volume2 className="size-4" aria-label="Con sonido propio" />}
                <Badge icon={null} tone={PRIORITY_TONES[category.prioridad_defecto]}>
                  {category.prioridad_defecto}
                </Badge>
              </li>
            ))}
          </ul>
        </Card>
        <Card title="Templates Recientes">
          <p className="mb-2 text-muted-foreground">Últimos templates modificados</p>
          {templatesRecientes.length === 0 && (
            <p className="py-4 text-center">No hay templates configurados</p>
          )}
          <ul className="divide-y divide-border">
            {templatesRecientes.map(template => (
              <li key={template.id} className="flex items-center gap-3 py-2">
                <Dot color={template.categoria?.color} />
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{kindLabel(template.tipo)}</span>
                  <span className="block truncate text-muted-foreground text-sm">
                    {template.titulo_template}
                  </span>
                </span>
                <span className="text-muted-foreground text-sm tabular-nums">
                  {dateAs('5/5/2025', template.updated_at ?? new Date())}
                </span>
              </li>
            ))}
          </ul>
        </Card>
      </div>
      <Card title="Información del Sistema" className="grid gap-4 phone:grid-cols-3">
        <div>
          <h4 className="font-semibold">Templates Dinámicos</h4>
          <p className="text-muted-foreground">
            Los templates soportan variables dinámicas como <code>{'{usuario_nombre}'}</code>,{' '}
            <code>{'{empresa_nombre}'}</code>, etc.
          </p>
        </div>
        <div>
          <h4 className="font-semibold">Prioridades</h4>
          <p className="text-muted-foreground">
            <b>Alta:</b> Sonido + vibración + popup
            <br />
            <b>Media:</b> Sonido + visual
            <br />
            <b>Baja:</b> Solo visual
          </p>
        </div>
        <div>
          <h4 className="font-semibold">Sonidos Personalizados</h4>
          <p className="text-muted-foreground">
            Cada categoría puede tener su propio archivo MP3 personalizado para identificar el tipo de
            notificación.
          </p>
        </div>
      </Card>
    </>
  )
}
