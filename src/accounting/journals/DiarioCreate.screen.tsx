/*
 * The page for a new journal: it gives DiarioForm no diario, so the form starts with default
 * values and sends a POST.
 */
import { DiarioForm } from '@/accounting/journals/DiarioForm'
import type { AccountOption } from '@/accounting/model/accounts'

export default function DiarioCreate({ cuentas }: { cuentas?: AccountOption[] }) {
  return (
    <DiarioForm
      cuentas={cuentas}
      title="Nuevo Diario Contable"
      subtitle="Crear un libro diario para clasificar asientos"
      tab="Nuevo Diario Contable"
      backHref={route('contabilidad.diarios.index')}
      submitText="Crear Diario"
    />
  )
}
