/*
 * Lists the call centre's teams as cards, with a dialog to create or edit one, a confirmed
 * deletion, and a button on each card that unfolds its agents. The teams come from useCentral,
 * while the agents are fetched by useTeamAgents only when a card is pressed. Both report trouble
 * in the same place, since the hook is handed central.complain. At most one card is open at a
 * time, as shown holds a single team with its agents.
 */
import { Plus, Users } from 'lucide-react'
import { useRef, useState } from 'react'
import { CentralEntryDialog } from '@/callcentre/frame/CentralEntryDialog'
import { CENTRAL_CARDS, CentralList, CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { DescriptionField, NameField } from '@/callcentre/frame/EntryFields'
import { readList } from '@/callcentre/frame/readList'
import { useCentral } from '@/callcentre/frame/useCentral'
import type { CentralTeam, TeamAgent } from '@/callcentre/model/catalogues'
import { counted } from '@/lib/format'
import { call } from '@/lib/http'
import { reasonOf } from '@/lib/useLookup'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

export default function CentralTeamsPage() {
  const central = useCentral('equipos', {
    read: signal => readList<CentralTeam>(route('admin.central.api.teams'), signal),
    failed: 'Error al cargar equipos',
  })
  const teams = central.data ?? []
  // Three cases: undefined keeps the dialog closed, 'new' opens it empty, and a team opens it
  // filled in. The word 'new' is needed because TeamDialog takes a missing team to mean creation.
  const [edited, setEdited] = useState<CentralTeam | 'new'>()
  const { shown, press } = useTeamAgents(central.complain)

  const remove = async (team: CentralTeam) => {
    if (!window.confirm('¿Eliminar este equipo?')) return
    await central.act('DELETE', route('admin.central.teams.destroy', team.id), {
      failed: 'Error al eliminar equipo',
      // Compares ids rather than objects, so the right row goes even if the list was read again in
      // the meantime.
      edit: rows => rows.filter(({ id }) => id !== team.id),
    })
  }
  return (
    <CentralPage
      title="Equipos"
      subtitle="Gestión de equipos y asignación de agentes"
      icon={<Users />}
      badge={teams.length > 0 && <Badge>{counted(teams.length, 'equipo')}</Badge>}
      actions={[
        { label: 'Nuevo Equipo', icon: <Plus />, onClick: () => setEdited('new') },
        refreshAction(central.reload, { busy: central.loading }),
      ]}
      error={central.error}
    >
      <CentralList
        of={central}
        count={teams.length}
        icon={Users}
        empty="No hay equipos configurados en xCALLY."
      >
        <ul className={CENTRAL_CARDS}>
          {teams.map(team => {
            // Also matched by id, so an open card stays open when a reload brings new team
            // objects.
            const isOpen = shown?.team === team.id
            return (
              <li key={team.id} className="card flex min-w-0 flex-col gap-3 self-start p-4">
                <div className="flex items-center gap-2">
                  <Users className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                  <h3 className="wrap-anywhere min-w-0 flex-1 font-semibold">{team.name}</h3>
                  <EditAndDeleteIcons
                    of={team.name}
                    edit={() => setEdited(team)}
                    onDelete={() => void remove(team)}
                  />
                </div>
                {team.description && (
                  <p className="wrap-anywhere text-muted-foreground">{team.description}</p>
                )}
                <Button
                  variant="outline"
                  className="w-full"
                  aria-expanded={isOpen}
                  onClick={() => void press(team.id)}
                >
                  {isOpen ? 'Ocultar Agentes' : 'Ver Agentes'}
                </Button>
                {isOpen && <TeamAgents agents={shown.agents} />}
              </li>
            )
          })}
        </ul>
      </CentralList>
      {edited && (
        <TeamDialog
          team={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
          onSaved={central.saved}
        />
      )}
    </CentralPage>
  )
}

type Shown = { team: number; agents: TeamAgent[] }

/** The agents of one team at a time: of the last one that was pressed, however late the others answer. */
function useTeamAgents(complain: ReturnType<typeof useCentral>['complain']) {
  const [shown, setShown] = useState<Shown>()
  // Marks the latest press. It is a ref because a press that is still waiting must see the current
  // value, not the one from its own render, and changing it needs no new render.
  const last = useRef<object>(undefined)
  const press = async (team: number) => {
    // A fresh object equals nothing but itself, so even two presses on the same team can be told
    // apart, which a team id couldn't do.
    const mine = {}
    last.current = mine
    // Pressing the open team closes it without a request. The mark was set before this, so an
    // answer still on its way for another team is dropped and can't open a card afterwards.
    if (shown?.team === team) return setShown(undefined)
    try {
      const reply = await call('GET', route('admin.central.api.teams.agents', { teamId: team }))
      // Press team 1, then team 2: when the answer for 1 comes last, the mark already belongs to 2
      // and the answer is thrown away.
      if (last.current !== mine) return
      complain(undefined)
      setShown({ team, agents: agentsIn(reply) })
    } catch (error) {
      // An overtaken request keeps its failure to itself as well, or it would complain about a
      // team nobody is waiting for.
      if (last.current === mine)
        complain({ text: 'Error al cargar agentes del equipo', reason: reasonOf(error) })
    }
  }
  return { shown, press }
}

function agentsIn(reply: unknown): TeamAgent[] {
  const { rows, data } = (reply ?? {}) as { rows?: unknown; data?: unknown }
  // Takes a list under rows, under data, or as the bare reply, in that order. { data: [a, null] }
  // gives [a]; a null reply or one without a list gives an empty array, which shows as a team
  // without agents.
  const list = rows ?? data ?? reply
  return Array.isArray(list) ? list.filter(agent => typeof agent === 'object' && agent !== null) : []
}

function TeamAgents({ agents }: { agents: TeamAgent[] }) {
  if (agents.length === 0) return <p className="text-muted-foreground">Sin agentes asignados</p>
  // An agent without an id is keyed by its position. An empty name counts as missing, so fullname
  // comes next and the numbered label last.
  return (
    <ul className="flex flex-col gap-1.5">
      {agents.map(({ id, name, fullname }, index) => (
        <li key={id ?? index} className="flex items-center gap-2">
          <span className="size-2 shrink-0 rounded-full bg-success" aria-hidden />
          <span className="wrap-anywhere min-w-0">{name || fullname || `Agente #${id}`}</span>
        </li>
      ))}
    </ul>
  )
}

type TeamDialogProps = { team?: CentralTeam; onClose: () => void; onSaved: () => void }

/**
 * Without a team the form starts empty and is sent to the store route; with one it goes to that
 * team's update route, along with the team's updated_at.
 */
const TeamDialog = ({ team, onClose, onSaved }: TeamDialogProps) => (
  <CentralEntryDialog
    title={team ? 'Editar Equipo' : 'Nuevo Equipo'}
    of={`equipo ${team?.id ?? 'nuevo'}`}
    start={{ name: team?.name ?? '', description: team?.description ?? '' }}
    isEdit={team !== undefined}
    changedAt={team?.updated_at}
    url={team ? route('admin.central.teams.update', team.id) : route('admin.central.teams.store')}
    failed="Error al guardar equipo"
    onClose={onClose}
    onSaved={onSaved}
  >
    {form => (
      <>
        <NameField label="Nombre del equipo" {...form} />
        <DescriptionField {...form} />
      </>
    )}
  </CentralEntryDialog>
)
