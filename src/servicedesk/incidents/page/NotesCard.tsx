/*
 * Lists an incident's notes and lets agents with the right add, correct and delete them. The notes
 * have two sources: activities of type "comentario", which can be changed, and older ones read out
 * of the incident's `comentarios` text, which are only shown and come after the others. One form
 * serves for new and existing notes: `edited` decides what it holds and whether submitting updates
 * or creates. A finished write or a cancel leads through close(), which puts the card back to
 * rest.
 */
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import { waitsAs } from '@/servicedesk/incidents/page/WaitingChanges'
import type { IncidentActivity, IncidentRecord } from '@/servicedesk/model/incident'
import { readNotes } from '@/servicedesk/model/notes'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { ask } from '@/ui/ask'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type NotesCardProps = { incidente: IncidentRecord; types: Record<string, string>; canEdit: boolean }

/** So many stand there until somebody asks for all. */
const FIRST = 5

const EMPTY = { descripcion: '', tipo_predefinido: '' }

/** What agents wrote down for each other. */
export function NotesCard({ incidente, types, canEdit }: NotesCardProps) {
  // Activities of other kinds share this list, so they are sifted out here; an incident without
  // activities gives an empty list.
  const notes = (incidente.actividades ?? []).filter(({ tipo }) => tipo === 'comentario')
  const older = notesBesides(notes, incidente.comentarios)
  const [isAdding, setAdding] = useState(false)
  const [showsAll, setShowsAll] = useState(false)
  const count = notes.length + older.length
  // The limit covers both lists together. With 3 notes and 4 older ones, count is 7 and limit 5,
  // so all 3 notes and 5 - 3 = 2 older ones show. With 6 notes the difference is -1, which
  // Math.max lifts to 0; slice(0, -1) would show all older notes but the last.
  const limit = showsAll ? count : FIRST
  // Undefined means that the form is for a new note. Otherwise it holds the note as it was when
  // its edit icon was clicked.
  const [edited, setEdited] = useState<IncidentActivity>()
  // Each note keeps what is typed into it, also while another one is corrected.
  const form = useWriteForm(
    () => (edited ? { descripcion: edited.descripcion, tipo_predefinido: 'otro' } : EMPTY),
    { of: edited?.id },
  )
  // An unsent draft keeps the form open by itself, so typed text isn't hidden while it still
  // counts as changed.
  const isOpen = isAdding || edited !== undefined || form.changed

  // All three steps are needed, because each of them undoes one of the conditions that hold the
  // form open.
  const close = () => {
    form.reset()
    setAdding(false)
    setEdited(undefined)
  }
  // Both ways share the options, and the label given to waitsAs carries the note's text as typed.
  // Creating names its data explicitly in order to add `tipo`, the same value by which the list
  // above picks out notes.
  const submit = async () => {
    const options = { preserveScroll: true, ...waitsAs(incidente, `Nota: ${form.fields.descripcion}`) }
    const outcome = edited
      ? await form.send('PUT', route('qpl.incidentes.actividades.update', [incidente.id, edited.id]), options)
      : await form.send('POST', route('qpl.incidentes.actividades.store', incidente.id), {
          ...options,
          data: { ...form.fields, tipo: 'comentario' },
        })
    // If the write isn't done, the form stays as it is, with its text and errors.
    if (isDone(outcome)) close()
  }
  // Deleting closes the form only if it holds the deleted note. While note 4 is being corrected,
  // deleting note 9 leaves that draft alone.
  const remove = async (note: IncidentActivity) => {
    const isMeant = await ask({
      title: 'Confirmar eliminación',
      description: '¿Estás seguro de que quieres eliminar esta nota? Esta acción no se puede deshacer.',
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (!isMeant) return
    const url = route('qpl.incidentes.actividades.delete', [incidente.id, note.id])
    if (isDone(await write('DELETE', url, {}, { preserveScroll: true })) && edited?.id === note.id) close()
  }
  // Spreading `false` adds nothing, so the text changes for two types only: "llamar_antes_asistir"
  // replaces it with a ready sentence and "otro" empties it. Any other type leaves what was typed.
  const chooseType = (tipo_predefinido: string) =>
    form.change({
      tipo_predefinido,
      ...(tipo_predefinido === 'llamar_antes_asistir' && { descripcion: 'Llamar antes de asistir' }),
      ...(tipo_predefinido === 'otro' && { descripcion: '' }),
    })

  // Older notes get no icons, as they are passages of a text without an id that a request could
  // name. Their key adds the index to the moment because two may bear the same one. In their
  // heading asMoment turns "07/03/2025 14:20" into "07-03-2025, 14:20" and leaves any other form
  // unchanged; an empty author or moment is dropped along with its separator.
  return (
    <Card
      title="Notas"
      action={canEdit && !isOpen && <CardAction onClick={() => setAdding(true)}>Agregar nota</CardAction>}
      empty={!count && !isOpen && 'Sin notas'}
      className="flex flex-col gap-4"
    >
      {isOpen && (
        <form
          className="flex flex-col gap-3"
          onSubmit={event => {
            // Without this the browser would submit the form itself and load the page anew.
            event.preventDefault()
            void submit()
          }}
        >
          <Field label="Tipo de nota" error={form.errors.tipo_predefinido}>
            <NativeSelect
              placeholder="Sin tipo"
              options={Object.entries(types).map(([value, label]) => ({ value, label }))}
              value={form.fields.tipo_predefinido}
              onChange={event => chooseType(event.target.value)}
            />
          </Field>
          <Field label="Nota" required error={form.errors.descripcion}>
            <Textarea
              autoFocus
              readOnly={form.busy}
              value={form.fields.descripcion}
              onChange={event => form.change({ descripcion: event.target.value })}
            />
          </Field>
          <div className="flex justify-end gap-2">
            <Button variant="outline" disabled={form.busy} onClick={close}>
              Cancelar
            </Button>
            <SubmitButton busy={form.busy} disabled={!form.fields.descripcion.trim()}>
              {edited ? 'Guardar nota' : 'Agregar nota'}
            </SubmitButton>
          </div>
        </form>
      )}
      <ul className="flex flex-col gap-3 empty:hidden">
        {notes.slice(0, limit).map(note => (
          <Note
            key={note.id}
            head={`${note.usuario?.nombre ?? 'Sistema'} · ${formatDateTime(note.created_at)}`}
            text={note.descripcion}
            actions={
              canEdit && (
                <EditAndDeleteIcons
                  of="nota"
                  edit={() => setEdited(note)}
                  onDelete={() => void remove(note)}
                />
              )
            }
          />
        ))}
        {older.slice(0, Math.max(0, limit - notes.length)).map(({ when, author, text }, index) => (
          <Note
            key={`${when}${index}`}
            head={[author, asMoment(when)].filter(Boolean).join(' · ')}
            text={text}
          />
        ))}
      </ul>
      {count > FIRST && (
        <Button variant="outline" onClick={() => setShowsAll(!showsAll)}>
          {showsAll ? 'Ver menos' : `Ver las ${count} notas`}
        </Button>
      )}
    </Card>
  )
}

/** Notes that came with an import, or before the history began, stand only among the incident's own. */
function notesBesides(notes: IncidentActivity[], comentarios: string | null | undefined) {
  // Makes notes comparable that differ only in spacing: "Llamar  antes" and "Llamar", line break,
  // "antes" both become "Llamar antes".
  const plain = (text: string) => text.replace(/\s+/g, ' ').trim()
  // A note counts as known when author and text both agree. The moment isn't compared, so an older
  // note that repeats a known text by the same author is left out too.
  const known = new Set(notes.map(({ usuario, descripcion }) => `${usuario?.nombre} ${plain(descripcion)}`))
  // Turns round the order in which readNotes gives them. reverse() works in place, but here on the
  // new array that filter made.
  return readNotes(comentarios)
    .filter(({ author, text }) => !known.has(`${author} ${plain(text)}`))
    .reverse()
}

/** "07/03/2025 14:20", as such notes have it, the way other moments are written. */
const asMoment = (when: string) => when.replace(/^(\d\d)\/(\d\d)\/(\d{4}) (\d\d:\d\d)$/, '$1-$2-$3, $4')

/**
 * whitespace-pre-line keeps the line breaks typed into a note, and wrap-anywhere breaks a long
 * unspaced string before it can push the icons out of the card.
 */
function Note({ head, text, actions }: { head: string; text: string; actions?: React.ReactNode }) {
  return (
    <li className="flex items-start gap-1">
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere whitespace-pre-line">{text}</p>
        <p className="text-muted-foreground text-xs">{head}</p>
      </div>
      {actions}
    </li>
  )
}
