/*
 * Lists the guide's sections for editing, with a dialog to write one and a question before
 * deleting one. The rows are taken straight from the page's props and no copy is kept, so a saved
 * or deleted section shows in the table once new props arrive.
 */
import { Head } from '@inertiajs/react'
import { BookOpen, Plus } from 'lucide-react'
import { useState } from 'react'
import { SectionDialog } from '@/admin/guide/SectionDialog'
import { SectionIcon } from '@/admin/guide/sectionIcons'
import type { DocSection } from '@/admin/model/guide'
import { formatDateTime } from '@/lib/format'
import { fullName } from '@/lib/people'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { editAndDeleteColumn } from '@/shell/lists/editAndDeleteColumn'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

export default function DocumentacionAdmin({ secciones = [] }: { secciones?: DocSection[] }) {
  // Null means no dialog, 'new' an empty one, and a section the one being edited. A single value
  // keeps "open" and "which one" from contradicting each other.
  const [edited, setEdited] = useState<DocSection | 'new' | null>(null)
  // Waits twice, first for the person and then for the write. Without a yes it ends before any
  // request is made.
  const remove = async ({ id }: DocSection) => {
    const isSure = await ask({
      title: '¿Estás seguro de eliminar esta sección?',
      description: 'Esta acción no se puede deshacer.',
      variant: 'destructive',
    })
    if (!isSure) return
    const words = { success: 'Sección eliminada exitosamente', failed: 'Error al eliminar la sección' }
    await write('DELETE', route('documentacion.destroy', id), {}, words)
  }
  const columns: Column<DocSection>[] = [
    { key: 'orden', header: 'Orden', width: '5rem', phone: 'line', cell: ({ orden }) => orden },
    {
      key: 'seccion',
      header: 'Sección',
      phone: 'title',
      cell: ({ icono, titulo, slug }) => (
        <span className="flex items-center gap-2.5">
          <SectionIcon name={icono} className="size-4 shrink-0 text-muted-foreground" />
          <span className="min-w-0">
            <span className="block font-medium">{titulo}</span>
            <span className="text-muted-foreground text-sm">{slug}</span>
          </span>
        </span>
      ),
    },
    {
      key: 'estado',
      header: 'Estado',
      width: '7rem',
      cell: ({ activo }) => (
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
      ),
    },
    {
      key: 'cambio',
      header: 'Último cambio',
      // Without a known person the date is left out as well, and one dash stands for both.
      cell: ({ actualizado_por, updated_at }) =>
        actualizado_por ? (
          <span>
            <span className="block">{fullName(actualizado_por)}</span>
            <span className="text-muted-foreground text-sm">{formatDateTime(updated_at)}</span>
          </span>
        ) : (
          '-'
        ),
    },
    editAndDeleteColumn({
      // The row chosen for editing goes straight into setEdited, which opens the dialog below.
      of: ({ titulo }) => titulo,
      onEdit: setEdited,
      onDelete: remove,
    }),
  ]
  // The dialog is mounted only while something is edited, and its key differs by section, so its
  // form starts from that section's values and not from those of the one before. A new section is
  // offered the place after the highest: 1, 2 and 5 give 6, and gaps are not filled. The 0 covers
  // an empty list, where Math.max alone would return -Infinity; the offer is then 1.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Editar Documentación"
          subtitle="Las secciones de la guía del sistema"
          icon={<BookOpen />}
          actions={[
            backAction(route('documentacion.index')),
            { label: 'Nueva Sección', icon: <Plus />, onClick: () => setEdited('new') },
          ]}
        />
      }
    >
      <Head title="Editar Documentación" />
      <DataTable
        label="Secciones"
        rows={secciones}
        rowKey={({ id }) => id}
        columns={columns}
        empty={<EmptyState icon={BookOpen} title="La guía no tiene secciones" />}
      />
      {edited && (
        <SectionDialog
          key={edited === 'new' ? 'new' : edited.id}
          section={edited === 'new' ? undefined : edited}
          nextPlace={Math.max(0, ...secciones.map(({ orden }) => orden)) + 1}
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}
