/*
 * Lists what synchronisation left unsettled: records with two versions, and changes that the
 * server refused. Choosing a version only stores the choice and opens a dialog; the resolution
 * starts when that is confirmed. Refused changes take another path, as their cards call the
 * correcting and discarding functions directly.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { CircleCheck, RefreshCw, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { type Conflict, type Resolution, useConflicts } from '@/offline/conflicts/useConflicts'
import { useRefused } from '@/offline/conflicts/useRefused'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { AppLayout } from '@/shell/AppLayout'
import { ConflictCard } from '@/shell/conflicts/ConflictCard'
import { RefusedCard } from '@/shell/conflicts/RefusedCard'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'

const TITLE = 'Conflictos de Sincronización'

export default function Conflicts() {
  const { isOnline } = useOfflineDatabase()
  // Here resolving is compared with a record's _offline_id, so only the card being settled shows
  // itself busy.
  const { conflicts, totalConflicts, isLoading, load, resolving, resolve } = useConflicts()
  const { refused, correct, discard } = useRefused()
  // Kept apart from isAsking and not cleared on closing, so the dialog's text doesn't change to
  // the other resolution while it goes away.
  const [choice, setChoice] = useState<{ conflict: Conflict; resolution: Resolution }>()
  const [isAsking, setAsking] = useState(false)

  const choose = (conflict: Conflict, resolution: Resolution) => {
    setChoice({ conflict, resolution })
    setAsking(true)
  }

  // The spinner shows only while there are no conflicts to show, so a refresh leaves the cards in
  // place. The empty state needs both lists empty: with 0 conflicts and 1 refused change, the
  // refused card appears instead. The key of a refused card includes the time of the local update,
  // so a record with a new time gets a fresh card, without the old card's state.
  return (
    <AppLayout
      header={
        <PageHeader
          title={TITLE}
          subtitle="Resuelve los conflictos entre datos locales y del servidor"
          icon={<TriangleAlert className="text-warning" />}
          actions={[
            {
              label: 'Volver',
              isBack: true,
              onClick: () => window.history.back(),
            },
            {
              label: 'Actualizar',
              icon: <RefreshCw className={clsx(isLoading && 'animate-spin')} />,
              variant: 'outline',
              disabled: isLoading,
              onClick: load,
            },
          ]}
        />
      }
    >
      <Head title={TITLE} />
      <div className="flex items-center gap-3">
        <Badge tone={isOnline ? 'success' : 'warning'}>{isOnline ? 'Online' : 'Offline'}</Badge>
        <span className="text-muted-foreground">
          {totalConflicts === 1 ? '1 conflicto encontrado' : `${totalConflicts} conflictos encontrados`}
        </span>
      </div>

      {isLoading && conflicts.length === 0 && <Loading />}
      {!isLoading && conflicts.length + refused.length === 0 && (
        <div className="card">
          <EmptyState
            icon={CircleCheck}
            title="¡Sin conflictos!"
            description="Todos tus datos están sincronizados correctamente."
          />
        </div>
      )}
      {conflicts.map(conflict => (
        <ConflictCard
          key={conflict.record._offline_id}
          conflict={conflict}
          isResolving={resolving === conflict.record._offline_id}
          onChoose={resolution => choose(conflict, resolution)}
        />
      ))}

      {refused.length > 0 && (
        <h2 className="mt-2 font-semibold text-base">Cambios que el servidor no aceptó</h2>
      )}
      {refused.map(entry => (
        <RefusedCard
          key={`${entry.record._offline_id} ${entry.record._updated_at_local}`}
          refused={entry}
          onCorrect={changes => correct(entry, changes)}
          onDiscard={() => discard(entry)}
        />
      ))}

      <Confirmation
        open={isAsking}
        resolution={choice?.resolution}
        onCancel={() => setAsking(false)}
        onConfirm={() => {
          // Closes first and doesn't wait for the resolution; the card shows the progress.
          setAsking(false)
          if (choice) void resolve(choice.conflict, choice.resolution)
        }}
      />
    </AppLayout>
  )
}

type ConfirmationProps = {
  open: boolean
  /**
   * Undefined until the first choice, while the dialog is still closed.
   */
  resolution: Resolution | undefined
  onCancel: () => void
  onConfirm: () => void
}

function Confirmation({ open, resolution, onCancel, onConfirm }: ConfirmationProps) {
  // Both the dialog's own closing and the cancel button end in onCancel, so leaving in either way
  // resolves nothing. The text names what will be lost: the server's version for 'local', the
  // changes of this device otherwise.
  return (
    <Dialog
      open={open}
      onOpenChange={onCancel}
      title="Confirmar resolución"
      description={
        resolution === 'local' ? (
          <>
            Se conservarán <strong>tus cambios locales</strong> y se descartará la versión del servidor. Esta
            acción no se puede deshacer.
          </>
        ) : (
          <>
            Se usará la <strong>versión del servidor</strong> y se perderán tus cambios locales. Esta acción
            no se puede deshacer.
          </>
        )
      }
      footer={
        <>
          <Button variant="outline" onClick={onCancel}>
            Cancelar
          </Button>
          <Button onClick={onConfirm}>Confirmar</Button>
        </>
      }
    />
  )
}
