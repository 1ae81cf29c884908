/*
 * The two form cards of the credential editor: one for the person who carries the card, one for
 * its looks and extra fields. Neither keeps the values itself. They read them from the editor they
 * are given and hand changes back through its functions, so the preview and the batch work from
 * the same values. Form values go through change, design values through restyle, and the list of
 * extra fields through changeCustom as a whole.
 */
import { Plus, Trash2, UserRound } from 'lucide-react'
import { PATTERNS } from '@/hr/credentials/cardPattern'
import type { CardEditor } from '@/hr/credentials/useCardEditor'
import {
  CARD_COUNTRIES,
  documentKind,
  type IdCardEmployee,
  type IdCardForm,
  ORIENTATIONS,
} from '@/hr/model/cards'
import { useLineKeys } from '@/lib/useLineKeys'
import { LogoField } from '@/shell/files/LogoField'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type CardFieldsProps = { editor: CardEditor; employees: IdCardEmployee[] }

/**
 * Turns a record of terms into select options in the record's own order: { a: { label: 'A' } }
 * becomes [{ value: 'a', label: 'A' }].
 */
const labelled = (words: Record<string, { label: string }>) =>
  Object.entries(words).map(([value, { label }]) => ({ value, label }))

/**
 * An empty nombre_completo falls through to nombre as a missing one does, and the result is always
 * text, as option labels need.
 */
const nameOf = ({ nombre_completo, nombre }: IdCardEmployee) => nombre_completo || nombre || ''

export function HolderFields({ editor, employees }: CardFieldsProps) {
  const { form, change } = editor
  // Both ids are compared as text, so 7 and '7' match. With no employee chosen nothing matches,
  // and the summary below the picker is left out.
  const picked = employees.find(({ id }) => String(id) === String(editor.employeeId))
  // Called as a function and not used as a component: a component defined in here would be a new
  // type on each render, so React would remount the input and it would lose focus while typing.
  // Each change hands over just the one field, under its own name.
  const text = (name: keyof IdCardForm, label: string, required = false) => (
    <Field label={label} required={required}>
      <Input value={form[name]} onChange={event => change({ [name]: event.target.value })} />
    </Field>
  )
  // The label of the document number follows the chosen country, so changing the country renames
  // that field and leaves its value alone. The photo field shows the cropped square when there is
  // one and the photo's address otherwise. Its own value stays null because a chosen file goes
  // straight to the editor.
  return (
    <Card title="Quién la lleva" className="flex flex-col gap-4">
      <Field label="Colaborador">
        <SearchableSelect
          value={String(editor.employeeId ?? '')}
          placeholder="Buscar colaborador..."
          onValueChange={id => {
            // The picker deals in text ids while editor.pick takes the whole employee, so the
            // record is looked up again here.
            const employee = employees.find(one => String(one.id) === id)
            // An id that matches nobody, such as an empty one, leaves the editor as it was.
            if (employee) editor.pick(employee)
          }}
          options={employees.map(employee => ({ value: String(employee.id), label: nameOf(employee) }))}
        />
      </Field>
      {picked && (
        <p className="flex items-center gap-2">
          {picked.foto_url ? (
            <Avatar name={nameOf(picked)} src={picked.foto_url} />
          ) : (
            <span className="flex size-8 items-center justify-center rounded-full bg-muted text-muted-foreground">
              <UserRound className="size-4" aria-hidden />
            </span>
          )}
          <span className="min-w-0">
            <span className="block truncate font-medium">{nameOf(picked)}</span>
            <span className="block truncate text-muted-foreground text-xs">{picked.cargo}</span>
          </span>
        </p>
      )}
      <div className="grid gap-4 phone:grid-cols-2">
        {text('nombre', 'Nombre', true)}
        <Field label="País">
          <NativeSelect
            value={form.pais}
            onChange={event => change({ pais: event.target.value })}
            options={labelled(CARD_COUNTRIES)}
          />
        </Field>
        {text('documento', documentKind(form.pais), true)}
        {text('cargo', 'Cargo', true)}
        {text('departamento', 'Departamento')}
        {text('whatsapp', 'WhatsApp')}
      </div>
      <LogoField
        label="Foto"
        alt="Foto de la credencial"
        accept="image/jpeg,image/png,image/webp"
        maxMB={10}
        value={null}
        stored={editor.photo.square ?? editor.photo.address}
        onChange={file => void editor.choosePhoto(file)}
        hint="Se recorta cuadrada, desde arriba."
      />
    </Card>
  )
}

export function DesignFields({ editor }: { editor: CardEditor }) {
  // camposCustom is a list of its own beside form and design, which is why it has its own change
  // function.
  const { form, design, camposCustom, change, restyle, changeCustom } = editor
  // The extra fields carry no id. Keying them by name would remount an input at each letter typed
  // and clash for two new, empty fields; keying by position would hand a removed line's key to the
  // next one.
  const keys = useLineKeys(camposCustom)
  // The theme is one nested value within the design. The colour fields spread it before setting
  // their own colour, or the other colours would be lost from the theme they pass on.
  const { theme } = design
  // The button for adding goes away at six fields, which is as many as the card draws: the front
  // takes the first two and the back the next four. A logo is removed by setting its design field
  // to null, and the button for that appears only while there is a logo.
  return (
    <Card title="Diseño" className="flex flex-col gap-4">
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Orientación">
          <NativeSelect
            value={design.cardOrientation}
            onChange={event => restyle({ cardOrientation: event.target.value })}
            options={labelled(ORIENTATIONS)}
          />
        </Field>
        <Field label="Fondo">
          <NativeSelect
            value={design.bgPattern}
            onChange={event => restyle({ bgPattern: event.target.value })}
            options={[{ value: 'none', label: 'Liso' }, ...labelled(PATTERNS)]}
          />
        </Field>
        <ColorField
          label="Color principal"
          value={theme.principal}
          onChange={principal => restyle({ theme: { ...theme, principal } })}
        />
        <ColorField
          label="Color de acento"
          value={theme.acento}
          onChange={acento => restyle({ theme: { ...theme, acento } })}
        />
      </div>
      {(
        [
          ['logoPreview', 'Logo'],
          ['footerLogoPreview', 'Logo del pie'],
        ] as const
      ).map(([field, label]) => (
        <LogoField
          key={field}
          label={label}
          alt={label}
          accept="image/jpeg,image/png,image/webp"
          maxMB={10}
          value={null}
          stored={design[field]}
          onChange={file => void editor.chooseLogo(field, file)}
          hint={
            design[field] && (
              <Button variant="ghost" size="small" onClick={() => restyle({ [field]: null })}>
                Quitar
              </Button>
            )
          }
        />
      ))}
      <Field label="Mensaje para quien la encuentre">
        <Textarea
          rows={2}
          value={form.mensajeCredencial}
          onChange={event => change({ mensajeCredencial: event.target.value })}
        />
      </Field>
      <Field label="Texto del pie">
        <Input value={form.textoFooter} onChange={event => change({ textoFooter: event.target.value })} />
      </Field>
      <Field label="Campos adicionales" hint="Los dos primeros van en el frente; los demás, en el dorso.">
        {camposCustom.map((field, index) => {
          // Replaces one line in a copy of the list. With index 1 and { valor: 'O+' }, the second
          // field keeps its name, takes the new value, and the other lines stay the same objects.
          // The editor's own array is never written to, so React can see that the list changed.
          const put = (changes: Partial<typeof field>) =>
            changeCustom(camposCustom.with(index, { ...field, ...changes }))
          // The labels count from one for people while the index counts from zero. Removal also
          // works on a copy, through toSpliced.
          return (
            <span key={keys[index]} className="flex gap-1">
              <Input
                aria-label={`Nombre del campo ${index + 1}`}
                placeholder="Grupo sanguíneo"
                value={field.etiqueta}
                onChange={event => put({ etiqueta: event.target.value })}
              />
              <Input
                aria-label={`Valor del campo ${index + 1}`}
                placeholder="O+"
                value={field.valor}
                onChange={event => put({ valor: event.target.value })}
              />
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Quitar el campo ${index + 1}`}
                onClick={() => changeCustom(camposCustom.toSpliced(index, 1))}
              >
                <Trash2 />
              </Button>
            </span>
          )
        })}
        {camposCustom.length < 6 && (
          <Button
            variant="outline"
            size="small"
            className="self-start"
            onClick={() => changeCustom([...camposCustom, { etiqueta: '', valor: '' }])}
          >
            <Plus /> Agregar campo
          </Button>
        )}
      </Field>
    </Card>
  )
}
