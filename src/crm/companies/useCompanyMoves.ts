/*
 * Sends a company's new state as a PATCH, with each move passed through the same inOrder. The new
 * state is held over the sent rows only when the write was queued.
 */
import { usePendingChanges } from '@/crm/contacts/usePendingChanges'
import type { CrmCompany } from '@/crm/model/companies'
import { isDone } from '@/shell/forms/judgedWrite'
import { useInOrder } from '@/shell/forms/useInOrder'
import { write } from '@/shell/forms/write'

/** Companies change their state on the board. What waits for the connection shows already. */
export function useCompanyMoves(sent: CrmCompany[]) {
  const { rows, hold } = usePendingChanges(sent)
  const inOrder = useInOrder()
  // Resolves to what isDone says of the outcome, so the caller can tell whether the move
  // succeeded.
  const move = async (id: number, estado: string) => {
    const name = sent.find(company => company.id === id)?.nombre_empresa
    const options = { preserveScroll: true, queuedAs: { title: `Cambiar el estado de ${name}` } }
    const outcome = await inOrder(() =>
      write('PATCH', route('crm.empresas.change-estado', id), { estado }, options),
    )
    if (outcome.kind === 'queued') hold([id], { estado })
    return isDone(outcome)
  }
  return { rows, move }
}
