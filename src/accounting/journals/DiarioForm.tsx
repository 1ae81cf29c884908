/*
 * The form behind both the page that creates a journal and the one that edits it. The record, if
 * given, is turned into field values that the inputs can hold; useWriteForm keeps these along with
 * errors and sending state. Each input reads its value from fields and reports edits through
 * change with just its own key. Submitting sends a PUT for an existing journal and a POST for a
 * new one. Titles, button text and the way back come from the page that uses the form.
 */
import { Head } from '@inertiajs/react'
import { AccountSelect } from '@/accounting/accounts/AccountSelect'
import { UpperCaseInput } from '@/accounting/fields/UpperCaseInput'
import type { AccountOption } from '@/accounting/model/accounts'
import { type AccountingJournalRecord, journalTypes } from '@/accounting/model/journals'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { WholeNumberInput } from '@/ui/WholeNumberInput'

type DiarioFormProps = {
  /**
   * Its presence alone decides between editing and creating: it sets the starting values, the
   * isEdit flag, and the method and route of the request.
   */
  diario?: AccountingJournalRecord
  /**
   * The choices for all three default accounts. Left out, it counts as an empty list.
   */
  cuentas?: AccountOption[]
  title: string
  subtitle: string
  /**
   * The title of the browser tab, apart from the heading that title sets on the page.
   */
  tab: string
  /**
   * Serves both the back action in the header and the cancel link beside the submit button.
   */
  backHref: string
  submitText: string
}

/**
 * Missing and null values become empty text, because React treats an input whose value is null or
 * undefined as uncontrolled. The next number uses || so that a 0 also becomes 1, while activo uses
 * ?? so that a stored false stays false. Account ids become strings: 12 turns into "12" and a
 * missing one into "".
 */
const fieldsOf = (journal?: AccountingJournalRecord) => ({
  codigo: journal?.codigo ?? '',
  nombre: journal?.nombre ?? '',
  tipo: journal?.tipo ?? '',
  descripcion: journal?.descripcion ?? '',
  prefijo_secuencia: journal?.prefijo_secuencia ?? '',
  siguiente_numero: journal?.siguiente_numero || 1,
  cuenta_debito_defecto_id: String(journal?.cuenta_debito_defecto_id ?? ''),
  cuenta_credito_defecto_id: String(journal?.cuenta_credito_defecto_id ?? ''),
  cuenta_suspensa_id: String(journal?.cuenta_suspensa_id ?? ''),
  activo: journal?.activo ?? true,
})

/**
 * Each name is at once the key of a field, of its error and of the change sent on selection, so it
 * has to match a key of fieldsOf. The const assertion keeps the names as literal types; as plain
 * strings they couldn't index fields.
 */
const DEFAULT_ACCOUNTS = [
  ['cuenta_debito_defecto_id', 'Cuenta Débito'],
  ['cuenta_credito_defecto_id', 'Cuenta Crédito'],
  ['cuenta_suspensa_id', 'Cuenta Suspensa'],
] as const

export function DiarioForm({
  diario,
  cuentas = [],
  title,
  subtitle,
  tab,
  backHref,
  submitText,
}: DiarioFormProps) {
  // The starting values come from the record when there is one. Later edits live in the form, and
  // diario itself is never changed here.
  const form = useWriteForm(() => fieldsOf(diario), { isEdit: diario !== undefined })
  const { fields, errors, change, send, busy, waiting } = form
  // The queued title of an edit uses the code from the record, so it names the journal as it was
  // known before the change, even if another code has been typed. A new journal has no earlier
  // code, so its title takes the typed one.
  const submit = () =>
    diario
      ? send('PUT', route('contabilidad.diarios.update', diario.id), {
          queuedAs: { title: `Cambiar el diario ${diario.codigo}` },
        })
      : send('POST', route('contabilidad.diarios.store'), {
          queuedAs: { title: `Crear el diario ${fields.codigo}` },
        })
  // The account selects are drawn from the list of names above, so a further default account needs
  // an entry there and a matching key in fieldsOf. Clearing a selection stores "", the same value
  // that a journal without that account starts with.
  return (
    <AppLayout header={<PageHeader title={title} subtitle={subtitle} actions={[backAction(backHref)]} />}>
      <Head title={tab} />
      <FormCard
        draft={form.draft}
        waiting={waiting}
        browserChecks
        onSubmit={submit}
        footer={
          <SubmitBar cancelHref={backHref} submitText={submitText} busyText="Guardando..." busy={busy} />
        }
      >
        <Card title="Información General" className="flex flex-col gap-4">
          <div className="grid gap-4 phone:grid-cols-3">
            <Field label="Código" required error={errors.codigo}>
              <UpperCaseInput
                value={fields.codigo}
                onValueChange={codigo => change({ codigo })}
                placeholder="VTA"
                maxLength={10}
              />
            </Field>
            <Field label="Nombre" required error={errors.nombre} className="phone:col-span-2">
              <Input
                value={fields.nombre}
                onChange={event => change({ nombre: event.target.value })}
                placeholder="Diario de Ventas"
              />
            </Field>
          </div>
          <Field label="Tipo" required error={errors.tipo}>
            <NativeSelect
              value={fields.tipo}
              onChange={event => change({ tipo: event.target.value })}
              placeholder="Seleccionar tipo"
              options={journalTypes.options}
            />
          </Field>
          <CheckboxField
            label="Activo"
            checked={fields.activo}
            onCheckedChange={activo => change({ activo })}
          />
          <Field label="Descripción" error={errors.descripcion}>
            <Textarea
              rows={2}
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
              placeholder="Descripción del diario"
            />
          </Field>
        </Card>
        <Card title="Secuencia y Numeración" className="grid gap-4 phone:grid-cols-2">
          <Field
            label="Prefijo de Secuencia"
            hint="Ej: VTA- generará VTA-0001, VTA-0002..."
            error={errors.prefijo_secuencia}
          >
            <UpperCaseInput
              value={fields.prefijo_secuencia}
              onValueChange={prefijo_secuencia => change({ prefijo_secuencia })}
              placeholder="VTA-"
            />
          </Field>
          <Field label="Siguiente Número" error={errors.siguiente_numero}>
            <WholeNumberInput
              value={fields.siguiente_numero}
              onChange={siguiente_numero => change({ siguiente_numero })}
              usual={1}
              min={1}
            />
          </Field>
        </Card>
        <Card title="Cuentas por Defecto" className="flex flex-col gap-4">
          {DEFAULT_ACCOUNTS.map(([name, label]) => (
            <Field key={name} label={label} error={errors[name]}>
              <AccountSelect
                accounts={cuentas}
                value={fields[name]}
                onChange={id => change({ [name]: String(id ?? '') })}
                none="— Sin cuenta —"
                placeholder="Opcional"
              />
            </Field>
          ))}
        </Card>
      </FormCard>
    </AppLayout>
  )
}
