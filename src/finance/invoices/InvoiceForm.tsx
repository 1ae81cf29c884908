/*
 * Draws the form that new and stored invoices share. What is typed lives in the page's `form`, and
 * each input hands its change to it. A choice of customer or country also sets currency, rate and
 * tax through `termsOf`. Two of the dialogs change the countries' settings; once the page has the
 * new ones, the chosen country sets its terms again. Sending passes through `submit`, which has
 * the exchange rate confirmed before the page's onSubmit runs.
 */
import { Head } from '@inertiajs/react'
import { Building2, FileText, Plus, Settings2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { CrmCompany } from '@/crm/model/companies'
import { MonedasManager } from '@/finance/catalogues/MonedasManager'
import { CountryInvoicingDialog, usePendingCountries } from '@/finance/invoices/CountryInvoicingDialog'
import { FiscalFieldsDialog } from '@/finance/invoices/FiscalFieldsDialog'
import { FiscalInputs } from '@/finance/invoices/FiscalInputs'
import { type Choice, InvoiceLineRow } from '@/finance/invoices/InvoiceLineRow'
import {
  chooseCustomer,
  emptyLine,
  type FilledIn,
  type InvoiceFields,
  NOTHING_FILLED,
  pricedTerms,
  type TypedLine,
} from '@/finance/invoices/invoiceFields'
import { QuickCompanyDialog } from '@/finance/invoices/QuickCompanyDialog'
import { TotalsCard } from '@/finance/invoices/TotalsCard'
import { confirmRate, type RatedCurrency } from '@/finance/model/confirmRate'
import { taxRateOf } from '@/finance/model/fiscal'
import type { Invoice, PaisFiscalConfig } from '@/finance/model/invoices'
import { billedTotals } from '@/finance/model/invoiceTotals'
import { firstCurrency } from '@/finance/model/money'
import { withHeld } from '@/finance/stock/choices'
import { useHomeCurrency } from '@/finance/useHomeCurrency'
import { useTypedPrices } from '@/finance/useTypedPrices'
import { formatNumber } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { FilesField } from '@/shell/files/FilesField'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { ListError } from '@/shell/forms/ListError'
import { lineErrors } from '@/shell/forms/lineErrors'
import type { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import type { Country } from '@/shell/places/geography'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/** What both pages of the form receive. */
export type InvoiceChoices = {
  empresasCrm?: CrmCompany[]
  /**
   * Also compared by reference: a new array tells the form that the page has been reloaded.
   */
  configuracionesFiscales?: PaisFiscalConfig[]
  paisesList?: Country[]
  alicuotasIvaAfip?: Choice[]
  codigosOperacionAfip?: Choice[]
  /**
   * The `tipo_cambio` of each is its last rate, used as a hint and as the new rate when the
   * currency changes.
   */
  monedas?: RatedCurrency[]
  /**
   * Narrowed to the deals of the chosen company.
   */
  negocios?: { id: number; titulo: string; crm_empresa_id?: number | null }[]
  /** What a new invoice is numbered when nobody says otherwise. */
  siguiente_numero?: string
}

type InvoiceFormProps = {
  title: string
  subtitle?: string
  /**
   * Leaves out `send`, since sending is the page's part and differs between new and stored
   * invoices.
   */
  form: Pick<
    ReturnType<typeof useWriteForm<InvoiceFields>>,
    'fields' | 'errors' | 'change' | 'busy' | 'draft'
  >
  choices: InvoiceChoices
  /** A new invoice takes currency and rate of its country; a stored one keeps its own. */
  isNew: boolean
  /** The one that is being corrected. */
  stored?: Invoice
  /** Stands above the fields. */
  notice?: ReactNode
  submitText: string
  /**
   * Target of both the back action in the header and the cancel link beside the submit button.
   */
  backHref: string
  /**
   * Runs only after confirmRate has agreed.
   */
  onSubmit: () => void
}

/**
 * 'cuotas' is the one that brings out the field for the number of instalments.
 */
const TERMS = [
  { value: 'contado', label: 'Contado' },
  { value: 'credito', label: 'Crédito' },
  { value: 'cuotas', label: 'Cuotas' },
]
/**
 * Looked up by `text` to mark its fields. The form is `noValidate`, so the browser holds nothing
 * back because of a mark.
 */
const REQUIRED = ['fecha_emision']
/**
 * These texts are value and label at once, as with the vouchers, so a new wording also changes
 * what is stored in the field.
 */
const VAT_CONDITIONS = ['Responsable Inscripto', 'Monotributista', 'Exento', 'Consumidor Final']
const VOUCHERS = ['Factura A', 'Factura B', 'Factura C', 'Factura E']
/**
 * Unpacking `choices` from the props inside the component would hide this function; hence
 * `props.choices` there.
 */
const choices = (values: string[]) => values.map(value => ({ value, label: value }))
/**
 * Whatever is not an array, undefined included, becomes an empty list, so that the form can map,
 * filter and spread without asking.
 */
const asList = <Row,>(rows: Row[] | undefined): Row[] => (Array.isArray(rows) ? rows : [])

export function InvoiceForm(props: InvoiceFormProps) {
  const { title, subtitle, form, isNew, submitText, backHref, onSubmit } = props
  const { fields, errors, change, busy } = form
  // A removed line shifts the index of those after it, so the rows are keyed by these instead.
  const keys = useLineKeys(fields.items)
  // What it returns stands as the hint under the currency, unless there is a missing currency to
  // tell of.
  const oldPrices = useTypedPrices(
    fields.moneda,
    fields.items.map(line => line.precio_unitario),
  )
  const configs = asList(props.choices.configuracionesFiscales)
  // Begins with the currencies of the props and is then replaced by what MonedasManager reports.
  // Later props do not change it.
  const [offered, setOffered] = useState(asList(props.choices.monedas))
  // Companies made in the dialog are kept beside those of the props, so that they can be chosen
  // without loading the page again.
  const [created, setCreated] = useState<CrmCompany[]>([])
  // What the last choice of a customer filled in; chooseCustomer gets it back at the next choice.
  const [filled, setFilled] = useState<FilledIn>(NOTHING_FILLED)
  // One value for three dialogs, so no two of them are open together.
  const [dialog, setDialog] = useState<'company' | 'countries' | 'fields' | null>(null)
  const { isOnline } = useOnlineStatus()
  // A hook may not be called conditionally, so the condition goes in as its argument: on a stored
  // invoice it is false and no pending settings are sent.
  usePendingCountries(isNew && isOnline)
  const companies = [...asList(props.choices.empresasCrm), ...created]
  // The field holds the id as text and the settings hold it as a number, so '7' has to become 7.
  // With no country chosen, '' becomes 0.
  const countryOf = (id: string) => configs.find(({ pais_id }) => pais_id === Number(id))
  const country = countryOf(fields.pais_id)
  // A country that has been hidden since stays on offer while this invoice has it, or the select
  // could not show it. A missing flag counts as visible.
  const countries = configs.filter(config => (config.visible_en_facturacion ?? true) || config === country)
  // Decides on the label CUIT, the VAT condition, the voucher, and the rates and operation codes
  // of the lines.
  const isArgentine = country?.pais_codigo === 'AR'
  const home = useHomeCurrency()
  // Serves as placeholder for the number of a new invoice; a stored one gets none.
  const next = isNew ? props.choices.siguiente_numero : undefined

  // Reads the props and not `offered`. When the currency changes, this takes the place of a rate
  // that is filled in: 950 typed for one currency becomes 1020 if that is the last rate of the
  // next, and empty if the next has none. A rate that was empty stays empty.
  const lastRate = (currency: string) =>
    props.choices.monedas?.find(({ codigo }) => codigo === currency)?.tipo_cambio
  /** A rate that was typed for one currency says nothing of the next. */
  const inCurrency = (moneda: string): Partial<InvoiceFields> =>
    moneda === fields.moneda
      ? { moneda }
      : { moneda, tipo_cambio: fields.tipo_cambio && String(lastRate(moneda) ?? '') }

  /** A new invoice goes by its country; a stored one only where it says nothing itself. */
  const termsOf = (country: PaisFiscalConfig | undefined): Partial<InvoiceFields> =>
    (country && {
      ...((isNew || !fields.moneda) && {
        ...inCurrency(firstCurrency(offered, country.moneda_predeterminada ?? '')),
      }),
      ...((isNew || fields.impuesto_porcentaje === '') && {
        impuesto_porcentaje: String(taxRateOf(country)),
      }),
    }) ??
    {}
  // Once a dialog has changed the countries, the one that is chosen sets its terms again.
  const [outdated, setOutdated] = useState<PaisFiscalConfig[]>()
  // React allows state to be set during rendering if a condition ends it, and renders again at
  // once. `outdated` is the array from before the save, so a different one means that the new
  // props are here; clearing it keeps this from running a second time.
  if (outdated && outdated !== props.choices.configuracionesFiscales) {
    setOutdated(undefined)
    // `country` was looked up in the new settings already, so it is their currency and tax that
    // are set. On a stored invoice termsOf touches only what is empty.
    if (country) change(termsOf(country))
  }
  // Remembers the settings as they are now, so it has to run before the reload brings others. Both
  // dialogs call onSaved ahead of router.reload.
  const awaitCountries = () => setOutdated(props.choices.configuracionesFiscales)

  // Gets undefined for «Sin empresa», as no company has an empty id.
  const choose = (company: CrmCompany | undefined) => {
    const { changes, filled: next } = chooseCustomer(fields, filled, company)
    setFilled(next)
    // An undefined `pais_id` means that the customer leaves the country alone. If it names the
    // country already chosen, the terms are not set again, and a tax or currency typed by hand
    // survives.
    const isOther = changes.pais_id !== undefined && changes.pais_id !== fields.pais_id
    // The terms are spread last, so they win over a change of the same name that came with the
    // customer.
    change({ ...changes, ...(isOther && termsOf(countryOf(changes.pais_id!))) })
  }
  // The initialiser of useState runs once, so every render passes the same function to the rows.
  // It also keeps the `change` and the variables of the first render, which is why the lines are
  // taken from `now`: `fields.items` in here would be the lines the form began with.
  const [changeLine] = useState(
    () => (index: number, changes: Partial<TypedLine>) =>
      change(now => ({
        items: now.items.map((line, at) => (at === index ? { ...line, ...changes } : line)),
      })),
  )
  // Kept once for the same reason. Taking index 1 from three lines leaves the first and the third;
  // taking the only line puts an empty one in its place, so removal does not leave the list empty.
  const [removeLine] = useState(
    () => (index: number) =>
      change(now => ({
        items: now.items.length > 1 ? now.items.filter((_, at) => at !== index) : [emptyLine()],
      })),
  )

  // Only proformas tax single lines besides, and what they become.
  const hasOwnTax = [...(props.stored?.items ?? []), ...fields.items].some(line =>
    Number(line.impuesto_adicional_porcentaje),
  )
  // Both the button and the Enter key end up here, through the form's submit event.
  const submit = async () => {
    // Worked out anew from the fields at this press, so the rate is confirmed for the total as it
    // now stands, in the invoice's own currency.
    const amount = billedTotals({ ...pricedTerms(fields), moneda: fields.moneda }).total
    // Without consent nothing is sent and the form stays as it was.
    if (await confirmRate(fields, { amount, currencies: props.choices.monedas, home })) onSubmit()
  }

  // A function that returns elements and not a component: a component declared in here would be a
  // new type at each render, and its input would lose the focus after every key. `more` is spread
  // last and can replace the props before it.
  const text = (name: keyof InvoiceFields & string, label: string, more: object = {}) => (
    <Field label={label} required={REQUIRED.includes(name)} error={errors[name]}>
      <Input
        value={fields[name] as string}
        onChange={event => change({ [name]: event.target.value })}
        {...more}
      />
    </Field>
  )
  // For fields that hold a number as text; AmountInput hands over the text itself and not an
  // event. In `submit` the same name stands for the total.
  const amount = (name: keyof InvoiceFields & string, label: string, hint?: string) => (
    <Field label={label} hint={hint} error={errors[name]}>
      <AmountInput value={fields[name] as string} onValueChange={value => change({ [name]: value })} />
    </Field>
  )
  // Taken from `offered`, so a currency added in MonedasManager can be chosen at once. The second
  // argument is the currency the invoice holds now.
  const currencies = withHeld(
    offered.map(({ codigo, nombre }) => ({
      value: codigo,
      label: `${codigo} - ${nombre}`,
    })),
    fields.moneda,
  )
  // Home currency and no choice look the same: with CLP as home, a stored 'CLP' becomes '' and the
  // placeholder shows CLP. The field itself is not changed by this.
  const localCurrency = fields.moneda_local === home ? '' : fields.moneda_local
  // Undefined or 0 leaves the rate without its hint.
  const known = lastRate(fields.moneda)
  const usual = country?.moneda_predeterminada
  // The currency that a new invoice's country uses but that is not on offer. If the country uses
  // PEN and only CLP and USD are offered, this is 'PEN', and the hint under the currency says so.
  // It goes back to undefined once PEN is offered.
  const lacking = isNew && usual && !offered.some(({ codigo }) => codigo === usual) ? usual : undefined
  // With company '7' chosen only deals whose `crm_empresa_id` is 7 are left, so those without a
  // company drop out too. With none chosen all are offered.
  const deals = asList(props.choices.negocios).filter(
    ({ crm_empresa_id }) => !fields.crm_empresa_id || crm_empresa_id === Number(fields.crm_empresa_id),
  )

  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          icon={<FileText />}
          badge={<ConnectionBadge isOnline={isOnline} online="Online" offline="Offline" />}
          actions={[
            backAction(backHref),
            ...(isNew
              ? [
                  {
                    label: 'Países',
                    icon: <Settings2 />,
                    variant: 'outline' as const,
                    // This dialog and the one for the fields are mounted only while `dialog` names
                    // them, whereas the company dialog stays mounted and is told by `open`.
                    onClick: () => setDialog('countries'),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={title} />
      <form
        noValidate
        className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[minmax(0,1fr)_20rem]"
        onSubmit={event => {
          // Otherwise the browser would submit the form itself and leave the page before the rate
          // is confirmed.
          event.preventDefault()
          void submit()
        }}
      >
        <div className="flex min-w-0 flex-col gap-4">
          {props.notice}
          {form.draft && <DraftNotice {...form.draft} />}
          <Card
            title="Cliente"
            action={
              isNew && (
                <Button variant="ghost" size="small" onClick={() => setDialog('company')}>
                  <Building2 /> Nueva empresa
                </Button>
              )
            }
            className="grid gap-4 phone:grid-cols-2"
          >
            <Field label="Empresa" className="col-span-full" error={errors.crm_empresa_id}>
              <SearchableSelect
                value={fields.crm_empresa_id}
                onValueChange={id => choose(companies.find(company => String(company.id) === id))}
                placeholder="Elegir empresa"
                options={[
                  { value: '', label: 'Sin empresa' },
                  ...companies.map(({ id, nombre_empresa, rut }) => ({
                    value: String(id),
                    label: rut ? `${nombre_empresa} (${rut})` : nombre_empresa,
                  })),
                ]}
              />
            </Field>
            {text('rut', isArgentine ? 'CUIT' : 'RUT')}
            {text('giro', 'Giro')}
            {text('contacto', 'Contacto')}
            {text('email', 'Correo', { type: 'email' })}
            {text('direccion', 'Dirección')}
            {text('comuna', 'Comuna')}
            {text('ciudad', 'Ciudad')}
            <Field label="Negocio" error={errors.crm_deal_id}>
              <NativeSelect
                value={fields.crm_deal_id}
                onChange={event => change({ crm_deal_id: event.target.value })}
                placeholder="Ninguno"
                options={deals.map(({ id, titulo }) => ({ value: id, label: titulo }))}
              />
            </Field>
          </Card>
          <Card title="Documento" className="grid gap-4 phone:grid-cols-3">
            <Field
              label="País"
              required
              hint={
                countries.length === 0 &&
                (configs.length > 0 && isNew
                  ? 'Ningún país está habilitado: elígelos en «Países».'
                  : 'Tu empresa no tiene países para facturar: los configura el equipo de Velora.')
              }
              error={errors.pais_id}
            >
              <NativeSelect
                value={fields.pais_id}
                onChange={({ target: { value } }) => change({ pais_id: value, ...termsOf(countryOf(value)) })}
                placeholder="Elegir país"
                options={countries.map(({ pais_id, pais_nombre }) => ({
                  value: pais_id,
                  label: pais_nombre,
                }))}
              />
            </Field>
            <Field
              label="Número"
              required={!isNew}
              hint={next && !fields.numero_factura ? 'Vacío toma el siguiente' : undefined}
              error={errors.numero_factura}
            >
              <Input
                value={fields.numero_factura}
                placeholder={next}
                onChange={event => change({ numero_factura: event.target.value })}
              />
            </Field>
            {text('fecha_emision', 'Emisión', { type: 'date' })}
            {text('fecha_vencimiento', 'Vencimiento', { type: 'date' })}
            <Field label="Condición" required error={errors.tipo_compra}>
              <NativeSelect
                value={fields.tipo_compra}
                onChange={event =>
                  change({ tipo_compra: event.target.value as InvoiceFields['tipo_compra'] })
                }
                options={TERMS}
              />
            </Field>
            {fields.tipo_compra === 'cuotas' && amount('numero_cuotas', 'Cuotas')}
            <div className="flex items-start gap-1">
              <Field
                label="Moneda"
                required
                hint={
                  lacking
                    ? `${country?.pais_nombre} factura en ${lacking}, que no está entre tus monedas.`
                    : oldPrices
                }
                error={errors.moneda}
                className="flex-1"
              >
                <NativeSelect
                  value={fields.moneda}
                  onChange={event => change(inCurrency(event.target.value))}
                  options={currencies}
                />
              </Field>
              <span className="mt-6.5">
                <MonedasManager
                  onMonedasChange={known => {
                    // `known` is the manager's list of currencies here and hides the last rate of
                    // the same name above.
                    setOffered(known)
                    // Looks in `known` because `offered` still has the old list until the next
                    // render. If the country's currency has now been added, the invoice changes to
                    // it without a further choice.
                    if (lacking && known.some(({ codigo }) => codigo === lacking)) change(inCurrency(lacking))
                  }}
                />
              </span>
            </div>
            {fields.moneda !== home &&
              amount(
                'tipo_cambio',
                'Tipo de cambio',
                known ? `El último fue ${formatNumber(known)}` : undefined,
              )}
            {fields.moneda !== home && (
              <Field label="Moneda local" error={errors.moneda_local}>
                <NativeSelect
                  value={localCurrency}
                  onChange={event => change({ moneda_local: event.target.value })}
                  placeholder={home}
                  options={withHeld(
                    currencies.filter(({ value }) => ![home, fields.moneda].includes(value)),
                    localCurrency,
                  )}
                />
              </Field>
            )}
            {isArgentine && (
              <>
                <Field label="Condición de IVA" error={errors.condicion_iva}>
                  <NativeSelect
                    value={fields.condicion_iva}
                    onChange={event => change({ condicion_iva: event.target.value })}
                    placeholder="Elegir"
                    options={choices(VAT_CONDITIONS)}
                  />
                </Field>
                <Field label="Comprobante" error={errors.tipo_comprobante}>
                  <NativeSelect
                    value={fields.tipo_comprobante}
                    onChange={event => change({ tipo_comprobante: event.target.value })}
                    placeholder="Elegir"
                    options={choices(VOUCHERS)}
                  />
                </Field>
              </>
            )}
            <FiscalInputs
              definitions={country?.campos_adicionales ?? []}
              values={fields.fiscales}
              errors={errors}
              onChange={(name, value) => change(now => ({ fiscales: { ...now.fiscales, [name]: value } }))}
            />
            {country && isNew && (
              <Button
                variant="ghost"
                size="small"
                className="col-span-full justify-self-start"
                onClick={() => setDialog('fields')}
              >
                <Settings2 /> Campos de {country.pais_nombre}
              </Button>
            )}
          </Card>
          <section className="card" aria-label="Líneas">
            <ListError errors={errors} list="items" className="p-3" />
            <ul>
              {fields.items.map((line, index) => (
                <InvoiceLineRow
                  key={keys[index]}
                  line={line}
                  index={index}
                  currency={fields.moneda}
                  errors={lineErrors(errors, 'items', index)}
                  rates={isArgentine ? asList(props.choices.alicuotasIvaAfip) : undefined}
                  hasOwnTax={hasOwnTax}
                  operations={isArgentine ? asList(props.choices.codigosOperacionAfip) : undefined}
                  onChange={changeLine}
                  onRemove={removeLine}
                />
              ))}
            </ul>
            <div className="p-3">
              <Button
                variant="outline"
                onClick={() => change(now => ({ items: [...now.items, emptyLine()] }))}
              >
                <Plus /> Agregar línea
              </Button>
            </div>
          </section>
          <Card title="Más datos" className="flex flex-col gap-4">
            {text('link_documento', 'Enlace al documento', { type: 'url', placeholder: 'https://' })}
            <Field label="Observaciones" error={errors.observaciones}>
              <Textarea
                value={fields.observaciones}
                onChange={event => change({ observaciones: event.target.value })}
              />
            </Field>
            <FilesField
              label="PDF de la factura"
              accept=".pdf"
              maxMB={10}
              most={1}
              files={fields.archivo_pdf ? [fields.archivo_pdf] : []}
              onChange={([file]) => change({ archivo_pdf: file ?? null })}
              error={errors.archivo_pdf}
            />
          </Card>
        </div>
        <div className="flex flex-col gap-4 xl:sticky xl:top-4">
          <Card title="Descuento e impuesto" className="grid grid-cols-2 gap-4">
            {amount('descuento_global_porcentaje', 'Descuento %')}
            {amount('descuento_global_monto', 'Descuento')}
            {amount('impuesto_porcentaje', 'Impuesto %')}
          </Card>
          <TotalsCard fields={fields} stored={props.stored} />
          <SubmitBar cancelHref={backHref} submitText={submitText} busyText="Guardando..." busy={busy} />
        </div>
      </form>
      <QuickCompanyDialog
        open={dialog === 'company'}
        onClose={() => setDialog(null)}
        countries={asList(props.choices.paisesList)}
        onCreated={company => {
          // Keeps the company on offer from the next render on, when the select needs it to show
          // the chosen name.
          setCreated([...created, company])
          // Gets the company itself, as `companies` does not have it yet in this render. It takes
          // the same way as a choice from the list, so customer fields and country terms are
          // filled alike.
          choose(company)
        }}
      />
      {dialog === 'countries' && (
        <CountryInvoicingDialog configs={configs} onSaved={awaitCountries} onClose={() => setDialog(null)} />
      )}
      {dialog === 'fields' && country && (
        <FiscalFieldsDialog country={country} onSaved={awaitCountries} onClose={() => setDialog(null)} />
      )}
    </AppLayout>
  )
}
