/*
 * Draws the card with the serials of one task, split by registerGroups into withdrawn and
 * registered rows. It keeps no state of its own: the task brings the entries, register tells which
 * entry has a change under way, and adding or editing goes back to the parent through onAdd and
 * onEdit. Removal is the exception, since a row calls register.remove itself.
 */
import { Pencil, Plus, Trash2 } from 'lucide-react'
import type { FieldTaskRecord, RegisterEntry } from '@/servicedesk/model/fieldTask'
import { TONES, type ToneName } from '@/servicedesk/model/tones'
import { IconButton } from '@/servicedesk/serials/StoredPhoto'
import { registerGroups } from '@/servicedesk/tasks/taskEquipment'
import type { useRegister } from '@/servicedesk/tasks/useRegister'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

type SerialRegisterProps = {
  task: FieldTaskRecord
  register: ReturnType<typeof useRegister>
  canEdit: boolean
  onAdd: () => void
  onEdit: (entry: RegisterEntry) => void
}

/** The terminals that were found at the merchant's, as the technician left them and supervisors correct them. */
export function SerialRegister({ task, register, canEdit, onAdd, onEdit }: SerialRegisterProps) {
  const { count, withdrawn, registered } = registerGroups(task)
  const rowOf = (entry: RegisterEntry, [label, tone]: Standing) => {
    // The changing row shows "Por enviar" while its request still waits, and a busy delete button
    // once isSending is true, so the two signs never appear together.
    const isChanging = register.changing === entry.index
    // One change under way locks the edit and delete buttons of every row: with changing at 2, row
    // 5 is disabled as well. The test is for undefined and not for truth, so an index of 0 would
    // also count as a change.
    const isLocked = register.changing !== undefined
    return (
      <li key={entry.index} className="flex min-h-11 items-center gap-2 border-border border-b last:border-0">
        <div className="min-w-0 flex-1 py-1.5">
          <p className="truncate font-medium font-mono">{entry.serie}</p>
          {entry.modelo && <p className="truncate text-muted-foreground text-xs">{entry.modelo}</p>}
        </div>
        {isChanging && !register.isSending && <Badge tone="warning">Por enviar</Badge>}
        <Badge look={TONES[tone].badge} className="max-w-32">
          {label}
        </Badge>
        {canEdit && (
          <>
            <IconButton label="Editar serie" disabled={isLocked} onClick={() => onEdit(entry)}>
              <Pencil aria-hidden />
            </IconButton>
            <IconButton
              label="Eliminar serie"
              busy={isChanging && register.isSending}
              disabled={isLocked}
              onClick={() => register.remove(entry)}
            >
              <Trash2 className="text-error-ink" aria-hidden />
            </IconButton>
          </>
        )}
      </li>
    )
  }
  return (
    <Card
      title={
        <span className="flex items-center gap-2">
          Series del Equipo
          {count > 0 && <Badge icon={false}>{count}</Badge>}
        </span>
      }
      action={
        canEdit && (
          <Button variant="ghost" size="small" onClick={onAdd}>
            <Plus aria-hidden />
            Agregar Serie
          </Button>
        )
      }
      className="flex flex-col gap-4"
    >
      {count === 0 && <p className="text-muted-foreground">Sin series registradas</p>}
      {withdrawn.length > 0 && (
        <section>
          <h4 className="font-medium text-error-ink">Retiradas ({withdrawn.length})</h4>
          <ul>{withdrawn.map(entry => rowOf(entry, ['Retirada', 'error']))}</ul>
        </section>
      )}
      {registered.length > 0 && (
        <section>
          <h4 className="font-medium text-success-ink">Registradas ({registered.length})</h4>
          <ul>{registered.map(entry => rowOf(entry, standingOf(entry)))}</ul>
        </section>
      )}
    </Card>
  )
}

type Standing = [label: string, tone: ToneName]

/**
 * The order matters: an estado that contains "adicional", such as "Equipo Adicional", is shortened
 * to "Adicional" before the exact matches are tried. Case is ignored for the choice, but the other
 * labels keep the record's spelling, so "INSTALADA" is shown as it is with the accent tone. An
 * empty estado becomes "Registrada".
 */
function standingOf({ estado }: RegisterEntry): Standing {
  const state = estado.toLowerCase()
  if (state.includes('adicional')) return ['Adicional', 'info']
  if (state === 'instalada') return [estado, 'accent']
  if (state === 'dañada') return [estado, 'orange']
  return [estado || 'Registrada', 'success']
}
