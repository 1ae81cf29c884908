/*
 * Creates or edits an expense, depending on whether one is passed in. The field values live in
 * useWriteForm and change through `change`; the category's extra fields, the amount and the
 * Argentine VAT breakdown influence each other, so edits to the amount or to the listed rows pass
 * through `amountIn`. On submit the connection, the required fields of a new expense and the
 * exchange rate are checked in that order before anything is sent. Stored files are the exception:
 * they are deleted at once, apart from the form.
 */
import { Head } from '@inertiajs/react'
import { Receipt } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { MonedasManager } from '@/finance/catalogues/MonedasManager'
import { NombresGastoManager } from '@/finance/catalogues/NombresGastoManager'
import { TiposGastoManager } from '@/finance/catalogues/TiposGastoManager'
import { ArgentineExpenseFields, type VatBases, withAmount } from '@/finance/expenses/ArgentineExpenseFields'
import { ExpenseCategoryFields, valuesFor } from '@/finance/expenses/ExpenseCategoryFields'
import type { Person } from '@/finance/expenses/ExpenseFieldInput'
import {
  categoryOf,
  EXPENSE_FILES,
  EXPENSE_TOGETHER,
  type ExpenseFields,
  FREQUENCIES,
  fieldsOf,
  missingFrom,
  sentExpense,
  withRows,
} from '@/finance/expenses/expenseFields'
import type { ExpenseAccount, ExpenseKind, NombreGasto } from '@/finance/model/catalogues'
import type { CategoriaGasto } from '@/finance/model/categories'
import { confirmRate, type RatedCurrency } from '@/finance/model/confirmRate'
import type { Gasto, StoredDocument } from '@/finance/model/expenses'
import { firstCurrency, formatMontoDocumento, roundMoney } from '@/finance/model/money'
import { listedTotal, tollOf } from '@/finance/model/rowTotal'
import { VAT_RATES } from '@/finance/model/voucher'
import { withHeld } from '@/finance/stock/choices'
import { tellInvalidForm } from '@/finance/tellInvalidForm'
import { useHomeCurrency } from '@/finance/useHomeCurrency'
import { enteredAmount, sum } from '@/lib/amounts'
import { useUser } from '@/lib/useUser'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { FileCard } from '@/shell/files/FileCard'
import { FilesField } from '@/shell/files/FilesField'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { isDone } from '@/shell/forms/judgedWrite'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { AmountInput } from '@/ui/AmountInput'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { SwitchField } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

/**
 * Values are strings because the form keeps ids as strings; numeric ids go through String() on
 * their way here.
 */
type Choice = { value: string; label: string }

type ExpenseFormProps = {
  /**
   * Its presence decides between the two modes: titles, the PUT or POST, the check for missing
   * fields and the list of stored files.
   */
  gasto?: Gasto
  categorias?: CategoriaGasto[]
  usuarios?: Person[]
  centrosCosto?: { id: number; codigo: string; nombre: string }[]
  nombresGasto?: NombreGasto[]
  tiposGasto?: ExpenseKind[]
  cuentasGasto?: ExpenseAccount[]
  proveedores?: { id: number; nombre_display: string; rut?: string | null }[]
  /**
   * Besides the options for the currency, these carry the rates: the currency select and
   * confirmRate read them from here.
   */
  monedas?: RatedCurrency[]
  tiposComprobanteAfip?: Choice[]
  tiposDocumentoAfip?: Choice[]
  /** Where whoever writes it sees expenses: all of them, or their own. */
  volver: string
}

/**
 * {id: 7, codigo: 'A1', nombre: 'Ventas'} becomes {value: '7', label: 'A1 · Ventas'}; without a
 * code the label is the name alone.
 */
const named = (rows: readonly { id: number; nombre: string; codigo?: string }[]) =>
  rows.map(({ id, nombre, codigo }) => ({
    value: String(id),
    label: codigo ? `${codigo} · ${nombre}` : nombre,
  }))

/** One form for both pages. */
export function ExpenseForm(props: ExpenseFormProps) {
  const { gasto, categorias = [], usuarios, centrosCosto = [], cuentasGasto = [], proveedores = [] } = props
  // These three lists start from the page's props and are then replaced by the managers beside the
  // selects, so a new entry can be chosen without losing what was typed. useState reads the props
  // on the first render only; later props don't change the lists.
  const [names, setNames] = useState(props.nombresGasto ?? [])
  const [kinds, setKinds] = useState(props.tiposGasto ?? [])
  const [currencies, setCurrencies] = useState(props.monedas ?? [])
  const { isOnline } = useOnlineStatus()
  // Goes with neverWaits on both sends below: an expense is refused without a connection instead
  // of being kept for later.
  useNeverWaits()
  const company = useUser()?.empresa
  // Either the country's name or its code is enough. Without a user or a company this is false,
  // and the form leaves out the Argentine fields.
  const isArgentine = company?.pais === 'Argentina' || company?.codigo_pais === 'AR'
  const home = useHomeCurrency()
  // Held here and not in ArgentineExpenseFields, because `amountIn` needs the same bases when the
  // amount changes elsewhere in the form.
  const [bases, setBases] = useState<VatBases>({})
  // The starting values come from the stored expense, or are blank with the first currency. They
  // are given as a function, so the hook decides when to work them out.
  const form = useWriteForm(() => fieldsOf(gasto, firstCurrency(props.monedas, home)), {
    of: gasto?.id,
    together: EXPENSE_TOGETHER,
    isEdit: gasto !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  // May find nothing, as before a category is chosen. The toll is then 0 and ExpenseCategoryFields
  // draws nothing.
  const category = categoryOf(categorias, fields.categoria_id)
  const toll = category ? tollOf(category, fields.datos_adicionales) : 0
  // Rounded for the currency because it is compared with === to the entered amount further down.
  // With 10000 listed and a toll of 1500, an amount of 10000 brings up the notice; its button
  // makes the amount 11500, the comparison fails and the notice goes away.
  const withoutToll = roundMoney(listedTotal(fields.datos_adicionales), fields.moneda)
  const title = gasto ? 'Editar Gasto' : 'Nuevo Gasto'

  // The order matters: the connection comes first, so nobody answers questions about an expense
  // that can't be sent, and the question about the rate comes after the missing fields, when the
  // data is worth confirming.
  const submit = async () => {
    if (!isOnline) {
      appToast.error(`No puedes ${gasto ? 'actualizar' : 'guardar'} gastos sin conexión a internet`)
      return
    }
    // Just a new expense is checked for missing fields here; an edit goes on to the rate and the
    // server, whose complaints come back in `outcome`.
    if (!gasto) {
      // Maps a field to its reason. The reasons are joined into one message, and the map itself
      // goes along so that the complaint can be tied to the fields.
      const missing = missingFrom(fields)
      const reasons = Object.values(missing)
      if (reasons.length > 0)
        return form.complain('Campos requeridos faltantes', { reason: reasons.join(', '), missing })
    }
    // Serves the question about the rate and does not change what is sent. An entered 4000 is used
    // as it is; when the entered amount comes to 0, the total listed in the category's fields
    // takes its place.
    const amount = enteredAmount(fields.monto) || listedTotal(fields.datos_adicionales)
    // A refusal ends here with the fields untouched, so the rate can be corrected and the form
    // sent again.
    if (!(await confirmRate(fields, { amount, currencies: props.monedas, home }))) return
    // The update hands over sentExpense itself and leaves the call to `send`, while the creation
    // hands over the finished body. Keep the two apart: swapping them changes what `send`
    // receives.
    const outcome = await (gasto
      ? send('PUT', route('finanzas.gastos.update', gasto.id), { data: sentExpense, neverWaits: true })
      : send('POST', route('finanzas.gastos.store'), {
          data: sentExpense(fields),
          neverWaits: true,
        }))
    // Runs after either kind of send and gets the fields as they were when submit began.
    tellInvalidForm(outcome, fields)
  }

  /** With what the voucher makes of another amount. */
  const amountIn = (now: ExpenseFields, monto: string): Partial<ExpenseFields> => {
    // The rates that have a VAT amount above 0 at this moment. The amounts are text in the form,
    // hence Number(); an empty one counts as 0 and is left out.
    const counted = VAT_RATES.filter(({ field }) => Number(now[field]) > 0)
    // Outside Argentina, or with neither a taxed subtotal nor a VAT amount, there is no breakdown
    // to adjust and '500' gives just {monto: '500'}. Otherwise withAmount works out the changes
    // that go with the amount. For a stored expense with two or more rates it gets an empty list
    // of rates; with one rate, or on a new expense, it gets those counted.
    if (!isArgentine || (!now.subtotal_gravado && counted.length === 0)) return { monto }
    // Several stored VAT amounts are as the voucher says.
    return withAmount(now, { monto }, counted.length > 1 && gasto ? [] : counted, bases)
  }
  // Called as a plain function and not used as a component: a component defined inside the render
  // would be a new type each time, and React would remount the select. The name must end in _id,
  // which keeps fields that aren't ids out. The empty option lets a choice be taken back.
  const choose = (
    name: keyof ExpenseFields & `${string}_id`,
    label: string,
    options: Choice[],
    more?: ReactNode,
  ) => (
    <Field label={label} error={errors[name]} className="min-w-0 flex-1">
      <SearchableSelect
        value={fields[name]}
        onValueChange={id => change({ [name]: id })}
        placeholder="Ninguno"
        options={[{ value: '', label: 'Ninguno' }, ...options]}
      />
      {more}
    </Field>
  )
  // Sets a manager's button next to its select; the top margin brings it down past the label to
  // the height of the input.
  const beside = (field: ReactNode, gear: ReactNode) => (
    <div className="flex items-start gap-1">
      {field}
      <span className="mt-6.5">{gear}</span>
    </div>
  )

  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          icon={<Receipt />}
          badge={<ConnectionBadge isOnline={isOnline} online="En línea" offline="Sin conexión" />}
          actions={[backAction(props.volver, 'Volver a Gastos')]}
        />
      }
    >
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        draft={form.draft}
        onSubmit={() => void submit()}
        footer={
          <SubmitBar
            cancelHref={props.volver}
            submitText={gasto ? 'Guardar Cambios' : 'Crear Gasto'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <Card title="Gasto" className="grid gap-4 phone:grid-cols-2">
          {beside(
            <Field
              label="Nombre del Gasto"
              required
              hint={names.length === 0 && 'Todavía no hay nombres: agrega el primero con el engranaje.'}
              error={errors.nombre_gasto_id}
              className="min-w-0 flex-1"
            >
              <SearchableSelect
                value={fields.nombre_gasto_id}
                onValueChange={nombre_gasto_id => change({ nombre_gasto_id })}
                placeholder="Elegir"
                options={named(names)}
              />
            </Field>,
            <NombresGastoManager nombres={names} onNombresChange={setNames} disabled={!isOnline} />,
          )}
          <Field label="Descripción" error={errors.nombre_item}>
            <Input
              value={fields.nombre_item}
              placeholder="Qué se compra"
              onChange={event => change({ nombre_item: event.target.value })}
            />
          </Field>
          <Field
            label="Categoría"
            required
            hint={
              categorias.length === 0 && (
                <NothingToChoose
                  prop="categorias"
                  permission="gestionar gastos"
                  href={route('finanzas.categorias.create')}
                  linkText="Crea la primera"
                >
                  Todavía no hay categorías.
                </NothingToChoose>
              )
            }
            error={errors.categoria_id}
          >
            <SearchableSelect
              value={fields.categoria_id}
              onValueChange={categoria_id => {
                // Values under a name that both categories use are carried over and the rest are
                // dropped. Going from {distancia_km: 12, monto_peaje: 500} to a category that asks
                // for distancia_km and a text field `motivo` gives {distancia_km: 12, motivo: ''}.
                const asked = categoryOf(categorias, categoria_id)?.campos_adicionales ?? []
                // Category and extra values change in one step, so the new category is not drawn
                // with the old one's values. The function form reads the latest fields.
                change(now => ({
                  categoria_id,
                  datos_adicionales: valuesFor(
                    asked,
                    now.datos_adicionales,
                  ) as ExpenseFields['datos_adicionales'],
                }))
              }}
              placeholder="Elegir"
              options={categorias.map(({ id, nombre, icono }) => ({
                value: String(id),
                label: icono && !icono.startsWith('fa') ? `${icono} ${nombre}` : nombre,
              }))}
            />
          </Field>
          <Field
            label="Centro de Costo"
            required
            hint={
              centrosCosto.length === 0 && (
                <NothingToChoose
                  prop="centrosCosto"
                  permission="gestionar gastos"
                  href={route('finanzas.centros-costos.create')}
                >
                  Todavía no hay centros de costo.
                </NothingToChoose>
              )
            }
            error={errors.centro_costo_id}
          >
            <SearchableSelect
              value={fields.centro_costo_id}
              onValueChange={centro_costo_id => change({ centro_costo_id })}
              placeholder="Elegir"
              options={named(centrosCosto)}
            />
          </Field>
          <Field label="Monto" required error={errors.monto}>
            <AmountInput value={fields.monto} onValueChange={monto => change(now => amountIn(now, monto))} />
          </Field>
          {beside(
            <Field label="Moneda" error={errors.moneda} className="min-w-0 flex-1">
              <NativeSelect
                value={fields.moneda}
                onChange={({ target: { value } }) => {
                  // Another currency replaces the rate, even one typed by hand, since it belonged
                  // to the former currency. A listed rate of 950 becomes '950'; an absent or zero
                  // rate becomes '1'.
                  const last = props.monedas?.find(({ codigo }) => codigo === value)?.tipo_cambio
                  change({ moneda: value, tipo_cambio: String(last || 1) })
                }}
                options={withHeld(
                  currencies.map(({ codigo, nombre }) => ({ value: codigo, label: `${codigo} - ${nombre}` })),
                  fields.moneda,
                )}
              />
            </Field>,
            <MonedasManager onMonedasChange={setCurrencies} />,
          )}
          {fields.moneda !== home && (
            <Field label="Tipo de cambio" hint="Pesos por unidad" error={errors.tipo_cambio}>
              <AmountInput
                value={fields.tipo_cambio}
                onValueChange={tipo_cambio => change({ tipo_cambio })}
              />
            </Field>
          )}
          <Field label="Fecha" error={errors.fecha}>
            <Input
              type="date"
              value={fields.fecha}
              onChange={event => change({ fecha: event.target.value })}
            />
          </Field>
        </Card>
        <ExpenseCategoryFields
          categoria={category}
          data={fields.datos_adicionales}
          onChange={values =>
            change(now => {
              // withRows answers with the fields that follow from the new values. When the amount
              // is among them, it goes through `amountIn` as a typed one would, and that result is
              // spread last so that it wins. An undefined amount means that it stays as it is, and
              // so does the VAT.
              const changes = withRows(now, values)
              return changes.monto === undefined ? changes : { ...changes, ...amountIn(now, changes.monto) }
            })
          }
          errors={fieldErrors(errors)}
          usuarios={usuarios}
        />
        {toll > 0 && enteredAmount(fields.monto) === withoutToll && (
          <Alert tone="warning">
            El monto de {formatMontoDocumento(withoutToll, fields.moneda)} no incluye el peaje de{' '}
            {formatMontoDocumento(toll, fields.moneda)}.{' '}
            <button
              type="button"
              className="font-semibold underline"
              onClick={() => change(now => amountIn(now, String(sum([withoutToll, toll]))))}
            >
              Sumarlo
            </button>
          </Alert>
        )}
        {isArgentine && (
          <ArgentineExpenseFields
            fields={fields}
            errors={errors}
            onChange={change}
            tiposComprobanteAfip={props.tiposComprobanteAfip ?? []}
            tiposDocumentoAfip={props.tiposDocumentoAfip ?? []}
            isNew={!gasto}
            bases={bases}
            onBases={setBases}
          />
        )}
        <Card title="Clasificación" className="grid gap-4 phone:grid-cols-2">
          {choose(
            'proveedor_id',
            'Proveedor',
            proveedores.map(({ id, nombre_display, rut }) => ({
              value: String(id),
              label: rut ? `${nombre_display} (${rut})` : nombre_display,
            })),
          )}
          {beside(
            choose('tipo_gasto_id', 'Tipo de Gasto', named(kinds)),
            <TiposGastoManager tipos={kinds} onTiposChange={setKinds} disabled={!isOnline} />,
          )}
          {choose('cuenta_gasto_id', 'Cuenta de Gasto', named(cuentasGasto))}
          <SwitchField
            label="Gasto recurrente"
            checked={fields.recurrente}
            onCheckedChange={recurrente => change({ recurrente })}
          />
          {fields.recurrente && (
            <>
              <Field label="Frecuencia" error={errors.frecuencia}>
                <NativeSelect
                  value={fields.frecuencia}
                  options={FREQUENCIES}
                  onChange={event => change({ frecuencia: event.target.value })}
                />
              </Field>
              <Field label="Meses" error={errors.meses_recurrencia}>
                <Input
                  inputMode="numeric"
                  value={fields.meses_recurrencia}
                  onChange={event => change({ meses_recurrencia: event.target.value })}
                />
              </Field>
            </>
          )}
        </Card>
        <Card title="Respaldos" className="flex flex-col gap-4">
          {gasto && <StoredFiles gasto={gasto} />}
          <FilesField
            label={gasto ? 'Agregar respaldos' : 'Boletas, fotos y documentos'}
            {...EXPENSE_FILES}
            files={fields.evidencias}
            onChange={evidencias => change({ evidencias })}
            error={errors.evidencias}
          />
          <Field label="Observaciones" error={errors.observaciones}>
            <Textarea
              rows={3}
              value={fields.observaciones}
              onChange={event => change({ observaciones: event.target.value })}
            />
          </Field>
        </Card>
      </FormCard>
    </AppLayout>
  )
}

/** "datos_adicionales.monto_peaje" → "monto_peaje" */
const fieldErrors = (errors: Partial<Record<string, string>>) =>
  Object.fromEntries(
    Object.entries(errors).map(([name, complaint]) => [name.replace(/^datos_adicionales\./, ''), complaint]),
  )

/**
 * Lists the files already kept with the expense. Removing one takes effect at once and does not
 * wait for the form to be saved.
 */
function StoredFiles({ gasto }: { gasto: Gasto }) {
  // Ids deleted since the page was opened. They are filtered out of gasto.media, which itself is
  // left unchanged.
  const [gone, setGone] = useState<number[]>([])
  const remove = async ({ id }: StoredDocument) => {
    const isSure = await ask({
      title: '¿Eliminar archivo?',
      description: '¿Estás seguro de eliminar este archivo? Esta acción no se puede deshacer.',
      variant: 'destructive',
    })
    // Saying no leaves both the file and the list as they were.
    if (!isSure) return
    const address = route('finanzas.gastos.media.destroy', { gasto: gasto.id, media: id })
    // The file leaves the list after the deletion is done, so a failed one stays visible and can
    // be tried again. The function form keeps both ids when two deletions finish close together.
    if (isDone(await write('DELETE', address, {}, { preserveScroll: true }))) setGone(now => [...now, id])
  }
  // With files 3 and 4 and `gone` at [3], file 4 is left; once `gone` is [3, 4] the list
  // disappears altogether.
  const left = gasto.media.filter(({ id }) => !gone.includes(id))
  if (left.length === 0) return null
  return (
    <ul className="flex flex-col gap-1.5">
      {left.map(file => (
        <li key={file.id}>
          <FileCard
            name={file.name}
            size={file.size}
            stored={file.original_url}
            onRemove={() => void remove(file)}
          />
        </li>
      ))}
    </ul>
  )
}
