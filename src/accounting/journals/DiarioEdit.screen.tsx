/*
 * The page for changing a journal: it gives DiarioForm the record, which fills the fields and
 * makes the form send a PUT.
 */
import { DiarioForm } from '@/accounting/journals/DiarioForm'
import type { AccountOption } from '@/accounting/model/accounts'
import type { AccountingJournalRecord } from '@/accounting/model/journals'

type DiarioEditProps = { diario: AccountingJournalRecord; cuentas?: AccountOption[] }

export default function DiarioEdit({ diario, cuentas }: DiarioEditProps) {
  // Back and cancel lead to this journal's page, not to the list.
  return (
    <DiarioForm
      diario={diario}
      cuentas={cuentas}
      title={`Editar Diario «${diario.codigo}»`}
      subtitle={diario.nombre}
      tab={`Editar Diario ${diario.codigo}`}
      backHref={route('contabilidad.diarios.show', diario.id)}
      submitText="Actualizar Diario"
    />
  )
}
