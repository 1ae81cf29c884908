/*
 * Shows the members of a project in one section per role, and lets somebody who may manage it
 * remove a member or add several at once. The list is drawn straight from the props; the tab's own
 * state is just whether the add dialog is open. A removal goes through useDeletion, whose question
 * is built from the project's tasks, so the reader learns what stays with that person. An addition
 * goes through the dialog, which holds its own form, posts the chosen ids with one shared role and
 * calls onClose once the write counts as done.
 */
import { Mail, Plus, Trash2, Users } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { fullName, initialsOf } from '@/lib/people'
import type { Person, ShownMember } from '@/projects/model/projects'
import { assigneesOf } from '@/projects/model/tasks'
import type { TabProps } from '@/projects/page/pageProps'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Avatar } from '@/ui/Avatar'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Field, NativeSelect } from '@/ui/Field'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'

/**
 * The keys do double duty: they pick the colour of the badge, and their order is the order of the
 * sections. A new role needs an entry here before its members get a section.
 */
const TONES: Record<string, Tone> = {
  lider: 'primary',
  miembro: 'info',
  observador: 'neutral',
  cliente: 'success',
}

/**
 * Here usuariosDisponibles are the people who can still be offered, not the members. The keys of
 * roles are the stored values and its values are the labels, used for the badges and for the
 * select in the dialog.
 */
type Team = { usuariosDisponibles: Person[]; roles: Record<string, string> }

export function TeamTab({ proyecto, miembros = [], tareas = [], canManage, ...props }: TabProps) {
  // The cast is a promise to the compiler and checks nothing at run time: a page that renders this
  // tab has to pass equipo with both parts, or the next lines throw.
  const { usuariosDisponibles, roles } = props.equipo as Team
  const [isAdding, setAdding] = useState(false)
  // With nobody left to offer, both buttons that open the dialog disappear, the one in the header
  // and the one in the empty state.
  const canAdd = canManage && usuariosDisponibles.length > 0
  const { remove } = useDeletion(
    { data: miembros },
    {
      address: () => route('proyectos.remover-miembro', proyecto.id),
      // The address names just the project, so the body has to say who leaves. It is the user's id
      // that goes along, not member.id, which serves as the key of the card.
      data: ({ user_id }: ShownMember) => ({ user_id }),
      question: () => '¿Remover miembro?',
      description: ({ usuario, user_id }) => {
        // Counts the tasks that are neither completed nor cancelled and have this person among
        // their assignees. Somebody with three tasks, one of them 'completada', gets 2. Without
        // tasks in the props the default empty list gives 0.
        const open = tareas.filter(
          task => !['completada', 'cancelada'].includes(task.estado) && assigneesOf(task).includes(user_id),
        ).length
        const left = counted(open, 'tarea abierta sigue a su nombre', 'tareas abiertas siguen a su nombre')
        // The sentence about tasks is added just when open is above zero; at 0 the text ends after
        // "del proyecto." An empty name falls back to "este miembro", so the question still reads
        // well for a member without user data.
        return `Se removerá a ${fullName(usuario) || 'este miembro'} del proyecto.${open ? ` ${left}.` : ''}`
      },
      confirmText: 'Remover',
      queuedAs: ({ usuario }) => ({ title: `Remover a ${fullName(usuario) || 'un miembro'}` }),
    },
  )
  return (
    <div className="flex flex-col gap-4">
      <div className="flex items-center justify-between gap-2">
        <span className="text-muted-foreground">{counted(miembros.length, 'miembro')}</span>
        {canAdd && (
          <Button onClick={() => setAdding(true)}>
            <Plus /> Agregar Miembro
          </Button>
        )}
      </div>
      {miembros.length === 0 && (
        <div className="card">
          <EmptyState
            icon={Users}
            title="No hay miembros en el equipo."
            action={
              canAdd && (
                <Button variant="outline" onClick={() => setAdding(true)}>
                  Agregar primer miembro
                </Button>
              )
            }
          />
        </div>
      )}
      {Object.keys(TONES).map(role => {
        // A member with an empty or missing rol counts as 'miembro'. Three members with the roles
        // 'lider', '' and 'miembro' give one card under the first role and two under the second.
        const group = miembros.filter(({ rol }) => (rol || 'miembro') === role)
        // The comparison yields a boolean, so a role without members draws nothing; the bare
        // length would make React print a 0. A role without a label in roles shows its key.
        return (
          group.length > 0 && (
            <section key={role} className="flex flex-col gap-2">
              <h3 className="flex items-center gap-2">
                <Badge tone={TONES[role]}>{roles[role] ?? role}</Badge>
                <span className="text-muted-foreground">({group.length})</span>
              </h3>
              <ul className="grid grid-cols-1 gap-3 sm:grid-cols-2 lg:grid-cols-3">
                {group.map(member => (
                  <MemberCard
                    key={member.id}
                    member={member}
                    onRemove={canManage ? () => void remove(member) : undefined}
                  />
                ))}
              </ul>
            </section>
          )
        )
      })}
      <AddMembersDialog
        project={proyecto.id}
        people={usuariosDisponibles}
        roles={roles}
        open={isAdding}
        onClose={() => setAdding(false)}
      />
    </div>
  )
}

/**
 * The user of a membership may be missing. The card then shows a plain circle and '??' in place of
 * the picture and name, and leaves out the mail line. Without onRemove there is no button, which
 * is how the tab withholds removal from those who may not manage.
 */
function MemberCard({ member: { usuario }, onRemove }: { member: ShownMember; onRemove?: () => void }) {
  const name = fullName(usuario)
  return (
    <li className="card flex items-center gap-3 p-3">
      {usuario ? (
        <Avatar name={name} src={usuario.foto_perfil_url} className="size-10" />
      ) : (
        <span className="flex size-10 items-center justify-center rounded-full bg-muted">
          {initialsOf(usuario) || '??'}
        </span>
      )}
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium">{name || '??'}</p>
        {usuario?.email && (
          <p className="flex items-center gap-1 text-muted-foreground text-xs">
            <Mail className="size-3.5 shrink-0" aria-hidden />
            <span className="truncate">{usuario.email}</span>
          </p>
        )}
      </div>
      {onRemove && (
        <Button
          variant="ghost"
          size="icon"
          className="text-error-ink"
          aria-label={`Remover a ${name || 'este miembro'}`}
          onClick={onRemove}
        >
          <Trash2 />
        </Button>
      )}
    </li>
  )
}

type AddMembersDialogProps = {
  project: number
  people: Person[]
  roles: Record<string, string>
  open: boolean
  onClose: () => void
}

/**
 * The state after a successful addition as well as the first one. It is shared at module level, so
 * its array must not be changed in place; the picker hands over a new array with each change. The
 * cast gives the empty list its element type.
 */
const NOBODY = { user_ids: [] as number[], rol: 'miembro' }

/**
 * The tab keeps this component mounted while it is closed, so the fields are reset explicitly on
 * the way out. Ids are numbers in the form but strings in the picker, and get converted in both
 * directions: [4, 9] goes in as ['4', '9'] and comes back through Number.
 */
function AddMembersDialog({ project, people, roles, open, onClose }: AddMembersDialogProps) {
  const form = useWriteForm(NOBODY, { of: `miembros ${project}`, isShown: open })
  const { fields, errors, change, busy } = form
  const count = fields.user_ids.length
  const add = async () => {
    const outcome = await form.send('POST', route('proyectos.agregar-miembro', project), {
      preserveScroll: true,
      queuedAs: { title: `Agregar ${counted(count, 'miembro')}`, href: route('proyectos.show', project) },
    })
    // Leaving here keeps the dialog open with the selection as it was, so the errors can be shown
    // beside their fields and the same people sent again.
    if (!isDone(outcome)) return
    form.reset(NOBODY)
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      onDismiss={() => {
        // Dismissing forgets the people but keeps the role. Three people chosen as 'observador'
        // leave an empty list and 'observador', whereas a successful addition goes back to
        // 'miembro' too.
        form.reset({ ...NOBODY, rol: fields.rol })
        onClose()
      }}
      title="Agregar Miembros"
      description="Selecciona uno o más usuarios y su rol en el proyecto."
      submitText={`Agregar (${count})`}
      busyText="Agregando..."
      busy={busy}
      disabled={count === 0}
      onSubmit={() => void add()}
    >
      <Field label="Usuarios" error={errors.user_ids}>
        <MultiSelectSearch
          placeholder="Seleccionar usuarios..."
          searchPlaceholder="Buscar usuario..."
          maxDisplay={6}
          options={people.map(person => ({
            value: String(person.id),
            label: `${fullName(person)} · ${person.email}`,
          }))}
          value={fields.user_ids.map(String)}
          onValueChange={ids => change({ user_ids: ids.map(Number) })}
        />
      </Field>
      {count > 0 && (
        <p className="text-muted-foreground">
          {count} usuario{count === 1 ? '' : 's'} seleccionado{count === 1 ? '' : 's'}
        </p>
      )}
      <Field label="Rol" error={errors.rol}>
        <NativeSelect
          value={fields.rol}
          options={Object.entries(roles).map(([value, label]) => ({ value, label }))}
          onChange={event => change({ rol: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
