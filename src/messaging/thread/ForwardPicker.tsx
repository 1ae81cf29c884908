/*
 * Lets the user search conversations and tick those that a message should go to. Search and choice
 * are separate states: a new search changes what is listed, while ticked conversations stay chosen
 * even when out of sight, and the number on the button still counts them.
 */
import { useState } from 'react'
import type { ChatConversation } from '@/messaging/model/chat'
import { useBusy } from '@/shell/forms/useBusy'
import { SubmitButton } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Dialog } from '@/ui/Dialog'

type ForwardPickerProps = {
  conversaciones: readonly ChatConversation[]
  /** With the chosen ids, in the order in which they were chosen. */
  onForward: (ids: number[]) => Promise<unknown>
  onClose: () => void
}

/** As many are listed, and as many can be chosen. */
const MOST = 10

/**
 * May be empty; the row then shows the chat's number instead.
 */
const titleOf = ({ titulo_mostrar, titulo }: ChatConversation) => titulo_mostrar || titulo || ''

export function ForwardPicker({ conversaciones, onForward, onClose }: ForwardPickerProps) {
  const [search, setSearch] = useState('')
  const [chosen, setChosen] = useState<number[]>([])
  const { busy, run } = useBusy<unknown>()
  // Filtered first and cut to ten after, so a conversation far down the list can still be found by
  // its title.
  const found = conversaciones
    .filter(one => titleOf(one).toLowerCase().includes(search.toLowerCase()))
    .slice(0, MOST)
  const toggle = (id: number, isChosen: boolean) =>
    setChosen(ids => {
      if (!isChosen) return ids.filter(one => one !== id)
      // With ten chosen, an eleventh returns the same array and its box stays unticked, since the
      // boxes are drawn from `chosen`. New ids go to the end, which keeps the order of choosing.
      return ids.length < MOST ? [...ids, id] : ids
    })
  // The dialog reports opening and closing alike; only a closing while nothing is being sent
  // reaches `onClose`.
  return (
    <Dialog
      open
      onOpenChange={isOpen => isOpen || busy || onClose()}
      title="Reenviar a..."
      className="max-w-sm!"
      footer={
        <SubmitButton
          type="button"
          busy={busy}
          busyText="Enviando..."
          disabled={chosen.length === 0}
          onClick={() => void run(() => onForward(chosen))}
        >
          Enviar ({chosen.length})
        </SubmitButton>
      }
    >
      <input
        type="search"
        value={search}
        onChange={event => setSearch(event.target.value)}
        placeholder="Buscar conversación..."
        aria-label="Buscar conversación..."
        className="control"
      />
      <div className="mt-2 h-72 overflow-y-auto">
        {found.length === 0 && <p className="py-8 text-center text-muted-foreground">Sin resultados</p>}
        {found.map(one => (
          <CheckboxField
            key={one.id}
            label={<span className="block truncate">{titleOf(one) || `Chat #${one.id}`}</span>}
            checked={chosen.includes(one.id)}
            onCheckedChange={isChosen => toggle(one.id, isChosen)}
            disabled={busy}
            className="min-h-8 rounded-sm px-1.5 hover:bg-muted"
          />
        ))}
      </div>
    </Dialog>
  )
}
