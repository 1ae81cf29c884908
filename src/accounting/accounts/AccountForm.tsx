/*
 * Draws the fields of a ledger account for both the page that creates one and the page that edits
 * one. It keeps no state: values and errors come in through form, each input reports its edit
 * through form.change, and the new values return as props. Sending is left to onSubmit, so the
 * form knows neither the HTTP method nor the address. The calling page also decides the texts, the
 * examples and what a chosen kind brings with it.
 */
import { Head } from '@inertiajs/react'
import { BookOpen } from 'lucide-react'
import type { ReactNode } from 'react'
import { AccountSelect } from '@/accounting/accounts/AccountSelect'
import type { AccountFields } from '@/accounting/accounts/accountFields'
import {
  ACCOUNT_FLAGS,
  type AccountKind,
  type AccountOption,
  accountClassOptions,
  accountKindOptions,
  accountNatureOptions,
  type LedgerAccountGroup,
  type LedgerAccountRecord,
} from '@/accounting/model/accounts'
import { AppLayout } from '@/shell/AppLayout'
import type { FoundDraft } from '@/shell/forms/DraftNotice'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import type { Waiting } from '@/shell/forms/useKeptForm'
import type { FieldErrors } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { WholeNumberInput } from '@/ui/WholeNumberInput'

/** What both pages of the form receive. */
export type AccountChoices = { cuentasPadre?: AccountOption[]; grupos?: LedgerAccountGroup[] }

/**
 * The two pages differ only in what they pass here. Leaving out onKind and hasExamples gives the
 * plain form used for editing.
 */
type AccountFormProps = {
  title: string
  subtitle: string
  /** What the browser's tab says. */
  tab: string
  /**
   * Lists just the parts of the write form that are read here, so a page can hand over the whole
   * object from useWriteForm and keep send for itself.
   */
  form: {
    /**
     * The checkboxes read fields[name] for each name in ACCOUNT_FLAGS, so a flag added there needs
     * a field of the same name here.
     */
    fields: AccountFields
    errors: FieldErrors<AccountFields>
    /**
     * Gets only the fields that were edited and must leave the others as they are. Choosing a kind
     * may send several at once.
     */
    change: (changes: Partial<AccountFields>) => void
    busy: boolean
    /**
     * Like draft, handed on to FormCard as it comes and not read here.
     */
    waiting?: Waiting
    draft?: FoundDraft
  }
  /**
   * Either list may be absent; the form then offers an empty one, which leaves the choices "Sin
   * padre (raíz)" and "Sin grupo".
   */
  choices: AccountChoices
  /** What else follows from a chosen kind. */
  onKind?: (kind: AccountKind) => Partial<AccountFields>
  /** Only a new account explains its fields by examples. */
  hasExamples?: boolean
  submitText: string
  onSubmit: () => void
}

/**
 * A stored tipo that accountKindOptions lacks is given to the select as '', with "Costo" as
 * placeholder if it is 'costo', while fields.tipo keeps its value until another kind is chosen.
 * Fields that point to another record use '' for none: a chosen group "7" becomes the number 7,
 * whereas "" becomes 0 and so ''.
 */
export function AccountForm(props: AccountFormProps) {
  const { title, subtitle, tab, form, choices, onKind, hasExamples, submitText, onSubmit } = props
  const { fields, errors, change, busy } = form
  // Gives undefined rather than the text on the edit page, so an emptied field there shows no
  // example that could pass for a stored value.
  const example = (text: string) => (hasExamples ? text : undefined)
  // Serves both the back action and the cancel link, so the two lead to the same place.
  const list = route('contabilidad.plan-cuentas.index')
  return (
    <AppLayout
      header={
        <PageHeader title={title} subtitle={subtitle} icon={<BookOpen />} actions={[backAction(list)]} />
      }
    >
      <Head title={tab} />
      <FormCard
        draft={form.draft}
        title="Información de la Cuenta"
        browserChecks
        waiting={form.waiting}
        onSubmit={onSubmit}
        footer={<SubmitBar cancelHref={list} submitText={submitText} busyText="Guardando..." busy={busy} />}
      >
        <Row>
          <Field label="Código" required error={errors.codigo}>
            <Input
              value={fields.codigo}
              onChange={event => change({ codigo: event.target.value })}
              placeholder={example('1.1.01.001')}
            />
          </Field>
          <Field label="Nombre" required error={errors.nombre} className="phone:col-span-2">
            <Input
              value={fields.nombre}
              onChange={event => change({ nombre: event.target.value })}
              placeholder={example('Nombre de la cuenta')}
            />
          </Field>
        </Row>
        <Row>
          <Field label="Tipo" required error={errors.tipo}>
            <NativeSelect
              value={accountKindOptions.some(({ value }) => value === fields.tipo) ? fields.tipo : ''}
              placeholder={fields.tipo === 'costo' ? 'Costo' : undefined}
              options={accountKindOptions}
              onChange={event => {
                // The empty choice is ignored, so a kind can be replaced but not cleared. The kind
                // and whatever onKind derives from it go into one change, so they can't drift
                // apart; without onKind the spread adds nothing and naturaleza stays.
                const tipo = event.target.value as AccountKind
                if (tipo) change({ tipo, ...onKind?.(tipo) })
              }}
            />
          </Field>
          <Field label="Naturaleza" required error={errors.naturaleza}>
            <NativeSelect
              value={fields.naturaleza}
              options={[...accountNatureOptions]}
              onChange={event =>
                change({ naturaleza: event.target.value as LedgerAccountRecord['naturaleza'] })
              }
            />
          </Field>
          <Field label="Clase" error={errors.clase}>
            <NativeSelect
              value={fields.clase}
              placeholder="Sin clase"
              options={[...accountClassOptions]}
              onChange={event => change({ clase: event.target.value })}
            />
          </Field>
        </Row>
        <Row>
          <Field label="Cuenta Padre" error={errors.padre_id}>
            <AccountSelect
              accounts={choices.cuentasPadre ?? []}
              value={fields.padre_id}
              onChange={id => change({ padre_id: id ?? '' })}
              none="Sin padre (raíz)"
              placeholder="Sin padre"
            />
          </Field>
          <Field label="Grupo" error={errors.grupo_cuenta_id}>
            <NativeSelect
              value={fields.grupo_cuenta_id}
              placeholder="Sin grupo"
              options={(choices.grupos ?? []).map(({ id, codigo, nombre }) => ({
                value: id,
                label: `${codigo} - ${nombre}`,
              }))}
              onChange={event => change({ grupo_cuenta_id: Number(event.target.value) || '' })}
            />
          </Field>
          <Field label="Nivel" required error={errors.nivel}>
            <WholeNumberInput
              value={fields.nivel}
              onChange={nivel => change({ nivel })}
              usual={1}
              min={1}
              max={10}
            />
          </Field>
        </Row>
        <Field label="Descripción" error={errors.descripcion}>
          <Textarea
            rows={2}
            value={fields.descripcion}
            onChange={event => change({ descripcion: event.target.value })}
            placeholder={example('Descripción opcional de la cuenta')}
          />
        </Field>
        <fieldset>
          <legend className="mb-2 font-medium text-muted-foreground text-sm">Configuración</legend>
          <div className="grid gap-2 phone:grid-cols-2">
            {ACCOUNT_FLAGS.map(([name, label]) => (
              <div key={name}>
                <CheckboxField
                  label={label}
                  checked={fields[name]}
                  onCheckedChange={checked => change({ [name]: checked })}
                />
                {errors[name] && (
                  <p role="alert" className="text-error-ink text-xs">
                    {errors[name]}
                  </p>
                )}
              </div>
            ))}
          </div>
        </fieldset>
      </FormCard>
    </AppLayout>
  )
}

/**
 * Three columns from the phone breakpoint up, one below it. The name spans two, so code and name
 * fill a row together.
 */
const Row = ({ children }: { children: ReactNode }) => (
  <div className="grid gap-4 phone:grid-cols-3">{children}</div>
)
