/*
 * Shows a project's whiteboards as a grid of cards, with a heading, a notice for an empty list and
 * a dialog for making a new board. The boards come straight from the page props and are not copied
 * into state, so this component never edits the list itself: a changed list appears when new props
 * arrive. Card buttons go through useWhiteboardActions, while the dialog is steered by one local
 * flag.
 */
import { Brush, Copy, Plus, Trash2, Users } from 'lucide-react'
import { useState } from 'react'
import { fullName } from '@/lib/people'
import { dayOfMoment } from '@/projects/model/dates'
import type { WhiteboardRecord } from '@/projects/model/whiteboards'
import type { TabProps } from '@/projects/page/pageProps'
import { NewWhiteboardDialog } from '@/projects/whiteboards/NewWhiteboardDialog'
import { useWhiteboardActions } from '@/projects/whiteboards/useWhiteboardActions'
import { WhiteboardPreview } from '@/projects/whiteboards/WhiteboardPreview'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * `canManage` is renamed to `canCreate` here, yet it governs more than creating: without it the
 * new-board buttons as well as the duplicate and delete row of each card are left out.
 */
export function WhiteboardsTab({ proyecto, canManage: canCreate, ...props }: TabProps) {
  // The cast is not checked at run time. The code below reads `length` and calls `map` at once, so
  // the page must send an array, even when there are no boards.
  const boards = props.pizarrones as WhiteboardRecord[]
  // Both ways to open the dialog, the heading button and the one in the empty notice, set this
  // same flag, and closing the dialog clears it.
  const [isAdding, setAdding] = useState(false)
  // The hook is called once for the whole tab, so its `busy` is shared: while one board is being
  // duplicated or deleted, these buttons are disabled on every card. The function passed in words
  // the question asked before a delete, with the name of the board concerned.
  const actions = useWhiteboardActions(
    ({ nombre }) => `Se eliminará el pizarrón "${nombre}". Esta acción no se puede deshacer.`,
  )
  // The guest badge needs a count above zero, so a board with 0 guests shows no badge rather than
  // a 0.
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div>
          <h3 className="font-semibold">Pizarrones del proyecto</h3>
          <p className="text-muted-foreground">Pizarras colaborativas para diagramas, ideas y más</p>
        </div>
        {canCreate && (
          <Button onClick={() => setAdding(true)}>
            <Plus /> Nuevo Pizarrón
          </Button>
        )}
      </div>
      {boards.length === 0 && (
        <div className="card">
          <EmptyState
            icon={Brush}
            title="Sin pizarrones"
            description="Crea un pizarrón para compartir ideas visuales con tu equipo"
            action={canCreate && <Button onClick={() => setAdding(true)}>Crear Pizarrón</Button>}
          />
        </div>
      )}
      <ul className="grid grid-cols-1 gap-4 sm:grid-cols-2 lg:grid-cols-3">
        {boards.map(board => (
          <li key={board.id} className="card flex flex-col overflow-hidden">
            <WhiteboardPreview {...board} />
            <div className="flex flex-1 flex-col gap-2 p-3">
              <p className="flex items-center gap-2">
                <span className="min-w-0 flex-1 truncate font-semibold">{board.nombre}</span>
                {board.usuarios_invitados_count > 0 && (
                  <Badge icon={<Users />}>{board.usuarios_invitados_count}</Badge>
                )}
              </p>
              {board.descripcion && <p className="truncate text-muted-foreground">{board.descripcion}</p>}
              <p className="flex justify-between gap-2 text-muted-foreground text-xs">
                <span>{dayOfMoment(board.updated_at, '')}</span>
                <span className="truncate">{fullName(board.creador)}</span>
              </p>
              {canCreate && (
                <div className="mt-auto flex gap-1 border-border border-t pt-2">
                  <Button
                    variant="ghost"
                    size="small"
                    disabled={actions.busy}
                    onClick={() => void actions.duplicate(board)}
                  >
                    <Copy /> Duplicar
                  </Button>
                  <Button
                    variant="ghost"
                    size="small"
                    className="ml-auto text-error-ink"
                    disabled={actions.busy}
                    onClick={() => void actions.remove(board)}
                  >
                    <Trash2 /> Eliminar
                  </Button>
                </div>
              )}
            </div>
          </li>
        ))}
      </ul>
      <NewWhiteboardDialog
        open={isAdding}
        onClose={() => setAdding(false)}
        placeholder="Nombre del pizarrón"
        project={proyecto.id}
      />
    </div>
  )
}
