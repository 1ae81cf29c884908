/*
 * Shows people as a list of checkboxes and lets the ticked ones have their role changed. The
 * parent owns miembros: a tick or a new role passes a whole new array to onChange, and nothing
 * changes on screen until the parent hands that array back. Only the search text is kept here, and
 * it narrows what is displayed without touching who is chosen.
 */
import clsx from 'clsx'
import { useState } from 'react'
import { fullName } from '@/lib/people'
import { plainText } from '@/lib/plainText'
import { memberRoles, type Person } from '@/projects/model/projects'
import { Checkbox } from '@/ui/Checkbox'
import { Input, NativeSelect } from '@/ui/Field'

export type FormMember = { user_id: number; rol: string }

type MemberPickerProps = {
  usuarios: Person[]
  miembros: FormMember[]
  onChange: (members: FormMember[]) => void
}

/** More people than these need a search. */
const MANY = 12

export function MemberPicker({ usuarios, miembros, onChange }: MemberPickerProps) {
  const [search, setSearch] = useState('')
  // Finds a role by user id. A person without an entry gives undefined, which is what leaves the
  // box unticked and the role select out.
  const roles = new Map(miembros.map(({ user_id, rol }) => [user_id, rol]))
  // Takes the person out if present, otherwise appends them with the role 'miembro'. With members
  // 3 and 5, toggling 5 leaves 3, while toggling 8 gives 3, 5, 8. Somebody removed and ticked
  // again starts over at 'miembro'.
  const toggle = (id: number) =>
    onChange(
      roles.has(id)
        ? miembros.filter(({ user_id }) => user_id !== id)
        : [...miembros, { user_id: id, rol: 'miembro' }],
    )
  // Both sides go through plainText so that they are compared in the same form. Name and email are
  // joined, so either can match.
  const found = usuarios.filter(person =>
    plainText(`${fullName(person)} ${person.email}`).includes(plainText(search)),
  )
  return (
    <div className="flex flex-col gap-3">
      {usuarios.length > MANY && (
        <Input
          aria-label="Buscar personas"
          placeholder="Buscar personas..."
          value={search}
          onChange={event => setSearch(event.target.value)}
        />
      )}
      <ul className="grid max-h-96 grid-cols-1 gap-2 overflow-y-auto p-0.5 phone:grid-cols-2">
        {found.map(person => {
          const role = roles.get(person.id)
          const name = fullName(person)
          return (
            <li
              key={person.id}
              className={clsx(
                'flex flex-col gap-2 rounded-sm border p-2.5',
                role ? 'border-primary bg-primary-soft' : 'border-border',
              )}
            >
              {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
              <label className="flex cursor-pointer items-center gap-2.5">
                <Checkbox checked={role !== undefined} onCheckedChange={() => toggle(person.id)} />
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{name}</span>
                  <span className="block truncate text-muted-foreground text-xs">{person.email}</span>
                </span>
              </label>
              {role !== undefined && (
                <NativeSelect
                  aria-label={`Rol de ${name}`}
                  className="h-8"
                  value={role}
                  options={memberRoles.options}
                  onChange={event =>
                    onChange(
                      miembros.map(member =>
                        member.user_id === person.id ? { ...member, rol: event.target.value } : member,
                      ),
                    )
                  }
                />
              )}
            </li>
          )
        })}
      </ul>
    </div>
  )
}
