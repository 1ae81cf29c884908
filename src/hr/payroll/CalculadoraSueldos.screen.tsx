/*
 * Collects the figures of a month's pay in a form and shows the answer the server works out;
 * nothing of the pay itself is calculated here. The fields live in one record of strings kept by
 * useTyped, and the amount and choice helpers bind inputs to it by name. Submitting hands the
 * whole record to usePayroll, whose errors come back under the same names and whose result goes to
 * PayrollResultView. The badges on the folding sections are summed from that same record.
 */
import { Head } from '@inertiajs/react'
import { Calculator, Eraser } from 'lucide-react'
import { useRef } from 'react'
import { fullWeek, GRATIFICATIONS, HEALTH_SYSTEMS, SAVINGS_REGIMES } from '@/hr/model/payroll'
import { PayrollResultView } from '@/hr/payroll/PayrollResultView'
import { PayrollSection } from '@/hr/payroll/PayrollSection'
import { usePayroll } from '@/hr/payroll/usePayroll'
import { sum } from '@/lib/amounts'
import { formatPesos, today } from '@/lib/format'
import { useTyped } from '@/offline/typed/useTyped'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { AmountInput } from '@/ui/AmountInput'
import { SubmitButton } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Field, NativeSelect } from '@/ui/Field'

/**
 * Without afps the list is simply empty, and the field still shows its placeholder "Sin comisión".
 */
type CalculadoraSueldosProps = { afps?: { id: number; nombre: string }[] }

/**
 * The form's opening values and also what Limpiar goes back to. Everything is text, amounts
 * included, because inputs hold text and an empty string tells "not filled in" apart from a typed
 * 0. The weekly hours are worked out once, when the module loads.
 */
const START = {
  sueldo_base: '',
  gratificacion: 'legal',
  bonos: '',
  movilizacion: '',
  colacion: '',
  viatico: '',
  desgaste_herramientas: '',
  id_afp: '',
  sistema_salud: 'fonasa',
  isapre_uf: '',
  apv_monto: '',
  apv_regimen: 'A',
  horas_extra: '',
  horas_semanales: String(fullWeek(today())),
}
/**
 * Derived from START, so a field added there is at once a valid name for amount, choice and
 * summed, and a misspelt one doesn't compile.
 */
type Fields = typeof START
type Name = keyof Fields

export default function CalculadoraSueldos({ afps = [] }: CalculadoraSueldosProps) {
  const [fields, setFields] = useTyped<Fields>('sueldo', START)
  const { result, error, errors, busy, calculate, clear } = usePayroll(
    route('rrhh.calculadora-sueldos.calcular'),
  )
  // Sits on the wrapper around the result, which is rendered even before there is one, so there is
  // an element to scroll to after the first calculation.
  const shown = useRef<HTMLDivElement>(null)
  // Builds on the latest record instead of the one from this render, so two changes in quick
  // succession don't undo each other.
  const change = (name: Name, value: string) => setFields(now => ({ ...now, [name]: value }))
  // Scrolls only when calculate answers true; after a refusal the view stays at the form, where
  // the errors are. The fields are sent as they are, including those in folded sections and a plan
  // amount hidden by switching away from isapre, since they are kept here and not in the inputs.
  const submit = async () => {
    // On a phone the result stands below the form.
    if (await calculate(fields)) shown.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' })
  }
  const amount = (name: Name, label: string, required = false) => (
    <Field label={label} required={required} error={errors[name]}>
      <AmountInput value={fields[name]} onValueChange={value => change(name, value)} />
    </Field>
  )
  // Only id_afp gets a placeholder, because it starts out empty; the other choices start with a
  // value from START.
  const choice = (name: Name, label: string, options: { value: string; label: string }[]) => (
    <Field label={label} error={errors[name]}>
      <NativeSelect
        value={fields[name]}
        placeholder={name === 'id_afp' ? 'Sin comisión' : undefined}
        options={options}
        onChange={event => change(name, event.target.value)}
      />
    </Field>
  )
  // Badge text for a section: the total of the named fields in pesos. A total of 0 gives
  // undefined, so an untouched section shows no badge instead of "$0".
  const summed = (...names: Name[]) => {
    const total = sum(names.map(name => fields[name]))
    return total > 0 ? formatPesos(total) : undefined
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Calculadora de Sueldos"
          subtitle="Del bruto al líquido"
          icon={<Calculator />}
          actions={[
            {
              label: 'Limpiar',
              icon: <Eraser />,
              variant: 'outline',
              // Both halves are needed: setFields empties the form, clear removes the result and
              // the errors. With only the first, an old payslip would stand beside an empty form.
              onClick: () => {
                setFields(START)
                clear()
              },
            },
          ]}
        />
      }
    >
      <Head title="Calculadora de Sueldos - RRHH" />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <form
          noValidate
          className="flex flex-col gap-4"
          onSubmit={event => {
            // Stops the browser from submitting the form itself, which would load a new page and
            // drop the result.
            event.preventDefault()
            void submit()
          }}
        >
          <PayrollSection title="Sueldo" badge={summed('sueldo_base')}>
            {amount('sueldo_base', 'Sueldo base', true)}
            {choice('gratificacion', 'Gratificación', GRATIFICATIONS)}
            {amount('bonos', 'Bonos imponibles')}
          </PayrollSection>
          <PayrollSection title="Previsión">
            <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
              {choice(
                'id_afp',
                'AFP',
                afps.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
              )}
              {choice('sistema_salud', 'Salud', HEALTH_SYSTEMS)}
              {fields.sistema_salud === 'isapre' && amount('isapre_uf', 'Plan Isapre (UF)')}
              {amount('apv_monto', 'APV')}
              {choice('apv_regimen', 'Régimen del APV', SAVINGS_REGIMES)}
            </div>
          </PayrollSection>
          <PayrollSection
            title="Asignaciones no imponibles"
            defaultOpen={false}
            badge={summed('movilizacion', 'colacion', 'viatico', 'desgaste_herramientas')}
          >
            <div className="grid grid-cols-2 gap-4">
              {amount('movilizacion', 'Movilización')}
              {amount('colacion', 'Colación')}
              {amount('viatico', 'Viático')}
              {amount('desgaste_herramientas', 'Desgaste herramientas')}
            </div>
          </PayrollSection>
          <PayrollSection
            title="Horas extra"
            defaultOpen={false}
            badge={fields.horas_extra ? `${fields.horas_extra} hrs` : undefined}
          >
            <div className="grid grid-cols-2 gap-4">
              {amount('horas_extra', 'Cantidad')}
              {amount('horas_semanales', 'Horas semanales')}
            </div>
          </PayrollSection>
          {error && <Alert tone="error">{Object.values(errors)[0] ?? error}</Alert>}
          <SubmitButton busy={busy} busyText="Calculando...">
            <Calculator /> Calcular
          </SubmitButton>
        </form>
        <div ref={shown}>
          {result ? (
            <PayrollResultView resultado={result} />
          ) : (
            <div className="card max-lg:hidden">
              <EmptyState icon={Calculator} title="Escribe el sueldo base y calcula" />
            </div>
          )}
        </div>
      </div>
    </AppLayout>
  )
}
