/*
 * Lists the official numbers and, for those with the right, offers to add, edit, delete or choose
 * the default. The looked-up list is the single source of what is shown: every write made here or
 * in the form ends in a reload instead of patching the result in by hand. Only a delete changes
 * the list ahead of the answer. The form is mounted just while `edited` holds something, so it
 * starts afresh for each opening.
 */
import { Phone, Plus, Star } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { numberTitle, type WhatsAppNumber } from '@/shell/templates/templates'
import { NumberForm } from '@/shell/whatsappNumbers/NumberForm'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Looked } from '@/ui/Looked'
import { toast } from '@/ui/toast'

/**
 * Both fields are optional, so the code below treats a reply without `numeros` as an empty list.
 */
type Reply = { success?: boolean; numeros?: WhatsAppNumber[] }
type Saved = { message?: string }

/** The company's official numbers: whoever may configure WhatsApp adds, changes and deletes them. */
export function NumerosWhatsAppManager() {
  // Without this right the list still shows, but with no add button and no icons in its rows.
  const mayChange = can(useUser(), 'configurar whatsapp')
  const numbers = useLookup<Reply>(route('whatsapp.chat-oficial.numeros.index'))
  // Null means no form, 'new' opens an empty one, and a number opens it for editing.
  const [edited, setEdited] = useState<WhatsAppNumber | 'new' | null>(null)
  // One flag serves all rows: while a delete or a change of default runs, the star, edit and
  // delete buttons of every row are disabled.
  const { busy, run } = useBusy<void>()

  // Asks first, then takes the row away at once and sends the request. The question stands outside
  // `run`, so nothing is disabled while the person is still deciding.
  const remove = async (number: WhatsAppNumber) => {
    const isSure = await ask({
      title: `¿Eliminar ${numberTitle(number)}?`,
      description: `Las conversaciones quedan, pero ya no se podrá escribir desde ${number.numero_telefono}.`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (!isSure) return
    // The row goes before the server answers: of the ids 1, 2 and 3, deleting 2 leaves 1 and 3 on
    // screen during the request. The optional chaining covers a list that isn't loaded.
    numbers.change(now => ({ ...now, numeros: now?.numeros?.filter(({ id }) => id !== number.id) }))
    await run(async () => {
      const url = route('whatsapp.chat-oficial.numeros.destroy', number.id)
      const outcome = await writeJson<Saved>('DELETE', url, undefined, { failed: 'No se pudo eliminar' })
      if (outcome.kind === 'recorded') toast.success(outcome.data.message ?? 'Número eliminado')
      // Runs after a refusal as well as after a success. When the delete failed, this is what
      // brings back the row that was taken away above.
      numbers.reload()
    })
  }
  // Unlike a delete, this shows nothing ahead of the answer: the badge moves to the other row only
  // when the reloaded list says so. The outcome isn't looked at, because the reload is right in
  // either case.
  const makeDefault = ({ id, alias }: WhatsAppNumber) =>
    run(async () => {
      const url = route('whatsapp.chat-oficial.numeros.update', id)
      // The alias goes along unchanged, as in the edits that `numberBody` prepares, which carry it
      // too. A number without one sends an empty string.
      const body = { alias: alias ?? '', es_predeterminado: true }
      await writeJson<Saved>('PUT', url, body, { failed: 'No se pudo guardar' })
      numbers.reload()
    })

  // For someone without the right this is false, which React renders as nothing, so both the empty
  // state and the list can place it without asking again.
  const addButton = mayChange && (
    <Button onClick={() => setEdited('new')}>
      <Plus /> Agregar número
    </Button>
  )
  return (
    <section aria-label="Números WhatsApp" className="flex max-w-3xl flex-col gap-3">
      <Looked of={numbers}>
        {({ numeros = [] }) =>
          numeros.length === 0 ? (
            <EmptyState
              icon={Phone}
              title="Todavía no hay números"
              description="Con un número oficial de WhatsApp Business la empresa escribe y responde a sus clientes."
              action={addButton}
            />
          ) : (
            <div className="flex flex-col items-start gap-3">
              <ul className="w-full divide-y divide-border rounded-md border border-border bg-card">
                {numeros.map(number => (
                  <li key={number.id} className="flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-3">
                    <NumberFacts number={number} />
                    {mayChange && (
                      <span className="flex gap-1">
                        {!number.es_predeterminado && (
                          <Button
                            variant="ghost"
                            size="icon"
                            aria-label={`Usar ${numberTitle(number)} como predeterminado`}
                            title="Usar como predeterminado"
                            disabled={busy}
                            onClick={() => void makeDefault(number)}
                          >
                            <Star />
                          </Button>
                        )}
                        <EditAndDeleteIcons
                          of={numberTitle(number)}
                          edit={() => setEdited(number)}
                          onDelete={() => void remove(number)}
                          disabled={busy}
                        />
                      </span>
                    )}
                  </li>
                ))}
              </ul>
              {addButton}
            </div>
          )
        }
      </Looked>
      {edited && (
        <NumberForm
          number={edited === 'new' ? undefined : edited}
          onSaved={numbers.reload}
          onClose={() => setEdited(null)}
        />
      )}
    </section>
  )
}

/**
 * `conectado` has three states here: true and false each get a badge, while undefined gets none,
 * so a number whose connection wasn't reported isn't shown as disconnected.
 */
function NumberFacts({ number }: { number: WhatsAppNumber }) {
  const { numero_telefono, phone_number_id, es_predeterminado, conectado } = number
  return (
    <div className="min-w-40 flex-1">
      <p className="flex flex-wrap items-center gap-2 font-medium">
        {numberTitle(number)}
        {es_predeterminado && (
          <Badge tone="primary" icon={<Star aria-hidden />}>
            Predeterminado
          </Badge>
        )}
        {conectado !== undefined && (
          <Badge tone={conectado ? 'success' : 'error'}>{conectado ? 'Conectado' : 'Desconectado'}</Badge>
        )}
      </p>
      <p className="flex flex-wrap gap-x-3 text-muted-foreground tabular-nums">
        <span>{numero_telefono}</span>
        <span>ID {phone_number_id}</span>
      </p>
    </div>
  )
}
