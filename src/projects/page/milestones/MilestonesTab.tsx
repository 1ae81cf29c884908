/*
 * Shows a project's milestones as cards with their state, deadline, people and progress, and lets
 * those who may manage add, edit and delete them. One piece of state says whether the dialog is
 * open and for what: a card's button puts its milestone there, the add button the word 'new', and
 * closing clears it. The people gathered here serve both the names on the cards and the choice in
 * the dialog.
 */
import { CalendarDays, Flag, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { assignableUsers } from '@/projects/model/assignable'
import { longDay } from '@/projects/model/dates'
import { projectColor } from '@/projects/model/projects'
import type { ShownMilestone } from '@/projects/model/tasks'
import { MilestoneDialog } from '@/projects/page/milestones/MilestoneDialog'
import type { TabProps } from '@/projects/page/pageProps'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { ProgressBar } from '@/ui/ProgressBar'
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary } from '@/ui/vocabulary'

const states = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  en_progreso: { label: 'En Progreso', tone: 'info' },
  completado: { label: 'Completado', tone: 'success' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})

/**
 * A state that is missing here, as 'pendiente' is, gets the neutral 'border-l-input' where the
 * card is drawn.
 */
const EDGES: Record<string, string> = {
  en_progreso: 'border-l-primary',
  completado: 'border-l-success',
  cancelado: 'border-l-error',
}

export function MilestonesTab(props: TabProps) {
  // These lists are optional in the page's props. The defaults let the spread, the lengths and the
  // map below work without further checks; they step in for undefined, not for null.
  const { proyecto, hitos = [], miembros = [], invitados = [], anteriores = [], canManage } = props
  // Undefined means no dialog, 'new' an empty one, and a milestone one that edits it. 'new' is
  // turned into undefined before it reaches MilestoneDialog, which takes a missing milestone for a
  // creation.
  const [edited, setEdited] = useState<ShownMilestone | 'new'>()
  // Former participants are added to the members because they may still be responsible for a
  // milestone; without them their names would be missing from the cards.
  const people = assignableUsers([...miembros, ...anteriores], invitados)
  // Looks up names by id for the cards. An id that isn't among people gives undefined and is
  // filtered out before joining: with [4, 9] and only 4 known, the card shows one name and no
  // stray comma.
  const names = new Map(people.map(({ id, nombre }) => [id, nombre]))
  const { remove } = useDeletion(
    { data: hitos },
    {
      address: id => route('proyectos.destroy-hito', [proyecto.id, id]),
      question: ({ titulo }: ShownMilestone) => `¿Eliminar el hito "${titulo}"?`,
      // Warns only when something is affected: a milestone with 3 tasks says that they stay
      // without one, while a count of 0 gives undefined and so no description.
      description: ({ tareas_count }) =>
        tareas_count > 0
          ? `${counted(tareas_count, 'tarea se queda', 'tareas se quedan')} sin hito.`
          : undefined,
    },
  )
  // One button for two places that exclude each other: beside the count when there are milestones,
  // inside the empty state when there are none. For somebody who may not manage it is false, which
  // React draws as nothing.
  const add = canManage && (
    <Button onClick={() => setEdited('new')}>
      <Plus /> Nuevo hito
    </Button>
  )
  return (
    <div className="flex flex-col gap-4">
      {hitos.length > 0 && (
        <div className="flex items-center justify-between gap-2">
          <span className="text-muted-foreground">{counted(hitos.length, 'hito')}</span>
          {add}
        </div>
      )}
      {hitos.length === 0 && (
        <div className="card">
          <EmptyState
            icon={Flag}
            title="Todavía no hay hitos"
            description="Un hito reúne las tareas que llevan a una entrega."
            action={add}
          />
        </div>
      )}
      <ul className="grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3">
        {hitos.map(hito => (
          <li
            key={hito.id}
            className={`card flex flex-col gap-3 border-l-4 p-4 ${EDGES[hito.estado] ?? 'border-l-input'}`}
          >
            <div className="flex items-start gap-2">
              <span
                className="mt-1.5 size-2.5 shrink-0 rounded-full"
                style={{ background: projectColor(hito.color) }}
              />
              <h3 className="wrap-anywhere min-w-0 flex-1 font-semibold">{hito.titulo}</h3>
              <StatusBadge of={states} value={hito.estado} />
            </div>
            {hito.descripcion && (
              <p className="line-clamp-3 whitespace-pre-line text-muted-foreground">{hito.descripcion}</p>
            )}
            <p className="flex items-center gap-2 text-muted-foreground">
              <CalendarDays className="size-4" aria-hidden /> {longDay(hito.fecha_limite)}
            </p>
            {hito.responsables_ids.length > 0 && (
              <p className="text-muted-foreground">
                {hito.responsables_ids
                  .map(id => names.get(id))
                  .filter(Boolean)
                  .join(', ')}
              </p>
            )}
            <div className="mt-auto flex flex-col gap-1.5">
              <span className="flex justify-between text-muted-foreground text-xs">
                <span>{counted(hito.tareas_count, 'tarea')}</span>
                <span className="tabular-nums">{hito.avance}%</span>
              </span>
              <ProgressBar value={hito.avance} label={`Avance de ${hito.titulo}`} />
            </div>
            {canManage && (
              <div className="flex gap-2 border-border border-t pt-3">
                <Button
                  variant="ghost"
                  size="small"
                  aria-label={`Editar ${hito.titulo}`}
                  onClick={() => setEdited(hito)}
                >
                  <Pencil /> Editar
                </Button>
                <Button
                  variant="ghost"
                  size="small"
                  className="text-error-ink"
                  aria-label={`Eliminar ${hito.titulo}`}
                  onClick={() => void remove(hito)}
                >
                  <Trash2 /> Eliminar
                </Button>
              </div>
            )}
          </li>
        ))}
      </ul>
      {edited && (
        <MilestoneDialog
          project={proyecto.id}
          milestone={edited === 'new' ? undefined : edited}
          people={people}
          onClose={() => setEdited(undefined)}
        />
      )}
    </div>
  )
}
