/*
 * Lists the price per minute of calls by country and lets permitted users add, delete and create
 * default rates, or recalculate the costs of calls. The rows come from the server as a prop and no
 * copy is kept in state, so a change shows once fresh props arrive. The permission is worked out
 * once and picks the header buttons, the column set and the action of the empty table. Adding a
 * rate goes through RateDialog, which has its own form.
 */
import { Head } from '@inertiajs/react'
import { Calculator, CircleDollarSign, ListPlus, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { type CallRate, countryFlag } from '@/messaging/model/callLog'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { write } from '@/shell/forms/write'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { AmountInput } from '@/ui/AmountInput'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { capitals } from '@/ui/capitals'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input } from '@/ui/Field'

/**
 * The columns that suit any reader. They stand outside the component because they need nothing
 * from it; the delete column needs remove and is added inside.
 */
const COLUMNS: Column<CallRate>[] = [
  {
    key: 'pais_nombre',
    header: 'País',
    phone: 'title',
    // The flag is hidden from screen readers, since the country's name right after it says the
    // same.
    cell: ({ pais_codigo, pais_nombre }) => (
      <span className="font-medium">
        <span aria-hidden>{countryFlag(pais_codigo)}</span> {pais_nombre}
      </span>
    ),
  },
  { key: 'pais_codigo', header: 'Código', cell: ({ pais_codigo }) => <Badge>{pais_codigo}</Badge> },
  {
    key: 'tarifa',
    header: 'USD / minuto',
    align: 'end',
    // Number accepts the rate as text or as a number, and four decimals keep small prices apart:
    // '0.05' reads $0.0500, and 0.0125 stays $0.0125 where two decimals would lose the difference.
    cell: ({ tarifa_por_minuto }) => (
      <span className="font-mono text-lg">${Number(tarifa_por_minuto).toFixed(4)}</span>
    ),
  },
]

export default function WhatsAppCallRatesPage({ tarifas = [] }: { tarifas?: CallRate[] }) {
  // Without this permission the header has no actions, the table has no delete column and the
  // empty state has no button. RateDialog is still rendered, but the one button that opens it is
  // gone.
  const mayWrite = can(useUser(), 'configurar whatsapp')
  const [isAdding, setAdding] = useState(false)
  // Two separate trackers, so that creating the default rates doesn't disable recalculating, or
  // the other way round. Each one disables its own button while its request runs.
  const usual = useBusy<unknown>()
  const costs = useBusy<unknown>()
  // The description tells the user that existing calls keep their calculated cost: deleting a rate
  // and recalculating are separate steps.
  const { remove } = useDeletion(
    { data: tarifas },
    {
      address: id => route('whatsapp.llamadas.tarifas.destroy', id),
      question: () => '¿Eliminar tarifa?',
      description: (_: CallRate) =>
        'Esta acción no se puede deshacer. Las llamadas existentes mantendrán su costo calculado actual.',
    },
  )
  // Shared by the header and the empty table. Both buttons read usual.busy, so starting it from
  // one disables the other as well.
  const addUsual = () =>
    void usual.run(() =>
      write('POST', route('whatsapp.llamadas.tarifas.crear-defecto'), {}, { preserveScroll: true }),
    )
  // Sends an empty body: the page names no calls or rates to recalculate. Keeping the scroll
  // position leaves the user where they were in the table.
  const recalculate = () =>
    void costs.run(() =>
      write('POST', route('whatsapp.llamadas.recalcular-costos'), {}, { preserveScroll: true }),
    )
  // Extends the shared columns and leaves COLUMNS itself untouched, as that array is what users
  // without the permission get.
  const columns: Column<CallRate>[] = [
    ...COLUMNS,
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      // The button shows just an icon, so its label names the country; otherwise a screen reader
      // would read the same word on each row.
      cell: rate => (
        <Button
          variant="ghost"
          size="icon"
          className="text-error-ink"
          title="Eliminar"
          aria-label={`Eliminar la tarifa de ${rate.pais_nombre}`}
          onClick={() => void remove(rate)}
        >
          <Trash2 />
        </Button>
      ),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Tarifas de Llamadas"
          subtitle="Configura el costo por minuto por país"
          icon={<CircleDollarSign />}
          backHref={route('whatsapp.llamadas.index')}
          backLabel="Volver a las llamadas"
          actions={
            mayWrite
              ? [
                  {
                    label: usual.busy ? 'Creando...' : 'Tarifas por defecto',
                    icon: <ListPlus />,
                    variant: 'outline',
                    disabled: usual.busy,
                    onClick: addUsual,
                  },
                  {
                    label: costs.busy ? 'Recalculando...' : 'Recalcular costos',
                    icon: <Calculator />,
                    variant: 'outline',
                    disabled: costs.busy,
                    onClick: recalculate,
                  },
                  { label: 'Agregar tarifa', icon: <Plus />, onClick: () => setAdding(true) },
                ]
              : []
          }
        />
      }
    >
      <Head title="Tarifas de Llamadas WhatsApp" />
      <Alert>
        <b>Nota:</b> Las tarifas se utilizan para estimar el costo de las llamadas. Los costos reales pueden
        variar según tu contrato con Meta/WhatsApp Business. Las llamadas anteriores se pueden recalcular con
        las nuevas tarifas.
      </Alert>
      <DataTable
        label="Tarifas"
        rows={tarifas}
        rowKey={({ id }) => id}
        columns={mayWrite ? columns : COLUMNS}
        empty={
          <EmptyState
            icon={CircleDollarSign}
            title="No hay tarifas configuradas"
            action={
              mayWrite && (
                <Button variant="ghost" className="text-primary-ink" disabled={usual.busy} onClick={addUsual}>
                  Crear tarifas por defecto
                </Button>
              )
            }
          />
        }
      />
      <RateDialog open={isAdding} onClose={() => setAdding(false)} />
    </AppLayout>
  )
}

/**
 * Serves both as the starting fields and as what the form returns to after a save. The rate starts
 * as text because an empty amount has no number to stand for it.
 */
const EMPTY = { pais_codigo: '', pais_nombre: '', tarifa_por_minuto: '' }

/**
 * Adds one rate and has no editing mode, so the form needs no record and the write is a plain
 * POST. The country code is limited to two characters and passes through capitals as it is typed.
 */
function RateDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { fields, errors, change, send, busy, reset } = useDialogForm(open, () => EMPTY)
  const submit = async () => {
    // No data conversion is given here, unlike in the calendar dialogs, as the fields already
    // carry the names and shape to be sent.
    const outcome = await send('POST', route('whatsapp.llamadas.tarifas.store'), { preserveScroll: true })
    // Leaving early keeps the typed values and the open dialog, so the user can correct the entry
    // and send it again.
    if (!isDone(outcome)) return
    // Blanks the fields before closing, so that the rate just saved isn't left in the form for the
    // next one.
    reset(EMPTY)
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar Tarifa"
      description="Configura el costo por minuto para un país"
      submitText="Guardar tarifa"
      busyText="Guardando..."
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Código de país (ISO)" error={errors.pais_codigo}>
        <Input
          maxLength={2}
          placeholder="CL, AR, PE, MX..."
          value={fields.pais_codigo}
          onChange={event => change({ pais_codigo: capitals(event) })}
        />
      </Field>
      <Field label="Nombre del país" error={errors.pais_nombre}>
        <Input
          placeholder="Chile, Argentina, Perú..."
          value={fields.pais_nombre}
          onChange={event => change({ pais_nombre: event.target.value })}
        />
      </Field>
      <Field label="Tarifa USD/minuto" error={errors.tarifa_por_minuto}>
        <AmountInput
          placeholder="0.0500"
          value={fields.tarifa_por_minuto}
          onValueChange={tarifa_por_minuto => change({ tarifa_por_minuto })}
        />
      </Field>
    </FormDialog>
  )
}
