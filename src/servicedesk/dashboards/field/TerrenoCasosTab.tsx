/*
 * Breaks field cases down by category and by the reasons visits failed. A row of category cards
 * comes first, if there are any, followed by all the reasons as fading bars and by short tables of
 * reasons for two fixed categories. The three parts read separate fields of `data`, so one can be
 * empty while the others are filled. Nothing is stored between renders.
 */
import { PackageSearch, Tag, Wrench } from 'lucide-react'
import type { ReactNode } from 'react'
import { counted } from '@/lib/format'
import { FigureCard, Pair } from '@/servicedesk/dashboards/FigureCard'
import { FigureTable } from '@/servicedesk/dashboards/FigureTable'
import { FIELD } from '@/servicedesk/dashboards/field/fieldColours'
import { count, share } from '@/servicedesk/dashboards/figures'
import { ShareBar } from '@/servicedesk/dashboards/ShareBar'
import { Card } from '@/ui/Card'

/**
 * Two bases are in play. Successes and failures are measured against `atendidos`, the coordinated
 * cases against `total`.
 */
type Category = {
  categoria: string
  total: number
  con_tecnico: number
  sin_tecnico: number
  atendidos: number
  exitosos: number
  sin_exito: number
  coordinados: number
  /**
   * Comes worked out with the data and is printed with a percent sign, not derived from the counts
   * above.
   */
  efectividad: number
}
/**
 * `motivo` is the React key in the list of reasons, so a reason should come once there, with its
 * cases already added up.
 */
type Reason = { motivo: string; cantidad: number }
type FieldCases = {
  categorias?: Category[]
  motivos_sin_exito?: Reason[]
  /**
   * The undefined in the value type makes the compiler insist on a fallback when a category has no
   * entry.
   */
  motivos_por_categoria?: Record<string, Reason[] | undefined>
}

/**
 * Other categories get the plain tag icon.
 */
const ICONS: Record<string, ReactNode> = { OPN: <Wrench />, LIMPIEZA: <PackageSearch /> }
/**
 * Fixes which categories get a table of reasons, and in which order. Further keys in
 * `motivos_por_categoria` are not shown until they are added here.
 */
const KNOWN = ['OPN', 'LIMPIEZA']

/** Results by what the acquirer asked for, and why visits failed. */
export function TerrenoCasosTab({ data }: { data: FieldCases }) {
  const { categorias = [], motivos_sin_exito: reasons = [], motivos_por_categoria: byCategory = {} } = data
  return (
    <>
      {categorias.length > 0 && (
        <div className="grid grid-cols-1 gap-4 phone:grid-cols-3">
          {categorias.map(category => (
            <CategoryCard key={category.categoria} category={category} />
          ))}
        </div>
      )}
      <Pair>
        <FigureCard
          title="Motivos de Cierre Sin Éxito"
          description="Todos los motivos de terreno sin éxito (última visita)"
        >
          <Reasons reasons={reasons} />
        </FigureCard>
        <FigureCard
          title="Motivos por Categoría"
          description="Top motivos de cierre sin éxito por OPN y Limpieza"
        >
          <div className="flex flex-col gap-4">
            {KNOWN.map(key => {
              // Only the first seven reasons make it into the table, in the order they arrive, so
              // the list has to come with the most frequent first for the table to be a top list.
              const own = byCategory[key] ?? []
              // Leaves out the heading as well as the table, so a category without reasons takes
              // up no room.
              if (own.length === 0) return null
              return (
                <section key={key}>
                  <h4 className="mb-1 font-semibold text-muted-foreground text-xs uppercase">{key}</h4>
                  <FigureTable
                    label={`Motivos de ${key}`}
                    rows={own.slice(0, 7)}
                    empty="Sin datos"
                    columns={[
                      { title: 'Motivo', isName: true, cell: ({ motivo }) => motivo },
                      { title: 'Cant.', align: 'end', cell: ({ cantidad }) => cantidad },
                    ]}
                  />
                </section>
              )
            })}
          </div>
        </FigureCard>
      </Pair>
    </>
  )
}

/**
 * The bars do not add up to one whole, because their bases differ. With 20 cases, 10 of them
 * attended, 8 successful and 5 coordinated, success is 8 of 10 and coordinated is 5 of 20.
 */
function CategoryCard({ category }: { category: Category }) {
  const { categoria, total, con_tecnico, sin_tecnico, atendidos, exitosos, sin_exito } = category
  return (
    <Card
      title={
        <span className="flex items-center gap-2 [&>svg]:size-4 [&>svg]:shrink-0 [&>svg]:text-muted-foreground">
          {ICONS[categoria] ?? <Tag />} {categoria}
        </span>
      }
      className="flex flex-col gap-3"
    >
      <p className="text-muted-foreground text-xs">
        {`${counted(total, 'caso')} · ${con_tecnico} con técnico · ${sin_tecnico} sin técnico`}
      </p>
      <ShareBar label="Exitosos" value={exitosos} total={atendidos} color={FIELD.success} />
      <ShareBar label="Sin éxito" value={sin_exito} total={atendidos} color={FIELD.failure} />
      <ShareBar label="Coordinados" value={category.coordinados} total={total} color={FIELD.pending} />
      <p className="flex items-baseline justify-between border-border border-t pt-3">
        <span className="text-muted-foreground">Efectividad</span>
        <b className="text-xl tabular-nums">{category.efectividad}%</b>
      </p>
    </Card>
  )
}

/** Each reason a little paler than the one before. */
function Reasons({ reasons }: { reasons: Reason[] }) {
  // Has to come first: the non-null assertion on `reasons[0]` below holds only because an empty
  // list has already returned.
  if (reasons.length === 0) return <p className="py-4 text-center text-muted-foreground">Sin datos</p>
  // The base for the printed percentages, while the width of the bars is set by `most`. For counts
  // of 40 and 10, the text says 80% and 20%, but the bars are 100% and 25% wide.
  const sum = reasons.reduce((total, { cantidad }) => total + cantidad, 0)
  // Takes the first reason as the largest, so the list is expected in descending order. A larger
  // one further down would have its bar capped at 100%. The floor of 1 avoids a division by zero
  // when the first count is 0. Opacity drops by 0.05 a place, so the fifth bar is at 0.8, and it
  // stops at 0.
  const most = Math.max(1, reasons[0]!.cantidad)
  return (
    <ul className="flex flex-col gap-2">
      {reasons.map(({ motivo, cantidad }, place) => (
        <li key={motivo} className="grid grid-cols-[8.5rem_minmax(0,1fr)_5rem] items-center gap-3">
          <span className="truncate text-right text-muted-foreground" title={motivo}>
            {motivo}
          </span>
          <span className="h-2 overflow-hidden rounded-full bg-muted" aria-hidden>
            <span
              className="block h-full rounded-full"
              style={{
                width: `${Math.min(100, (cantidad / most) * 100)}%`,
                background: FIELD.failure,
                opacity: Math.max(0, 1 - 0.05 * place),
              }}
            />
          </span>
          <span className="tabular-nums">
            {count(cantidad)} ({share(cantidad, sum, { decimals: 0 })}%)
          </span>
        </li>
      ))}
    </ul>
  )
}
