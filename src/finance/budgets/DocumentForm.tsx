/*
 * Writes new budgets and proformas and edits stored ones. `useWriteForm` holds one `fields`
 * object, started from a budget, a deal or the stored document; inputs write to it through
 * `change`, and totals and expiry date are worked out from it on each render. Units and currencies
 * have state of their own, because entries can be added or changed from here, and a changed code
 * is then carried over into `fields`. `kind` picks routes, words, states and whether a company or
 * a deal is asked for. Submitting updates a stored document and otherwise creates one.
 */
import { Head } from '@inertiajs/react'
import { FileText, Lock, Plus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { Currency } from '@/crm/model/deals'
import { DocumentLineRow } from '@/finance/budgets/DocumentLineRow'
import {
  type DocumentFields,
  type DocumentLine,
  documentFields,
  fieldsFrom,
  inCurrency,
  newLine,
} from '@/finance/budgets/documentFields'
import type { CommercialDocument, DocumentKind } from '@/finance/budgets/documentKinds'
import { EntryButton, type EntryKind } from '@/finance/budgets/EntryButton'
import type { Producto } from '@/finance/budgets/ProductoSearchInput'
import { budgetApprovals } from '@/finance/model/budgets'
import { budgetTotals, expiryDate } from '@/finance/model/budgetTotals'
import type { UnidadMedida } from '@/finance/model/catalogues'
import { firstCurrency, formatMontoDocumento } from '@/finance/model/money'
import { withHeld } from '@/finance/stock/choices'
import { tellInvalidForm } from '@/finance/tellInvalidForm'
import { useTypedPrices } from '@/finance/useTypedPrices'
import { formatDay } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { ListError } from '@/shell/forms/ListError'
import { lineErrors } from '@/shell/forms/lineErrors'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { WaitingFields } from '@/shell/forms/WaitingFields'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Each prop is optional: a missing list counts as empty, and without `monedasInactivas` no
 * currency is left out.
 */
export type DocumentFormProps = {
  /**
   * Its presence makes this an edit: the state field appears, the form is sent with PUT, and added
   * lines start with the unit 'unidad' instead of an empty one.
   */
  documento?: CommercialDocument
  /**
   * Besides filling the deal picker, the entry whose id is `deal_id` lends its title and currency
   * to a new document.
   */
  negocios?: { id: number; titulo: string; moneda?: string | null; empresa?: string | null }[]
  empresas?: { id: number; nombre_empresa: string }[]
  productos?: Producto[]
  unidades?: UnidadMedida[]
  /**
   * Seeds the currency picker and also gives the default currency when the deal names none. A kind
   * with `currencies` of its own shows those in the picker instead.
   */
  monedas?: Currency[]
  /** The codes of those that are switched off. */
  monedasInactivas?: string[]
  /** The deal from which the document is written. */
  deal_id?: number | null
  /** The accepted budget from which a proforma is written. */
  presupuesto?: CommercialDocument | null
}

const CURRENCY: EntryKind<Currency> = {
  title: 'Moneda',
  newText: 'Nueva moneda',
  routes: 'crm.monedas',
  fields: [
    { name: 'codigo', label: 'Código', needed: 'El código es requerido', isCode: true, maxLength: 5 },
    { name: 'nombre', label: 'Nombre', needed: 'El nombre es requerido' },
    { name: 'simbolo', label: 'Símbolo', maxLength: 5 },
  ],
  // Also labels the options of the currency select, so code 'USD' with name 'Dólar' reads "USD -
  // Dólar".
  nameOf: ({ codigo, nombre }) => `${codigo} - ${nombre}`,
}

const UNIT: EntryKind<UnidadMedida> = {
  title: 'Unidad de medida',
  newText: 'Nueva unidad',
  routes: 'finanzas.unidades-medida',
  fields: [
    { name: 'nombre', label: 'Nombre', needed: 'El nombre es requerido' },
    { name: 'abreviatura', label: 'Abreviatura', needed: 'La abreviatura es requerida' },
  ],
  // The name is for reading only. A line stores just the abbreviation, which is why a changed
  // abbreviation has to be carried into the lines after saving.
  nameOf: ({ nombre, abreviatura }) => `${nombre} (${abreviatura})`,
}

/** A changed entry keeps its place; a new one goes where it belongs. */
const withEntry = <Row extends { id: number }>(rows: Row[], saved: Row, by: (row: Row) => string) =>
  rows.some(({ id }) => id === saved.id)
    ? rows.map(row => (row.id === saved.id ? saved : row))
    : [...rows, saved].sort((one, other) => by(one).localeCompare(by(other)))

/** One form for new and stored budgets and proformas. */
export function DocumentForm({ kind, ...props }: DocumentFormProps & { kind: DocumentKind }) {
  const { documento, negocios = [], empresas = [], productos = [], deal_id, presupuesto } = props
  // The prop only seeds this state; later values of it are not picked up. Saved entries come in
  // through `withEntry`, so the pickers know them without a reload. The same holds for the
  // currencies.
  const [units, setUnits] = useState(props.unidades ?? [])
  const [currencies, setCurrencies] = useState(props.monedas ?? [])
  const form = useWriteForm(
    () => {
      // A budget to copy from goes first: when it is given, neither the deal nor `documento` is
      // looked at.
      if (presupuesto) return fieldsFrom(presupuesto)
      // Without a `deal_id`, or with one that is not in the list, this is undefined and the title
      // stays unset.
      const deal = negocios.find(({ id }) => id === deal_id)
      // `||` rather than `??`, so a deal with an empty currency falls through to the list as well,
      // just like one with null.
      const moneda = deal?.moneda || firstCurrency(props.monedas, 'CLP')
      // The `of` below tells apart what is being written: the id of a stored document, or words
      // such as "negocio 7" or "presupuesto 7", so a deal and a budget with the same number do not
      // share a name. The last `?? undefined` turns a null `presupuesto` into undefined.
      return documentFields(documento, { deal_id, titulo: deal?.titulo, moneda })
    },
    {
      of:
        documento?.id ??
        (deal_id ? `negocio ${deal_id}` : presupuesto && `presupuesto ${presupuesto.id}`) ??
        undefined,
      isEdit: documento !== undefined,
    },
  )
  const { fields, errors, change, send, busy } = form
  // Matched to the lines by position. Rows are keyed by these and not by index, since with an
  // index the row after a removed one would take over its local state.
  const keys = useLineKeys(fields.items)
  // Collects the prices of lines without a product: `flatMap` drops a linked line by returning an
  // empty array. With one linked line and one free line priced '100', only '100' is passed. The
  // result is shown as the hint under the currency.
  const oldPrices = useTypedPrices(
    fields.moneda,
    fields.items.flatMap(line => (line.producto_id ? [] : line.precio_unitario)),
  )
  // Used both for "Agregar ítem" and for the line that replaces the last one removed, so both
  // start alike.
  const emptyLine = () => newLine(documento ? 'unidad' : '')
  // `useState` with an initializer makes this function once and keeps its identity, which the
  // memoized rows need to skip drawing. It therefore closes over the first render, so the lines
  // must come from `now`; reading `fields` here would bring back the first lines and lose later
  // typing.
  const [changeLine] = useState(
    () => (index: number, changes: Partial<DocumentLine>) =>
      change(now => ({
        items: now.items.map((line, at) => (at === index ? { ...line, ...changes } : line)),
      })),
  )
  // Kept stable for the same reason as `changeLine`. The list never runs empty this way: removing
  // index 1 of three lines leaves the first and third, while removing the only line puts a blank
  // one in its place. `toSpliced` returns a copy, so the current array is not altered.
  const [removeLine] = useState(
    () => (index: number) =>
      change(now => ({ items: now.items.length > 1 ? now.items.toSpliced(index, 1) : [emptyLine()] })),
  )
  // Only the fixed currencies of a kind are filtered by the switched-off codes; the editable list
  // is offered as it stands. The current currency is handed over too, as the value the select has
  // to show.
  const offered = withHeld(
    kind.currencies?.filter(({ value }) => !props.monedasInactivas?.includes(value)) ??
      currencies.map(one => ({ value: one.codigo, label: CURRENCY.nameOf(one) })),
    fields.moneda,
  )
  const list = route(`${kind.routes}.index`)
  // The article agrees with the noun: "Nueva" for a proforma, "Nuevo" for a budget.
  const title = documento
    ? `Editar ${kind.title} ${documento.numero}`
    : `${kind.name === 'proforma' ? 'Nueva' : 'Nuevo'} ${kind.title}`
  // Derived and never typed, so it cannot drift from the issue date and the days of validity. It
  // is shown as a hint here and worked out again for the data that is sent.
  const fecha_vencimiento = expiryDate(fields.fecha_emision, fields.dias_validez)
  // A preview from the fields as they are now, including unsaved typing.
  const totals = budgetTotals(fields)
  // Formats in the currency selected in the form, so the totals change their notation as soon as
  // it does.
  const money = (amount: number) => formatMontoDocumento(amount, fields.moneda)

  // Sends the form, waits for the outcome and hands it to `tellInvalidForm` together with the
  // fields of the render in which it was submitted.
  const submit = async () => {
    // A function of the fields, not a finished object: PUT is given the function itself, POST its
    // result for the current fields. Both ways add the expiry date, which is not typed anywhere.
    const data = (now: DocumentFields) => ({
      ...now,
      fecha_vencimiento: expiryDate(now.fecha_emision, now.dias_validez),
    })
    tellInvalidForm(
      await (documento
        ? send('PUT', route(`${kind.routes}.update`, documento.id), { data })
        : send('POST', route(`${kind.routes}.store`), { data: data(fields) })),
      fields,
    )
  }
  // A plain function that returns elements, called in the markup. Made into a component inside
  // this one, it would be a new type on each render, and React would remount the textarea and drop
  // the focus at every key.
  const text = (
    name: 'descripcion' | 'condiciones_comerciales' | 'observaciones',
    label: string,
  ): ReactNode => (
    <Field label={label} error={errors[name]}>
      <Textarea rows={3} value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
    </Field>
  )
  // Percentages that apply to the whole document; the discount and extra tax of a single line are
  // edited in its row.
  const share = (name: 'descuento_global_porcentaje' | 'impuesto_porcentaje', label: string) => (
    <Field label={label} error={errors[name]}>
      <AmountInput value={fields[name]} onValueChange={value => change({ [name]: value })} />
    </Field>
  )

  // A stored state that is not among `kind.choices` has no option to select, so its label is shown
  // as the placeholder. The discount row of the totals gets `false` unless the amount is above
  // zero, and is negated to read as a deduction.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          icon={<FileText />}
          badge={documento && <StatusBadge of={budgetApprovals} value={documento.estado_aprobacion} />}
          actions={[backAction(documento ? route(`${kind.routes}.show`, documento.id) : list)]}
        />
      }
    >
      <Head title={title} />
      <WaitingFields of={form.waiting}>
        <form
          noValidate
          className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[minmax(0,1fr)_20rem]"
          onSubmit={event => {
            // Without this the browser would submit the form itself and load a new page, losing
            // the typed fields.
            event.preventDefault()
            void submit()
          }}
        >
          <div className="flex min-w-0 flex-col gap-4">
            {form.draft && <DraftNotice {...form.draft} />}
            {documento?.estado_aprobacion === 'aprobado' && (
              <Alert tone="warning">
                <span className="flex items-center gap-2">
                  <Lock className="size-4 shrink-0" aria-hidden /> Está aprobado: si cambia su total, vuelve a
                  aprobación{documento.estado !== 'borrador' && ' y hay que enviarlo de nuevo'}.
                </span>
              </Alert>
            )}
            <Card title="Documento" className="grid gap-4 phone:grid-cols-3">
              <Field label="Título" required error={errors.titulo} className="col-span-full">
                <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
              </Field>
              {kind.name === 'proforma' ? (
                <Field
                  label="Empresa"
                  required
                  hint={
                    empresas.length === 0 && (
                      <NothingToChoose
                        prop="empresas"
                        permission="ver crm empresas"
                        href={route('crm.empresas.create')}
                        linkText="Crea la primera"
                      >
                        Todavía no hay empresas clientes.
                      </NothingToChoose>
                    )
                  }
                  error={errors.crm_empresa_id}
                  className="col-span-full"
                >
                  <SearchableSelect
                    value={fields.crm_empresa_id}
                    onValueChange={crm_empresa_id => change({ crm_empresa_id })}
                    placeholder="Elegir empresa"
                    options={empresas.map(({ id, nombre_empresa }) => ({
                      value: String(id),
                      label: nombre_empresa,
                    }))}
                  />
                </Field>
              ) : (
                <Field
                  label="Negocio"
                  required
                  hint={
                    negocios.length === 0 && (
                      <NothingToChoose
                        prop="negocios"
                        permission="ver crm negocios"
                        href={route('crm.deals.create')}
                      >
                        Un presupuesto nace de un negocio, y todavía no hay ninguno.
                      </NothingToChoose>
                    )
                  }
                  error={errors.crm_deal_id}
                  className="col-span-full"
                >
                  <SearchableSelect
                    value={fields.crm_deal_id}
                    onValueChange={crm_deal_id => change({ crm_deal_id })}
                    placeholder="Elegir negocio"
                    options={negocios.map(({ id, titulo, empresa }) => ({
                      value: String(id),
                      label: empresa ? `${titulo} · ${empresa}` : titulo,
                    }))}
                  />
                </Field>
              )}
              <div className="flex items-start gap-1">
                <Field label="Moneda" hint={oldPrices} error={errors.moneda} className="min-w-0 flex-1">
                  <NativeSelect
                    value={fields.moneda}
                    options={offered}
                    onChange={event => change(inCurrency(event.target.value, productos))}
                  />
                </Field>
                {!kind.currencies && (
                  <span className="mt-6.5">
                    <EntryButton
                      of={CURRENCY}
                      rows={currencies}
                      onSaved={(saved, before) => {
                        // `withEntry` sorts a new entry in by code, so EUR lands between CLP and
                        // USD, but leaves a changed one where it was. A new currency is then
                        // selected, with the lines passed through `inCurrency`. A changed one only
                        // matters if the document uses its old code: then the code is replaced and
                        // the prices stay, because it is still the same currency.
                        setCurrencies(withEntry(currencies, saved, ({ codigo }) => codigo))
                        // A new one is the one that was missing.
                        if (!before) change(inCurrency(saved.codigo, productos))
                        else if (before.codigo === fields.moneda) change({ moneda: saved.codigo })
                      }}
                    />
                  </span>
                )}
              </div>
              <Field label="Fecha de emisión" required error={errors.fecha_emision}>
                <Input
                  type="date"
                  value={fields.fecha_emision}
                  onChange={event => change({ fecha_emision: event.target.value })}
                />
              </Field>
              <Field
                label="Validez en días"
                hint={fecha_vencimiento && `Vence el ${formatDay(fecha_vencimiento)}`}
                error={errors.dias_validez}
              >
                <Input
                  inputMode="numeric"
                  value={fields.dias_validez}
                  onChange={event => change({ dias_validez: event.target.value })}
                />
              </Field>
              {documento && (
                <Field label="Estado" error={errors.estado}>
                  <NativeSelect
                    value={fields.estado}
                    placeholder={
                      kind.choices.includes(fields.estado) ? undefined : kind.states.label(fields.estado)
                    }
                    options={kind.choices.map(value => ({ value, label: kind.states.label(value) }))}
                    onChange={event => change({ estado: event.target.value })}
                  />
                </Field>
              )}
            </Card>
            <section className="card" aria-label="Ítems">
              <ListError errors={errors} list="items" className="p-3" />
              <ul>
                {fields.items.map((line, index) => (
                  <DocumentLineRow
                    key={keys[index]}
                    line={line}
                    index={index}
                    currency={fields.moneda}
                    products={productos}
                    units={units}
                    errors={lineErrors(errors, 'items', index)}
                    onChange={changeLine}
                    onRemove={removeLine}
                  />
                ))}
              </ul>
              <div className="flex items-center gap-1 p-3">
                <Button
                  variant="outline"
                  onClick={() => change(now => ({ items: [...now.items, emptyLine()] }))}
                >
                  <Plus /> Agregar ítem
                </Button>
                <EntryButton
                  of={UNIT}
                  rows={units}
                  onSaved={(saved, before) => {
                    // Units are ordered by name, not by the abbreviation that the lines store.
                    setUnits(withEntry(units, saved, ({ nombre }) => nombre))
                    // A new unit is not put into any line, as it is unclear which line it is for;
                    // and when only the name changed, the stored abbreviations still match.
                    if (!before || before.abreviatura === saved.abreviatura) return
                    // Carries the new abbreviation into the lines that had the old one: after 'un'
                    // becomes 'und', each line with 'un' gets 'und' and the others stay as they
                    // are. Otherwise those lines would hold a unit that the list no longer has.
                    change(now => ({
                      items: now.items.map(line =>
                        line.unidad_medida === before.abreviatura
                          ? { ...line, unidad_medida: saved.abreviatura }
                          : line,
                      ),
                    }))
                  }}
                />
              </div>
            </section>
            <Card title="Textos" className="flex flex-col gap-4">
              {text('descripcion', 'Descripción')}
              {text('condiciones_comerciales', 'Condiciones comerciales')}
              {text('observaciones', 'Observaciones')}
            </Card>
          </div>
          <div className="flex flex-col gap-4 xl:sticky xl:top-4">
            <Card title="Totales" className="flex flex-col gap-4">
              <div className="grid grid-cols-2 gap-4">
                {share('descuento_global_porcentaje', 'Descuento %')}
                {share('impuesto_porcentaje', 'Impuesto %')}
              </div>
              <Facts
                facts={[
                  ['Subtotal', money(totals.subtotal)],
                  ['Descuento', totals.descuento_global_monto > 0 && money(-totals.descuento_global_monto)],
                  ['Impuestos', money(totals.impuesto_monto)],
                  [
                    'Total',
                    <b key="total" className="text-lg tabular-nums">
                      {money(totals.total)}
                    </b>,
                  ],
                ]}
              />
            </Card>
            <SubmitBar
              cancelHref={list}
              submitText={documento ? 'Guardar Cambios' : `Crear ${kind.title}`}
              busyText="Guardando..."
              busy={busy}
            />
          </div>
        </form>
      </WaitingFields>
    </AppLayout>
  )
}
