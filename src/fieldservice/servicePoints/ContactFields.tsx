/*
 * Holds the form shape of a contact and the inputs that edit it. A stored contact passes through
 * `typedContact`, a blank one through `newContact`, and both give a `TypedContact` whose texts are
 * never null. `ContactFields` keeps no copy of it: an input reports only the changed part through
 * `onChange`, and the owner of the form merges that and passes the result back.
 */
import { Plus, X } from 'lucide-react'
import type { ContactDatum, SiteContact } from '@/fieldservice/model/sites'
import { useLineKeys } from '@/lib/useLineKeys'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * `id` is there only for a datum that is already stored; a row added in the form has none.
 */
export type TypedDatum = { id?: number; tipo: string; valor: string; etiqueta: string; es_principal: boolean }
/**
 * `activo` is missing on a new contact, and that absence hides its checkbox.
 */
export type TypedContact = {
  nombre_completo: string
  cargo: string
  es_principal: boolean
  activo?: boolean
  datos: TypedDatum[]
}

/**
 * The values are what goes into `tipo`; the labels are only for the reader. The same strings
 * choose the icon and link when the contact is listed.
 */
const KINDS = [
  { value: 'telefono', label: 'Teléfono' },
  { value: 'email', label: 'Correo' },
  { value: 'whatsapp', label: 'WhatsApp' },
  { value: 'otro', label: 'Otro' },
]

/**
 * Turns a stored datum into an editable one. Inputs need strings, so a null `etiqueta` becomes ''
 * and a missing `es_principal` false. The `id` key is left out altogether when there is none,
 * instead of being present as undefined.
 */
const typed = ({ id, tipo, valor, etiqueta, es_principal }: ContactDatum): TypedDatum => ({
  ...(id !== undefined && { id }),
  tipo,
  valor,
  etiqueta: etiqueta ?? '',
  es_principal: es_principal ?? false,
})

/**
 * Starts as a phone; without an argument it isn't the main one, which is how the button for adding
 * a row uses it.
 */
export const newDatum = (es_principal = false): TypedDatum => ({
  tipo: 'telefono',
  valor: '',
  etiqueta: '',
  es_principal,
})

/**
 * Begins with one empty datum, marked as main, so there is a row to type in at once. The argument
 * is about the contact among its siblings, not about that datum.
 */
export const newContact = (es_principal: boolean): TypedContact => ({
  nombre_completo: '',
  cargo: '',
  es_principal,
  datos: [newDatum(true)],
})

/**
 * Fills in `activo` as true when the record lacks it, so an existing contact always gets the
 * checkbox that a new one doesn't show.
 */
export const typedContact = (contact: SiteContact): TypedContact => ({
  nombre_completo: contact.nombre_completo,
  cargo: contact.cargo ?? '',
  es_principal: contact.es_principal,
  activo: contact.activo ?? true,
  datos: contact.datos.map(typed),
})

type ContactFieldsProps = {
  contact: TypedContact
  errors: Partial<Record<string, string>>
  onChange: (changes: Partial<TypedContact>) => void
}

/**
 * Works on its own in a dialog or several times over in a larger form; `errors` must then be keyed
 * relative to this contact, such as 'datos.0.valor' for its first row.
 */
export function ContactFields({ contact, errors, onChange }: ContactFieldsProps) {
  const { datos } = contact
  // Rows may have no id and can be removed from the middle, so their keys come from this hook and
  // not from the index.
  const keys = useLineKeys(datos)
  // Builds a new array in which only the row at `index` is replaced. With two rows, set(1, {
  // valor: 'x' }) keeps row 0 as the same object and row 1 keeps its `tipo` and `etiqueta`.
  const set = (index: number, changes: Partial<TypedDatum>) =>
    onChange({ datos: datos.map((datum, at) => (at === index ? { ...datum, ...changes } : datum)) })
  return (
    <>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Nombre" required error={errors.nombre_completo}>
          <Input
            value={contact.nombre_completo}
            onChange={event => onChange({ nombre_completo: event.target.value })}
          />
        </Field>
        <Field label="Cargo" error={errors.cargo}>
          <Input value={contact.cargo} onChange={event => onChange({ cargo: event.target.value })} />
        </Field>
      </div>
      <ul className="@container flex flex-col gap-4">
        {datos.map((datum, index) => (
          <li
            key={keys[index]}
            className="grid @lg:grid-cols-[8rem_minmax(0,1fr)_10rem_auto] grid-cols-[1fr_1fr_auto] items-start gap-2"
          >
            <NativeSelect
              aria-label={`Tipo del dato ${index + 1}`}
              value={datum.tipo}
              options={KINDS}
              onChange={event => set(index, { tipo: event.target.value })}
            />
            <Field
              label={<span className="sr-only">Dato {index + 1}</span>}
              error={errors[`datos.${index}.valor`]}
              className="@lg:order-none order-last @lg:col-span-1 col-span-full [&>label]:absolute"
            >
              <Input
                value={datum.valor}
                placeholder={datum.tipo === 'email' ? 'nombre@correo.cl' : '+56 9 1234 5678'}
                onChange={event => set(index, { valor: event.target.value })}
              />
            </Field>
            <Input
              aria-label={`Etiqueta del dato ${index + 1}`}
              value={datum.etiqueta}
              placeholder="Etiqueta"
              onChange={event => set(index, { etiqueta: event.target.value })}
            />
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Quitar el dato ${index + 1}`}
              onClick={() => onChange({ datos: datos.toSpliced(index, 1) })}
            >
              <X />
            </Button>
          </li>
        ))}
      </ul>
      <Button
        variant="outline"
        size="small"
        className="self-start"
        onClick={() => onChange({ datos: [...datos, newDatum()] })}
      >
        <Plus /> Agregar dato
      </Button>
      <CheckboxField
        label="Contacto principal"
        checked={contact.es_principal}
        onCheckedChange={es_principal => onChange({ es_principal })}
      />
      {contact.activo !== undefined && (
        <CheckboxField
          label="Activo"
          checked={contact.activo}
          onCheckedChange={activo => onChange({ activo })}
        />
      )}
    </>
  )
}
