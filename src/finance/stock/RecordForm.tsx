/*
 * Draws one form page for both making and editing a record: whether `record` is given decides the
 * heading, the subtitle, the submit text, the method and the address. The values live with the
 * caller, so typing goes out through `change` and comes back as `fields`, and submitting calls
 * `send`. Addresses are built from the route family, which therefore needs `index`, `store` and
 * `update`.
 */
import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { AppLayout } from '@/shell/AppLayout'
import type { FoundDraft } from '@/shell/forms/DraftNotice'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import type { Waiting } from '@/shell/forms/useKeptForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { capitals } from '@/ui/capitals'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * The fields that are drawn here. Whatever `children` adds has to be connected to its values and
 * errors by the caller.
 */
type Basics = { nombre: string; codigo: string; descripcion: string; activo: boolean }

type RecordFormProps = {
  /** Of `useWriteForm`. */
  form: {
    fields: Basics
    errors: Partial<Record<keyof Basics, string>>
    /**
     * Each input passes only its own key, so the receiver has to merge: `change({ codigo: 'A1' })`
     * must leave `nombre` as it was.
     */
    change: (changes: Partial<Basics>) => void
    busy: boolean
    waiting?: Waiting
    draft?: FoundDraft
    /**
     * The promise is dropped with `void`, so nothing here sees its result or a rejection; `send`
     * has to deal with failures itself and report them through `errors`, `waiting` or `busy`.
     */
    send: (method: 'POST' | 'PUT', url: string) => Promise<unknown>
  }
  /** The one that is edited. */
  record?: { id: number; nombre: string }
  /** Its family: `inventario.almacenes` */
  routes: string
  icon: ReactNode
  /** "Nuevo Almacén", and what the page says of itself. */
  title: string
  subtitle: { create: string; edit: string }
  card: string
  submitText: string
  examples: { nombre: string; codigo: string }
  notes: { label: string; placeholder: string }
  active: string
  /** Further fields, in pairs. */
  children: ReactNode
}

/** The page on which a warehouse or a category of the inventory is made or edited. */
export function RecordForm(props: RecordFormProps) {
  const { form, record, routes, title, subtitle, examples, notes, children } = props
  const { fields, errors, change, send, busy } = form
  // Serves both ways out of the page, the back action in the header and the cancel link beside the
  // submit button.
  const list = route(`${routes}.index`)
  // Uses the stored name and not the typed one, so the heading stays still during editing: with
  // "Central" stored and "Norte" typed, it still reads "Editar: Central".
  const heading = record ? `Editar: ${record.nombre}` : title
  // On submit, a record with id 7 in the family `inventario.almacenes` sends PUT to
  // `inventario.almacenes.update` for 7; without a record, POST goes to
  // `inventario.almacenes.store`.
  return (
    <AppLayout
      header={
        <PageHeader
          title={heading}
          subtitle={record ? subtitle.edit : subtitle.create}
          icon={props.icon}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={record ? `Editar ${record.nombre}` : title} />
      <FormCard
        title={props.card}
        draft={form.draft}
        waiting={form.waiting}
        onSubmit={() =>
          void (record
            ? send('PUT', route(`${routes}.update`, record.id))
            : send('POST', route(`${routes}.store`)))
        }
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={record ? 'Guardar Cambios' : props.submitText}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Nombre" required error={errors.nombre}>
            <Input
              value={fields.nombre}
              placeholder={examples.nombre}
              onChange={event => change({ nombre: event.target.value })}
            />
          </Field>
          <Field label="Código" required error={errors.codigo}>
            <Input
              value={fields.codigo}
              placeholder={examples.codigo}
              onChange={event => change({ codigo: capitals(event) })}
            />
          </Field>
          {children}
        </div>
        <Field label={notes.label} error={errors.descripcion}>
          <Textarea
            rows={3}
            value={fields.descripcion}
            placeholder={notes.placeholder}
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
        <SwitchField
          label={props.active}
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
