/*
 * Builds the index page of one settings collection, with its header actions, its rows and a pager.
 * The routes prefix is completed here with create, edit and destroy, so 'crm.etapas' leads to
 * 'crm.etapas.destroy'. SettingRows draws the entries and hands a row back when its delete button
 * is pressed. That starts remove, which checks the connection, asks, checks again and only then
 * writes.
 */
import { Head } from '@inertiajs/react'
import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { type SettingColumn, SettingRows } from '@/crm/settings/SettingRows'
import type { LinkedData } from '@/lib/page'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { LinkPager } from '@/shell/lists/LinkPager'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type SettingListProps<Row> = {
  title: string
  subtitle: string
  /** The family of its routes: `crm.etapas`. */
  routes: string
  isOnline: boolean
  /**
   * One page of entries: its data goes to the rows and the whole object to the pager. The id of a
   * row completes its routes, and nombre names it in the labels of its buttons.
   */
  rows: LinkedData<Row>
  columns: SettingColumn<Row>[]
  card: (row: Row) => ReactNode
  createText: string
  emptyText: string
  /** Before a deletion. */
  question: (row: Row) => { title: string; description: string }
}

const OFFLINE = 'No se puede eliminar en modo offline.'

/** A list that deals draw on. Without a connection it can only be read. */
export function SettingList<Row extends { id: number; nombre: string }>(props: SettingListProps<Row>) {
  const { title, subtitle, routes, isOnline, rows, columns, card, createText, emptyText, question } = props

  const user = useUser()
  // The same width at which SettingRows changes to cards, so the short button text and the cards
  // appear together.
  const isPhone = useMediaQuery('(width < 48rem)')

  const remove = async (row: Row) => {
    // Asks the browser at the moment of the click, since isOnline is only as fresh as the last
    // render.
    if (!navigator.onLine) return alert(OFFLINE)
    if (!(await ask({ ...question(row), confirmText: 'Eliminar', variant: 'destructive' }))) return
    // It would wait in the queue, and nobody here expects that.
    if (!navigator.onLine) return alert(OFFLINE)
    // The route names the entry, so the body stays empty. Keeping the scroll position leaves the
    // user at the place in the list where the entry was.
    await write('DELETE', route(`${routes}.destroy`, row.id), {}, { preserveScroll: true })
  }

  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          badge={<ConnectionBadge isOnline={isOnline} online="Online" offline="Offline" />}
          actions={
            isOnline
              ? [
                  ...(can(user, 'ver crm negocios')
                    ? [backAction(route('crm.deals.index'), 'Volver a Negocios')]
                    : []),
                  { label: isPhone ? 'Nueva' : createText, icon: <Plus />, href: route(`${routes}.create`) },
                ]
              : []
          }
        />
      }
    >
      <Head title={title} />
      <SettingRows
        label={title}
        rows={rows.data}
        columns={columns}
        card={card}
        emptyText={emptyText}
        editHref={({ id }) => route(`${routes}.edit`, id)}
        onDelete={row => void remove(row)}
        disabled={!isOnline}
      />
      <LinkPager data={rows} />
    </AppLayout>
  )
}
