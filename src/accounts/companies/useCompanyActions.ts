/*
 * Asks for confirmation, sends the change and, if the request was queued for lack of a connection,
 * shows its effect in the list at once. The shown list is local state tied to the server list it
 * was made from. Removal without a connection takes a path of its own: it skips the question and
 * also stores the shortened list and a pending entry.
 */
import { router } from '@inertiajs/react'
import { useState } from 'react'
import type { CompanyRow } from '@/accounts/companies/CompanyIndex.screen'
import type { PaginatedData } from '@/lib/page'
import { appendStored, writeStored } from '@/lib/storage'
import { forgetWhenSent } from '@/offline/queue/forgetWhenSent'
import { usePendingEntries } from '@/offline/queue/pendingEntries'
import { isQueued } from '@/offline/queue/queuedPage'
import { ask } from '@/ui/ask'
import type { Question } from '@/ui/ConfirmDialog'

type List = PaginatedData<CompanyRow>
type CompanyAction = 'desactivar' | 'reactivar' | 'eliminar'

const LIST = 'empresas_data'
const PENDING = 'pending_empresa_deletions'

const QUESTIONS: Record<CompanyAction, (name: string) => Question> = {
  desactivar: name => ({
    title: `¿Desactivar ${name}?`,
    description: 'Su gente dejará de poder entrar. Los datos se conservan y puedes reactivarla.',
    confirmText: 'Desactivar',
  }),
  reactivar: name => ({
    title: `¿Reactivar ${name}?`,
    description: 'Su gente podrá entrar otra vez.',
    confirmText: 'Reactivar',
  }),
  eliminar: name => ({
    title: `¿Eliminar ${name} definitivamente?`,
    description: 'Se borran la empresa y las cuentas de su gente. Esta acción no se puede deshacer.',
    confirmText: 'Eliminar',
    variant: 'destructive',
  }),
}

/** Deactivates, reactivates and deletes companies. `mayErase`: the viewer may delete them for good. */
export function useCompanyActions(sent: List | undefined, mayErase: boolean) {
  // `sent` is compared by identity. After a queued deactivation `held.list` has the row as
  // 'Inactivo', and it counts only while the page still holds the same `empresas` object.
  const [held, setHeld] = useState({ sent, list: sent })
  // A list that the server has sent since knows of the deletions.
  const list = held.sent === sent ? held.list : sent
  // Turns each stored entry back into its request. Only the id is read, and the type must stay
  // 'soft' to match what `removeLocally` sends.
  usePendingEntries(PENDING, ({ id }: { id: number }) => ({
    method: 'DELETE',
    url: route('empresas.destroy', id),
    data: { delete_type: 'soft' },
  }))

  const confirm = async (company: CompanyRow, action: CompanyAction) => {
    if (!(await ask(QUESTIONS[action](company.nombre_empresa)))) return
    if (action === 'reactivar')
      router.post(
        route('empresas.reactivar', company.id),
        {},
        { ...STAY, onSuccess: page => showQueued(page, company, 'Activo') },
      )
    else
      destroy(company, { delete_type: action === 'eliminar' ? 'hard' : 'soft' }, page =>
        showQueued(page, company, action === 'eliminar' ? null : 'Inactivo'),
      )
  }

  /** What waits for the connection stands in the list already: nobody does it twice. */
  const showQueued = (
    page: object,
    { id }: CompanyRow,
    estado_empresa: CompanyRow['estado_empresa'] | null,
  ) => {
    // An answer that was not queued changes nothing here and returns undefined, which
    // `removeLocally` takes as its sign to stop. A null state drops the row; any other state
    // replaces the one in it.
    if (!list || !isQueued(page)) return undefined
    const data = estado_empresa
      ? list.data.map(row => (row.id === id ? { ...row, estado_empresa } : row))
      : list.data.filter(row => row.id !== id)
    const shown = { ...list, data }
    setHeld({ sent, list: shown })
    return shown
  }

  /** Nobody was asked, so what goes out later is the deletion that can be undone. */
  const removeLocally = (company: CompanyRow) => {
    if (!list) return
    // `showQueued` already rules out answers that were not queued; the second check tells the type
    // checker that `page` has a `requestId`. The alert comes last because it blocks until
    // dismissed, and the stores should be written by then.
    destroy(company, { delete_type: 'soft' }, page => {
      const rest = showQueued(page, company, null)
      if (!rest || !isQueued(page)) return
      writeStored(LIST, rest)
      appendStored(PENDING, { id: company.id, timestamp: Date.now(), requestId: page.requestId })
      forgetWhenSent(page, LIST)
      alert('Empresa eliminada localmente. Se sincronizará cuando regrese la conexión.')
    })
  }
  return {
    list,
    confirm,
    // The connection is read at the click and not at render. Online, a viewer who may not delete
    // for good gets the question about deactivating instead.
    remove: (company: CompanyRow) => {
      if (!navigator.onLine) return removeLocally(company)
      void confirm(company, mayErase ? 'eliminar' : 'desactivar')
    },
  }
}

const STAY = { preserveScroll: true }

/**
 * Inertia's `delete` has no separate argument for data, unlike `post`, so the type of deletion
 * goes inside the options.
 */
const destroy = (
  { id }: CompanyRow,
  data: { delete_type: 'soft' | 'hard' },
  onSuccess?: (page: object) => void,
) => router.delete(route('empresas.destroy', id), { ...STAY, data, onSuccess })
