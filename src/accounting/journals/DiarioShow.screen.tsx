/*
 * Shows one journal: its name and type in the header, its settings as a list of facts, and a table
 * of the entries passed in. The journal holds only the ids of its default accounts, so their codes
 * and names are looked up in the accounts that come along with it. Nothing is changed here;
 * editing is a link to another page.
 */
import { Head } from '@inertiajs/react'
import { BookMarked, Pencil } from 'lucide-react'
import { EntriesTable } from '@/accounting/entries/EntriesTable'
import type { AccountOption } from '@/accounting/model/accounts'
import type { JournalEntryRecord } from '@/accounting/model/entries'
import { type AccountingJournalRecord, journalTypes } from '@/accounting/model/journals'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type DiarioShowProps = {
  diario: AccountingJournalRecord
  /** Those that the journal names. */
  cuentas: AccountOption[]
  /**
   * Shown as they come, with no sorting or cutting here.
   */
  asientos: JournalEntryRecord[]
}

export default function DiarioShow({ diario, cuentas, asientos }: DiarioShowProps) {
  // Gives "code - name" for an id. The result is undefined when the journal has no such account or
  // when the id isn't in cuentas, so the list has to hold each account the journal refers to.
  const accountOf = (id?: number | null) => {
    const account = cuentas.find(account => account.id === id)
    return account && `${account.codigo} - ${account.nombre}`
  }
  // The next number is joined to the prefix and padded to four digits: VTA- and 7 show as
  // VTA-0007. A longer number such as 12345 stays whole, since padding never cuts.
  return (
    <AppLayout
      header={
        <PageHeader
          title={diario.nombre}
          icon={<BookMarked />}
          badge={<StatusBadge of={journalTypes} value={diario.tipo} />}
          actions={[
            backAction(route('contabilidad.diarios.index')),
            { label: 'Editar', icon: <Pencil />, href: route('contabilidad.diarios.edit', diario.id) },
          ]}
        />
      }
    >
      <Head title={diario.nombre} />
      <Card title="Diario">
        <Facts
          facts={[
            ['Código', diario.codigo],
            ['Descripción', diario.descripcion || false],
            ['Estado', diario.activo ? 'En uso' : 'Fuera de uso'],
            [
              'Próximo número',
              `${diario.prefijo_secuencia ?? ''}${String(diario.siguiente_numero).padStart(4, '0')}`,
            ],
            ['Cuenta débito', accountOf(diario.cuenta_debito_defecto_id)],
            ['Cuenta crédito', accountOf(diario.cuenta_credito_defecto_id)],
            ['Cuenta suspensa', accountOf(diario.cuenta_suspensa_id)],
          ]}
        />
      </Card>
      <section className="flex flex-col gap-2">
        <h3 className="font-semibold">Últimos asientos</h3>
        <EntriesTable entries={asientos} empty="Este diario todavía no tiene asientos." />
      </section>
    </AppLayout>
  )
}
