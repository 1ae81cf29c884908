/*
 * Shows quick replies in a dialog, narrowed by category and words, and carries the chosen one into
 * the conversation's text. `all` holds the unfiltered list and supplies the category buttons;
 * `found` holds the server's answer to the current filter. On a choice the placeholders are filled
 * and the dialog closes. The text then goes to the open composer or, if another conversation is
 * open by that time, into the draft of the one it was chosen for.
 */
import clsx from 'clsx'
import { Globe, Star } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { chatKey } from '@/messaging/model/officialInbox'
import type { QuickReply } from '@/messaging/model/quickReplies'
import { drafts } from '@/messaging/officialInbox/composer/drafts'
import { useFilledReply } from '@/messaging/officialInbox/composer/quickReplies/useFilledReply'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'
import { shortened } from '@/messaging/thread/body/payload'
import { useBusy } from '@/shell/forms/useBusy'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { EmptyState } from '@/ui/EmptyState'
import { Input } from '@/ui/Field'
import { Looked } from '@/ui/Looked'

/** Quick replies by category and words. The chosen one goes into the text field, where it can still be changed. */
export function QuickResponsesPanel({ conversation, onClose }: ToolProps) {
  const { store, insertText } = useInbox()
  const [categoria, setCategoria] = useState('')
  const [buscar, setBuscar] = useState('')
  const fill = useFilledReply(conversation)
  const { busy, run } = useBusy<void>()

  const address = route('whatsapp.chat-oficial.respuestas-rapidas')
  // Blanks alone don't count as a search, so `all` stays on show.
  const isFiltered = categoria !== '' || buscar.trim() !== ''
  // Asked without a filter so that every category keeps its button. Taken from `found`, they would
  // shrink to the chosen one.
  const all = useLookup<QuickReply[]>(address)
  // Spreading an empty string adds nothing, so an unused filter stays out of the address: `Ventas`
  // without words gives just `categoria=Ventas`.
  const query = new URLSearchParams({ ...(categoria && { categoria }), ...(buscar && { buscar }) })
  const found = useLookup<QuickReply[]>(isFiltered ? `${address}?${query}` : null, {
    wait: 200,
    keepsLast: true,
  })
  // A missing category turns into an empty array, which `flatMap` drops, and the set keeps the
  // first of equal names: `Ventas`, none, `Pagos`, `Ventas` gives `Ventas`, `Pagos`. Before `all`
  // has data the set is empty and no buttons appear.
  const categories = [...new Set(all.data?.flatMap(reply => reply.categoria || []))]

  const choose = ({ mensaje }: QuickReply) =>
    run(async () => {
      // Comes before closing, so the dialog stays open, dimmed, while the customer's data is
      // awaited, and remains open if filling fails.
      const text = await fill(mensaje)
      onClose()
      // The closing dialog gives the focus back first.
      setTimeout(() => {
        // Read now and not at the click: somebody may have switched conversations during the wait,
        // and text filled for one customer must not land in front of another.
        if (store.getState().openKey === chatKey(conversation)) return insertText(text)
        const key = chatKey(conversation)
        // Added behind what is already written there: `Hola` and `gracias` make `Hola gracias`.
        // With an empty draft the joining blank would come first, and `trimStart` takes it away.
        drafts.change(key, `${drafts.read(key)} ${text}`.trimStart())
      })
    })
  return (
    <Dialog open onOpenChange={open => open || onClose()} title="Respuestas Rápidas">
      <Input
        data-first-focus
        type="search"
        placeholder="Buscar respuesta..."
        aria-label="Buscar respuesta"
        value={buscar}
        onChange={event => setBuscar(event.target.value)}
      />
      {categories.length > 0 && (
        <div className="mt-3 flex flex-wrap gap-1.5">
          {['', ...categories].map(name => (
            <button
              key={name}
              type="button"
              aria-pressed={name === categoria}
              onClick={() => setCategoria(name)}
              className={clsx(
                'min-h-7 rounded-full border px-3 max-phone:min-h-10',
                name === categoria
                  ? 'border-primary bg-primary-soft font-medium text-primary-ink'
                  : 'border-border text-muted-foreground hover:bg-muted',
              )}
            >
              {name || 'Todas'}
            </button>
          ))}
        </div>
      )}
      <div className="mt-3 h-80 overflow-y-auto aria-busy:opacity-60" aria-busy={busy}>
        <Looked of={isFiltered ? found : all}>
          {replies =>
            replies.length > 0 ? (
              <ul className="flex flex-col">
                {replies.map(reply => (
                  <li key={reply.id}>
                    <ReplyRow reply={reply} onChoose={() => void choose(reply)} />
                  </li>
                ))}
              </ul>
            ) : (
              <EmptyState
                title="No hay respuestas rápidas"
                action={
                  buscar && (
                    <Button variant="outline" onClick={() => setBuscar('')}>
                      Limpiar búsqueda
                    </Button>
                  )
                }
              />
            )
          }
        </Looked>
      </div>
    </Dialog>
  )
}

function ReplyRow({ reply, onChoose }: { reply: QuickReply; onChoose: () => void }) {
  // `mensaje` is also what `choose` fills. Here it appears with its placeholders as they are and
  // shortened with a limit of 100; the whole text is used on choosing.
  const { nombre, categoria, mensaje, favorito, es_global } = reply
  return (
    <button
      type="button"
      onClick={onChoose}
      className="flex w-full flex-col gap-0.5 rounded-sm px-3 py-2 text-left hover:bg-muted"
    >
      <span className="flex items-center gap-2">
        {favorito && <Star className="size-3.5 shrink-0 fill-warning text-warning" aria-label="Favorita" />}
        <span className="truncate font-medium">{nombre}</span>
        {categoria && <span className="text-muted-foreground text-xs">{categoria}</span>}
        {es_global && (
          <Badge icon={<Globe />} className="ml-auto">
            Global
          </Badge>
        )}
      </span>
      <span className="text-muted-foreground">{shortened(mensaje, 100)}</span>
    </button>
  )
}
