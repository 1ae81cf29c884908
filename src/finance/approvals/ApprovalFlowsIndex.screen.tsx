/*
 * Lists the approval levels in one card per module, below a card of fixed explanations. The levels
 * go through useDeletion, and the cards are drawn from the list it returns, not from the page's
 * prop. A single permission decides whether the reader gets the links to create and edit and the
 * button to delete. LevelRow draws one level, with rangeOf putting its amount limits into words.
 */
import { Head, Link } from '@inertiajs/react'
import { GitPullRequestArrow, Info, Pencil, Plus, Trash2 } from 'lucide-react'
import { type FlujoAprobacion, stageKinds } from '@/finance/model/approvals'
import { counted, formatPesos } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'

type Level = FlujoAprobacion & {
  /**
   * Both relations may be absent or null; LevelRow then prints N/A in place of the name.
   */
  usuario?: { nombre: string } | null
  rol?: { name: string } | null
  /** Nobody whom it names can sign in any more. */
  sin_personas?: boolean
}

/**
 * key must equal the modulo stored on a level, since the cards filter by it; a level whose modulo
 * is not listed here would appear in no card. It also completes the sentence shown in an empty
 * card. The order here is the order of the cards.
 */
const MODULES = [
  { key: 'gastos', title: 'Flujos para Gastos', look: 'bg-error-soft text-error-ink' },
  { key: 'facturaciones', title: 'Flujos para Facturaciones', look: 'bg-success-soft text-success-ink' },
] as const

/**
 * Each sentence doubles as its React key, so no two may be the same.
 */
const RULES = [
  'Los flujos se ejecutan en orden secuencial (Nivel 1 → 2 → 3...)',
  'Puedes definir rangos de monto para cada nivel (ej: $0-$100.000 → Supervisor)',
  'Si no defines montos, el flujo se aplica a todos los montos',
  'Los usuarios con el rol asignado verán los documentos pendientes de aprobación',
]

export default function ApprovalFlowsIndex({ flujos }: { flujos: Level[] }) {
  // Without this permission the page is read-only: the header action, the link in an empty card
  // and the row buttons all disappear.
  const mayWrite = can(useUser(), 'gestionar flujos de aprobacion')
  // useDeletion takes an object with data, hence the wrapping of the plain array. The remove it
  // returns is given the whole level, from which the texts below take the name.
  const { list, remove } = useDeletion(
    { data: flujos },
    {
      address: id => route('finanzas.flujos.destroy', id),
      question: () => '¿Eliminar flujo?',
      description: ({ nombre }: Level) =>
        `¿Estás seguro de eliminar el flujo "${nombre}"? Esta acción no se puede deshacer.`,
      // Names the deletion by its level, so that several queued ones can be told apart.
      queuedAs: ({ nombre }: Level) => ({ title: `Eliminar el flujo ${nombre}` }),
    },
  )
  return (
    <AppLayout
      header={
        <PageHeader
          title="Flujos de Aprobación"
          subtitle="Configura los niveles de aprobación por rol y monto"
          icon={<GitPullRequestArrow />}
          actions={
            mayWrite ? [{ label: 'Nuevo Flujo', icon: <Plus />, href: route('finanzas.flujos.create') }] : []
          }
        />
      }
    >
      <Head title="Flujos de Aprobación" />
      <Card
        title={
          <span className="flex items-center gap-2">
            <Info className="size-4 text-info-ink" aria-hidden /> ¿Cómo funcionan los flujos de aprobación?
          </span>
        }
      >
        <ul className="list-disc pl-5 text-muted-foreground">
          {RULES.map(rule => (
            <li key={rule}>{rule}</li>
          ))}
        </ul>
      </Card>
      {MODULES.map(({ key, title, look }) => {
        // filter keeps the incoming order and nothing here sorts by orden, so the rows follow the
        // order in which the list arrives.
        const levels = list.data.filter(({ modulo }) => modulo === key)
        return (
          <Card key={key} title={title} action={<Badge>{counted(levels.length, 'flujo')}</Badge>}>
            {levels.length === 0 ? (
              <div className="flex flex-col items-center gap-3 py-6 text-center text-muted-foreground">
                <p>No hay flujos de aprobación configurados para {key}</p>
                {mayWrite && (
                  <ButtonLink variant="outline" href={route('finanzas.flujos.create')}>
                    Crear primer flujo
                  </ButtonLink>
                )}
              </div>
            ) : (
              <ol className="divide-y divide-border">
                {levels.map(level => (
                  <LevelRow
                    key={level.id}
                    level={level}
                    look={look}
                    onRemove={mayWrite ? () => remove(level) : undefined}
                  />
                ))}
              </ol>
            )}
          </Card>
        )
      })}
    </AppLayout>
  )
}

/**
 * onRemove also stands for the permission to write: when it is undefined, the edit link is left
 * out along with the delete button. A truthy user_id makes the row name a person, otherwise it
 * names the role, the same test by which the form picks its starting choice. The warning about
 * nobody being left is added below that name, not in its place.
 */
function LevelRow({ level, look, onRemove }: { level: Level; look: string; onRemove?: () => void }) {
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-2 py-3">
      <span className={`flex size-8 shrink-0 items-center justify-center rounded-full font-semibold ${look}`}>
        {level.orden}
      </span>
      <div className="min-w-48 flex-1">
        <p className="flex flex-wrap items-center gap-2 font-medium">
          {level.nombre}
          <Badge tone={level.activo ? 'success' : 'neutral'}>{level.activo ? 'Activo' : 'Inactivo'}</Badge>
        </p>
        <p className="text-muted-foreground">{stageKinds.label(level.tipo_etapa)}</p>
      </div>
      <p className="min-w-32">
        {level.user_id ? `Usuario: ${level.usuario?.nombre ?? 'N/A'}` : `Rol: ${level.rol?.name ?? 'N/A'}`}
        {level.sin_personas && (
          <span className="block text-warning-ink">
            Ya no entra nadie: decide quien gestiona {level.modulo === 'gastos' ? 'gastos' : 'facturas'}
          </span>
        )}
      </p>
      <p className="min-w-40 tabular-nums">{rangeOf(level)}</p>
      {onRemove && (
        <span className="flex gap-1">
          <Link href={route('finanzas.flujos.edit', level.id)} className="button button-ghost button-small">
            <Pencil /> Editar
          </Link>
          <Button variant="ghost" size="small" className="text-error-ink" onClick={onRemove}>
            <Trash2 /> Eliminar
          </Button>
        </span>
      )}
    </li>
  )
}

/**
 * Null and 0 both count as no limit. With a minimum of 50000 and no maximum the range ends in ∞;
 * with no minimum and a maximum of 100000 it starts at a formatted 0. Only when both are empty or
 * 0 does it say that all amounts apply.
 */
const rangeOf = ({ monto_minimo, monto_maximo }: Level) =>
  monto_minimo || monto_maximo ? (
    `${formatPesos(monto_minimo || 0)} – ${monto_maximo ? formatPesos(monto_maximo) : '∞'}`
  ) : (
    <i>Todos los montos</i>
  )
