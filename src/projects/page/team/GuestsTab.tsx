/*
 * Lists the guests of a project and lets those who manage it invite, edit and remove them.
 * GuestsTab owns the list and which guest is being edited; GuestDialog holds the form for both a
 * new and an existing guest, and PersonSearch finds the person to invite. After a recorded save
 * the dialog calls back, the tab looks the list up again, and that answer stands in for the page's
 * list until the page delivers a new one. Removal goes through useDeletion, whose list is the one
 * drawn.
 */
import { CalendarClock, Pencil, Plus, Trash2, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { useLookup } from '@/lib/useLookup'
import { useTyped } from '@/offline/typed/useTyped'
import { longDay } from '@/projects/model/dates'
import { guestRights, SECTIONS, type ShownGuest } from '@/projects/model/guests'
import type { Person } from '@/projects/model/projects'
import type { TabProps } from '@/projects/page/pageProps'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Null means no restriction, while an empty array gives an empty text. Names follow the order of
 * SECTIONS, not the order in which they were ticked, and values that SECTIONS doesn't know are
 * left out.
 */
const sectionNames = (chosen: string[] | null) =>
  chosen === null
    ? 'Todas las secciones'
    : SECTIONS.filter(({ value }) => chosen.includes(value))
        .map(({ label }) => label)
        .join(', ')

export function GuestsTab({ proyecto, invitados = [], canManage }: TabProps) {
  // Undefined means that the dialog is closed, 'new' opens it for an invitation, and a guest opens
  // it for editing.
  const [edited, setEdited] = useState<ShownGuest | 'new'>()
  // The page brings the list; whoever changes it gets the new one without waiting for colleagues' news.
  const address = route('proyectos.invitados.index', proyecto.id)
  // Counts the saves since the page last brought a list. At 0 the address is null and nothing is
  // looked up; going from 1 to 2 changes the address from ?vez=1 to ?vez=2, which makes it a new
  // lookup.
  const [asks, setAsks] = useState(0)
  const [known, setKnown] = useState(invitados)
  const fresh = useLookup<{ invitados?: ShownGuest[] }>(asks ? `${address}?vez=${asks}` : null, {
    keepsLast: true,
  })
  // A new list from the page takes over from the one looked up here. Setting state during render
  // makes React render again at once, before the old list reaches the screen; known has to be
  // updated too, or the condition would stay true.
  if (known !== invitados) {
    setKnown(invitados)
    setAsks(0)
  }
  // Until the first lookup has an answer, the page's list stays visible.
  const guests = (asks > 0 && fresh.data ? fresh.data.invitados : invitados) ?? []
  const { list, remove } = useDeletion(
    { data: guests },
    {
      address: id => route('proyectos.invitados.destroy', [proyecto.id, id]),
      question: ({ usuario }: ShownGuest) => `¿Quitar el acceso a ${fullName(usuario) || 'este invitado'}?`,
      description: () => 'Ya no podrá abrir el proyecto.',
      confirmText: 'Quitar acceso',
    },
  )
  // Without the right to manage this is false, which React renders as nothing. The button has two
  // places, beside the count and in the empty state, and the length of the list lets just one of
  // them appear.
  const add = canManage && (
    <Button onClick={() => setEdited('new')}>
      <Plus /> Invitar
    </Button>
  )
  return (
    <div className="flex flex-col gap-4">
      {list.data.length > 0 && (
        <div className="flex items-center justify-between gap-2">
          <span className="text-muted-foreground">{counted(list.data.length, 'invitado')}</span>
          {add}
        </div>
      )}
      {list.data.length === 0 && (
        <div className="card">
          <EmptyState
            icon={UserPlus}
            title="No hay invitados"
            description="Da acceso a personas que no son del equipo, solo a lo que les toca ver."
            action={add}
          />
        </div>
      )}
      <ul className="grid grid-cols-1 gap-3 lg:grid-cols-2">
        {list.data.map(guest => {
          // A guest whose user has no name to show still needs a label for the avatar and the
          // buttons: with user_id 5 it reads User #5.
          const name = fullName(guest.usuario) || `User #${guest.user_id}`
          return (
            <li key={guest.id} className="card flex items-start gap-3 p-4">
              <Avatar name={name} src={guest.usuario?.foto_perfil_url} className="size-10" />
              <div className="flex min-w-0 flex-1 flex-col gap-1">
                <p className="flex flex-wrap items-center gap-2">
                  <span className="font-medium">{name}</span>
                  <StatusBadge of={guestRights} value={guest.permiso} />
                  {guest.ha_expirado && <Badge tone="error">Expirado</Badge>}
                </p>
                <p className="text-muted-foreground">{sectionNames(guest.secciones_visibles)}</p>
                {guest.fecha_expiracion && (
                  <p className="flex items-center gap-1 text-muted-foreground text-xs">
                    <CalendarClock className="size-3.5" aria-hidden /> Hasta el{' '}
                    {longDay(guest.fecha_expiracion)}
                  </p>
                )}
                {guest.notas && <p className="wrap-anywhere text-muted-foreground text-xs">{guest.notas}</p>}
              </div>
              {canManage && (
                <span className="flex">
                  <Button
                    variant="ghost"
                    size="icon"
                    aria-label={`Editar a ${name}`}
                    onClick={() => setEdited(guest)}
                  >
                    <Pencil />
                  </Button>
                  <Button
                    variant="ghost"
                    size="icon"
                    className="text-error-ink"
                    aria-label={`Quitar a ${name}`}
                    onClick={() => void remove(guest)}
                  >
                    <Trash2 />
                  </Button>
                </span>
              )}
            </li>
          )
        })}
      </ul>
      {edited && (
        <GuestDialog
          project={proyecto.id}
          guest={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
          onSaved={() => setAsks(asks + 1)}
        />
      )}
    </div>
  )
}

type GuestDialogProps = { project: number; guest?: ShownGuest; onClose: () => void; onSaved: () => void }

/**
 * Mounted only while something is edited. Whether guest is given decides the method, the address,
 * the texts and whether a person must be searched for.
 */
function GuestDialog({ project, guest, onClose, onSaved }: GuestDialogProps) {
  // Only PersonSearch sets a person, and it is shown for new guests alone; an existing guest keeps
  // the user it belongs to.
  const [person, setPerson] = useTyped<Person | undefined>('invitado', undefined, guest?.id)
  // Nulls become values that the inputs can hold: null sections turn into an empty list and a null
  // date into ''. save turns both back. The form's key includes the guest's id or 'nuevo', so that
  // entries for different guests are kept apart.
  const form = useWriteForm(
    {
      permiso: guest?.permiso ?? 'ver',
      secciones_visibles: guest?.secciones_visibles ?? ([] as string[]),
      notas: guest?.notas ?? '',
      fecha_expiracion: guest?.fecha_expiracion ?? '',
    },
    { of: `invitado ${project}/${guest?.id ?? 'nuevo'}`, isEdit: guest !== undefined },
  )
  const { fields, errors, change, busy } = form
  const address = guest
    ? route('proyectos.invitados.update', [project, guest.id])
    : route('proyectos.invitados.store', project)
  const save = async () => {
    // The same condition disables the submit button; here it keeps save itself from sending an
    // invitation without a person.
    if (!guest && !person) return
    const outcome = await form.send(guest ? 'PUT' : 'POST', address, {
      // No ticked section is sent as null, which stands for all sections, and an empty date as
      // null, which stands for no limit. user_id is added only when a person was chosen.
      data: ({ secciones_visibles, fecha_expiracion, ...rest }) => ({
        ...rest,
        ...(person && { user_id: person.id }),
        secciones_visibles: secciones_visibles.length ? secciones_visibles : null,
        fecha_expiracion: fecha_expiracion || null,
      }),
      preserveScroll: true,
      queuedAs: { title: 'Invitado del proyecto', href: route('proyectos.show', project) },
    })
    // After a failure the dialog stays open with what was entered, so the errors can appear at
    // their fields.
    if (!isDone(outcome)) return
    // Clears the chosen person, so that the next invitation starts without one.
    setPerson(undefined)
    // Only a recorded write can already be in the server's list. Any other outcome that counts as
    // done closes the dialog without a lookup.
    if (outcome.kind === 'recorded') onSaved()
    onClose()
  }
  // Works from the form's current fields rather than those of this render, so two quick ticks
  // don't overwrite each other. A new section goes to the end of the list.
  const toggle = (section: string, isChosen: boolean) =>
    change(now => ({
      secciones_visibles: isChosen
        ? [...now.secciones_visibles, section]
        : now.secciones_visibles.filter(other => other !== section),
    }))
  // user_id is not among the form's fields, so the type of errors doesn't know it. The cast makes
  // the server's message about the person readable, and it is shown at the search field.
  const complaint = (errors as Record<string, string | undefined>).user_id
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={guest ? `Acceso de ${fullName(guest.usuario)}` : 'Invitar al proyecto'}
      submitText={guest ? 'Guardar cambios' : 'Invitar'}
      busy={busy}
      disabled={!guest && !person}
      onSubmit={() => void save()}
    >
      {!guest && <PersonSearch project={project} chosen={person} onChoose={setPerson} error={complaint} />}
      <Field label="Permiso" error={errors.permiso}>
        <NativeSelect
          value={fields.permiso}
          options={guestRights.options}
          onChange={event => change({ permiso: event.target.value as ShownGuest['permiso'] })}
        />
      </Field>
      <Field
        label="Secciones visibles"
        hint="Sin ninguna marcada, ve las seis."
        error={errors.secciones_visibles}
      >
        <div className="grid grid-cols-2 gap-1">
          {SECTIONS.map(({ value, label }) => (
            <CheckboxField
              key={value}
              label={label}
              checked={fields.secciones_visibles.includes(value)}
              onCheckedChange={isChosen => toggle(value, isChosen)}
            />
          ))}
        </div>
      </Field>
      <Field label="Acceso hasta" hint="Vacío: sin límite." error={errors.fecha_expiracion}>
        <Input
          type="date"
          value={fields.fecha_expiracion}
          onChange={event => change({ fecha_expiracion: event.target.value })}
        />
      </Field>
      <Field label="Notas" error={errors.notas}>
        <Textarea value={fields.notas} rows={2} onChange={event => change({ notas: event.target.value })} />
      </Field>
    </FormDialog>
  )
}

type PersonSearchProps = {
  project: number
  chosen?: Person
  /**
   * Undefined takes the choice back and brings the search field back.
   */
  onChoose: (person: Person | undefined) => void
  error?: string
}

/**
 * Milliseconds handed to the lookup as its wait, to spare the server a request for each key typed.
 */
const PAUSE_MS = 300

function PersonSearch({ project, chosen, onChoose, error }: PersonSearchProps) {
  const [text, setText] = useState('')
  const query = text.trim()
  // Searches from two characters on, counted after trimming: ' a ' asks nothing, 'an' does. Once a
  // person is chosen the address is null and the search rests. The encoding keeps characters such
  // as & inside the q parameter.
  const found = useLookup<{ usuarios: Person[] }>(
    query.length > 1 && !chosen
      ? `${route('proyectos.invitados.buscar', project)}?q=${encodeURIComponent(query)}`
      : null,
    { keepsLast: true, wait: PAUSE_MS },
  )
  // This return has to stay below the hooks, which React needs in the same order on each render.
  // The typed text survives the choice, so Cambiar shows the earlier search again.
  if (chosen)
    return (
      <Field label="Persona" required error={error}>
        <div className="flex items-center gap-3 rounded-sm border border-border p-2">
          <Avatar name={fullName(chosen)} />
          <span className="min-w-0 flex-1 truncate">{fullName(chosen)}</span>
          <Button variant="ghost" size="small" onClick={() => onChoose(undefined)}>
            Cambiar
          </Button>
        </div>
      </Field>
    )
  // A complaint from saving goes before an error of the search. The list also checks the query
  // length, so results still held from an earlier search disappear when the text gets too short.
  return (
    <div className="flex flex-col gap-1">
      <Field label="Persona" required error={error ?? found.error}>
        <Input
          placeholder="Buscar por nombre o correo..."
          value={text}
          onChange={event => setText(event.target.value)}
        />
      </Field>
      {query.length > 1 && found.data && (
        <ul className="max-h-48 overflow-y-auto rounded-sm border border-border">
          {found.data.usuarios.map(person => (
            <li key={person.id}>
              <button
                type="button"
                className="flex w-full flex-col px-3 py-2 text-left hover:bg-muted"
                onClick={() => onChoose(person)}
              >
                <span>{fullName(person)}</span>
                <span className="text-muted-foreground text-xs">{person.email}</span>
              </button>
            </li>
          ))}
          {found.data.usuarios.length === 0 && (
            <li className="px-3 py-2 text-muted-foreground">No se encontraron usuarios.</li>
          )}
        </ul>
      )}
    </div>
  )
}
