/*
 * Renders the page that lists the GitHub repositories linked to the application, with actions to
 * add, edit and delete a link. The rows come in as page props and pass through `useDeletion`,
 * which returns both the list to show and the function that removes a row. Editing and creating
 * share one dialog, opened through the `edited` state.
 */
import { Head } from '@inertiajs/react'
import { GitBranch, Plus } from 'lucide-react'
import { useState } from 'react'
import { RepositoryDialog } from '@/admin/repositories/RepositoryDialog'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { editAndDeleteColumn } from '@/shell/lists/editAndDeleteColumn'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'

/**
 * One linked repository as the page receives it. The default milestone and user come twice: as ids
 * for the dialog's selects and as `hito` and `usuario` texts for the table. A null `branch_filter`
 * means that all branches are followed.
 */
export type Repository = {
  id: number
  repositorio: string
  token_acceso: string
  branch_filter: string[] | null
  hito_default_id: number | null
  usuario_default_id: number | null
  activo: boolean
  hito: string | null
  usuario: string | null
}
/**
 * An id with its name, the shape shared by the milestone and user lists that the dialog offers.
 */
export type Choice = { id: number; nombre: string }

/**
 * All three are optional and default to empty arrays in the component, so the table and the
 * dialog's selects can render when a prop is absent.
 */
type GithubIntegracionesProps = { integraciones?: Repository[]; hitos?: Choice[]; usuarios?: Choice[] }

export default function GithubIntegraciones({
  integraciones = [],
  hitos = [],
  usuarios = [],
}: GithubIntegracionesProps) {
  // Null for no dialog, 'new' for an empty one, or the row to edit. The dialog's `key` is taken
  // from it, so opening another row starts with that row's values.
  const [edited, setEdited] = useState<Repository | 'new' | null>(null)
  // The table reads `list.data` from here rather than `integraciones`, so it shows the list as the
  // hook gives it. The callbacks supply the route, the question naming the repository, and the
  // note that the repository itself isn't touched.
  const { list, remove } = useDeletion(
    { data: integraciones },
    {
      address: id => route('admin.github-integraciones.destroy', id),
      question: ({ repositorio }: Repository) => `¿Eliminar la integración con ${repositorio}?`,
      description: () => 'El repositorio queda como está; solo deja de seguirse desde aquí.',
    },
  )
  // The edit column passes `setEdited` directly, so choosing edit on a row stores that whole row
  // and thereby opens the dialog with it.
  const columns: Column<Repository>[] = [
    {
      key: 'repositorio',
      header: 'Repositorio',
      phone: 'title',
      cell: ({ repositorio }) => <b>{repositorio}</b>,
    },
    {
      key: 'ramas',
      header: 'Ramas',
      // `||` covers both ways of having no filter: null gives undefined and an empty array joins
      // to '', and each is shown as 'Todas'. `['main', 'dev']` is shown as 'main, dev'.
      cell: ({ branch_filter }) => branch_filter?.join(', ') || 'Todas',
    },
    { key: 'hito', header: 'Hito por defecto', cell: ({ hito }) => hito ?? '—' },
    { key: 'usuario', header: 'Usuario por defecto', cell: ({ usuario }) => usuario ?? '—' },
    {
      key: 'activo',
      header: 'Estado',
      cell: ({ activo }) => (
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activa' : 'Inactiva'}</Badge>
      ),
    },
    editAndDeleteColumn({
      of: ({ repositorio }) => repositorio,
      onEdit: setEdited,
      onDelete: remove,
    }),
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Repositorios"
          subtitle="Los cambios de GitHub llegan a los hitos de los proyectos"
          icon={<GitBranch />}
          actions={[{ label: 'Nueva Integración', icon: <Plus />, onClick: () => setEdited('new') }]}
        />
      }
    >
      <Head title="Repositorios" />
      <DataTable
        label="Repositorios"
        rows={list.data}
        rowKey={({ id }) => id}
        columns={columns}
        empty={
          <EmptyList
            icon={GitBranch}
            none="No hay repositorios vinculados"
            purpose="Vincula un repositorio para que sus cambios lleguen a los hitos de tus proyectos."
          />
        }
      />
      {edited && (
        <RepositoryDialog
          key={edited === 'new' ? 'new' : edited.id}
          repository={edited === 'new' ? undefined : edited}
          milestones={hitos}
          people={usuarios}
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}
