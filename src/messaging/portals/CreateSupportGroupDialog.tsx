/*
 * Lets a customer fill in a name, an optional description and a set of ticked contacts, then hands
 * them to the caller's `onCrear`. What is typed sits in a kept-input store outside the component's
 * own state; busy and failed flags are plain local state. Each edit writes a complete new draft to
 * the store, and the form renders from what it reads back. A created group empties the draft,
 * while a refused one leaves it and brings up an alert.
 */
import { useState } from 'react'
import type { ChatContact } from '@/messaging/model/chat'
import type { NewSupportGroup } from '@/messaging/portals/useSupportChat'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, Textarea } from '@/ui/Field'
import { Loading } from '@/ui/Loading'

type CreateSupportGroupDialogProps = {
  open: boolean
  onClose: () => void
  contactos: ChatContact[]
  cargando: boolean
  /** Whether there is a group now. */
  onCrear: (group: NewSupportGroup, filling?: string) => Promise<boolean>
  /** Why there is none. */
  error: string | null
}

/**
 * `chosen` holds contact ids in the order they were ticked, not the contacts themselves.
 */
type Draft = { nombre: string; descripcion: string; chosen: number[] }
/**
 * Serves twice: as the store's starting value and as what replaces the draft once a group exists.
 */
const NOTHING: Draft = { nombre: '', descripcion: '', chosen: [] }
const drafts = keptInput('grupo', NOTHING)
/**
 * One fixed key, so there is a single draft however often the dialog is opened.
 */
const KEY = 'soporte'

/** A customer and several of the company's people. After a failure everything stays as it was typed. */
export function CreateSupportGroupDialog({
  open,
  onClose,
  contactos,
  cargando,
  onCrear,
  error,
}: CreateSupportGroupDialogProps) {
  const draft = useKeptInput(drafts, KEY)
  const { nombre, descripcion, chosen } = draft
  // The store receives whole drafts, so a partial change is laid over the one this render read: `{
  // nombre: 'A' }` keeps `descripcion` and `chosen` as they were.
  const change = (changes: Partial<Draft>) => drafts.change(KEY, { ...draft, ...changes })
  const [busy, setBusy] = useState(false)
  const [hasFailed, setFailed] = useState(false)

  const create = async () => {
    setBusy(true)
    // A description of nothing but spaces trims to an empty string and goes out as `undefined`.
    // The arguments, `drafts.filling(KEY)` among them, are worked out before the wait begins.
    const isCreated = await onCrear(
      {
        titulo: nombre.trim(),
        descripcion: descripcion.trim() || undefined,
        participantes_internos: chosen,
      },
      drafts.filling(KEY),
    )
    setBusy(false)
    // Set after every answer, so a success also takes back the mark of an earlier failure.
    setFailed(!isCreated)
    // Must wait for the answer: emptying the draft sooner would lose the input of a failed
    // attempt.
    if (isCreated) drafts.change(KEY, NOTHING)
  }
  // Submitting is blocked until the name has something besides spaces and one member is ticked.
  // While contacts load no rows are drawn, but ids already chosen still count in the legend. The
  // alert hides during a retry and falls back to a general text when `error` is null or empty.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Crear grupo"
      description="Crea un chat grupal con agentes de soporte"
      submitText="Crear grupo"
      busyText="Creando..."
      busy={busy}
      disabled={!nombre.trim() || chosen.length === 0}
      onSubmit={() => void create()}
    >
      <Field label="Nombre del grupo" required>
        <Input
          maxLength={255}
          value={nombre}
          onChange={event => change({ nombre: event.target.value })}
          placeholder="Ej: Soporte Proyecto X"
        />
      </Field>
      <Field label="Descripción">
        <Textarea
          rows={2}
          maxLength={1000}
          value={descripcion}
          onChange={event => change({ descripcion: event.target.value })}
          placeholder="Descripción opcional"
        />
      </Field>
      <fieldset>
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
          Agregar miembros ({chosen.length} seleccionados)
        </legend>
        <div className="h-48 overflow-y-auto rounded-sm border border-border">
          {cargando && <Loading />}
          {!cargando && contactos.length === 0 && (
            <p className="px-3 py-6 text-center text-muted-foreground">No hay contactos disponibles</p>
          )}
          {(cargando ? [] : contactos).map(({ id, nombre, iniciales, online }) => (
            // biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside
            <label key={id} className="flex min-h-11 items-center gap-3 px-3 py-1 hover:bg-muted">
              <Checkbox
                checked={chosen.includes(id)}
                onCheckedChange={isChosen =>
                  change({ chosen: isChosen ? [...chosen, id] : chosen.filter(one => one !== id) })
                }
              />
              <PersonCircle tone="info" className="size-7 text-2xs">
                {iniciales || '?'}
              </PersonCircle>
              <span className="min-w-0 flex-1 truncate">{nombre}</span>
              {online && (
                <span role="img" aria-label="En línea" className="size-2 shrink-0 rounded-full bg-success" />
              )}
            </label>
          ))}
        </div>
      </fieldset>
      {hasFailed && !busy && (
        <p role="alert" className="text-error-ink">
          {error || 'No se pudo crear el grupo.'}
        </p>
      )}
    </FormDialog>
  )
}
