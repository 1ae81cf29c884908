/*
 * Draws the timeline of activities of one CRM record and lets the user add, complete and delete
 * entries. The list comes from useRecordList, which also gives put and drop to change the copy on
 * the page. Each write goes to the server first, and the copy changes only when the outcome is
 * "recorded", so a refused write leaves the list as it was. The form for a new activity hands its
 * result to the same put.
 */
import { Activity, Plus } from 'lucide-react'
import { useState } from 'react'
import { ActivityItem } from '@/crm/activities/ActivityItem'
import { CardTitle } from '@/crm/activities/CardTitle'
import { originsOf } from '@/crm/activities/origins'
import { useRecordList } from '@/crm/activities/useRecordList'
import {
  ACTIVITY_OWNERS,
  type ActivityOwner,
  OWNER_LINKS,
  type TimelineActivity,
} from '@/crm/model/activities'
import { writeJson } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Looked } from '@/ui/Looked'
import { onDemand } from '@/ui/onDemand'

/**
 * The import sits inside a function, so the dialog's code isn't part of this module's own load.
 * The then picks the named export out of the loaded module.
 */
const NewActivityDialog = onDemand(() =>
  import('@/crm/activities/NewActivityDialog').then(file => file.NewActivityDialog),
)

type ActividadesCardProps = {
  entityType: ActivityOwner
  entityId: number | string
  /** The owner's class on the server, where it isn't the usual one of its kind. */
  entityClass?: string | null
  /**
   * These three decide which buttons are drawn and count as granted when left out, so a page that
   * must withhold one has to pass false.
   */
  canCreate?: boolean
  canEdit?: boolean
  canDelete?: boolean
  /** Says of an activity that it was written about one of the record's deals or contacts. */
  showOrigin?: boolean
  /** What the page holds already: then nothing is asked for. */
  initialActividades?: readonly TimelineActivity[]
}

/** What happened with a company, a contact or a deal, and what is planned: to read, to write down and to tick off. */
export function ActividadesCard(props: ActividadesCardProps) {
  // The key joins kind and id, so moving to another record mounts a fresh Timeline. Without it an
  // open dialog or an unfolded entry would carry over from the record before.
  return <Timeline key={`${props.entityType} ${props.entityId}`} {...props} />
}

function Timeline({
  entityType,
  entityId,
  entityClass,
  canCreate = true,
  canEdit = true,
  canDelete = true,
  showOrigin = true,
  initialActividades,
}: ActividadesCardProps) {
  const list = route(`crm.${OWNER_LINKS[entityType].family}.actividades`, entityId)
  const { looked, put, drop } = useRecordList<TimelineActivity>(list, initialActividades)
  const [writing, setWriting] = useState(false)
  // The id of the one unfolded activity, or undefined. Opening a second entry therefore folds the
  // first.
  const [expanded, setExpanded] = useState<number>()
  // The kind serves originsOf, while type and id are what the dialog sends. A null entityClass
  // falls back to the usual class just as a missing one does. The id may arrive as text, so "12"
  // becomes 12.
  const owner = { kind: entityType, type: entityClass ?? ACTIVITY_OWNERS[entityType], id: Number(entityId) }

  // Works as a switch: it sends the opposite of the present value. What goes into the list is the
  // activity as drawn with that one field changed, not anything read from the server's answer.
  const complete = async (activity: TimelineActivity) => {
    const completada = !activity.completada
    const outcome = await writeJson('PUT', route('crm.actividades.update', activity.id), { completada })
    if (outcome.kind === 'recorded') put({ ...activity, completada })
  }
  const remove = async ({ id }: TimelineActivity) => {
    const isSure = await ask({
      title: 'Eliminar Actividad',
      description: '¿Estás seguro de que deseas eliminar esta actividad? Esta acción no se puede deshacer.',
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    // Nothing has been sent up to here, so declining the question leaves both server and list
    // untouched.
    if (!isSure) return
    const outcome = await writeJson('DELETE', route('crm.actividades.destroy', id))
    if (outcome.kind === 'recorded') drop(id)
  }
  // One element used in two places, the card's header and the empty state. Both open the same
  // dialog, and both are hidden when canCreate is false.
  const newButton = (
    <Button size="small" onClick={() => setWriting(true)}>
      <Plus /> Nueva Actividad
    </Button>
  )

  // Until the list is there the count is undefined, and CardTitle shows no number for that or for
  // zero.
  return (
    <Card
      title={<CardTitle icon={<Activity />} title="Actividades" count={looked.data?.length} />}
      action={canCreate && newButton}
    >
      <Looked of={looked} placeholder={<LoadingActivities />}>
        {activities =>
          activities.length === 0 ? (
            <EmptyState
              icon={Activity}
              title="No hay actividades"
              description="Comienza registrando una nueva actividad."
              action={canCreate && newButton}
            />
          ) : (
            <ol aria-label="Actividades" className="flex flex-col">
              {activities.map(activity => (
                <ActivityItem
                  key={activity.id}
                  activity={activity}
                  origins={showOrigin ? originsOf(activity, owner) : []}
                  expanded={expanded === activity.id}
                  onExpand={isOpen => setExpanded(isOpen ? activity.id : undefined)}
                  onComplete={canEdit ? () => complete(activity) : undefined}
                  onDelete={canDelete ? () => remove(activity) : undefined}
                />
              ))}
            </ol>
          )
        }
      </Looked>
      {canCreate && (
        <NewActivityDialog open={writing} onClose={() => setWriting(false)} owner={owner} onCreated={put} />
      )}
    </Card>
  )
}

/**
 * The grey bars hold no text, so the status role and its label are what tells a screen reader that
 * something is loading.
 */
const LoadingActivities = () => (
  <div role="status" aria-label="Cargando" className="flex flex-col gap-5">
    {[1, 2, 3].map(row => (
      <div key={row} className="flex animate-pulse gap-3">
        <span className="size-8 rounded-full bg-muted" />
        <span className="flex flex-1 flex-col gap-2 pt-1">
          <span className="h-3 w-1/3 rounded-sm bg-muted" />
          <span className="h-3 w-2/3 rounded-sm bg-muted" />
        </span>
      </div>
    ))}
  </div>
)
