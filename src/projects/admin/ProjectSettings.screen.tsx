/*
 * Draws the project settings page, with custom fields on one tab and the two project catalogues on
 * the other. The chosen tab is local state and the other tab's content is unmounted, so anything
 * held inside it is gone after a switch. The custom field list keeps one value that decides both
 * whether its dialog is there and which field it starts from. The lists are drawn straight from
 * the props, with no copy kept in state.
 */
import { Head } from '@inertiajs/react'
import { Plus, Settings, SlidersHorizontal, Tag } from 'lucide-react'
import { useState } from 'react'
import { CampoPersonalizadoDialog } from '@/projects/admin/CampoPersonalizadoDialog'
import { CatalogueValues } from '@/projects/admin/CatalogoSelect'
import { CATALOGUES } from '@/projects/admin/catalogues'
import type { ProjectCustomField } from '@/projects/model/fields'
import type { ProjectCatalogValue } from '@/projects/model/projects'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'

type ProjectSettingsProps = {
  tipos: ProjectCatalogValue[]
  categorias: ProjectCatalogValue[]
  campos: ProjectCustomField[]
  /**
   * Label to show for each field type, keyed by the value found in tipo_campo. A type without an
   * entry is shown under its raw key.
   */
  tiposCampo: Record<string, string>
}

export default function ProjectSettings({ tipos, categorias, campos, tiposCampo }: ProjectSettingsProps) {
  // The page opens on the fields. Any value other than 'campos' draws the catalogues, so a third
  // tab would need a branch of its own below.
  const [tab, setTab] = useState('campos')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración de Proyectos"
          subtitle="Lo que tu empresa anota en sus proyectos"
          icon={<Settings />}
          tabs={{
            value: tab,
            onChange: setTab,
            items: [
              { value: 'campos', label: 'Campos', icon: <SlidersHorizontal /> },
              { value: 'catalogos', label: 'Catálogos', icon: <Tag /> },
            ],
          }}
        />
      }
    >
      <Head title="Configuración de Proyectos" />
      {tab === 'campos' ? (
        <CustomFieldList campos={campos} tiposCampo={tiposCampo} />
      ) : (
        <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
          <Card title="Tipos de proyecto">
            <CatalogueValues {...CATALOGUES.tipo} items={tipos} />
          </Card>
          <Card title="Categorías">
            <CatalogueValues {...CATALOGUES.categoria} items={categorias} />
          </Card>
        </div>
      )}
    </AppLayout>
  )
}

function CustomFieldList({ campos, tiposCampo }: Pick<ProjectSettingsProps, 'campos' | 'tiposCampo'>) {
  // Undefined means no dialog, 'new' means a blank one, and a field means that this field is being
  // edited.
  const [edited, setEdited] = useState<ProjectCustomField | 'new'>()
  // The fields are wrapped as { data } because that is the shape the hook takes. The list below is
  // drawn from campos itself, so just the remove function is picked here.
  const { remove } = useDeletion(
    { data: campos },
    {
      address: id => route('proyectos.config.campos.destroy', id),
      question: ({ nombre_campo }: ProjectCustomField) => `¿Eliminar el campo "${nombre_campo}"?`,
    },
  )
  // One button for two places that exclude each other: the card's header when there are fields,
  // the empty state when there are none.
  const add = (
    <Button onClick={() => setEdited('new')}>
      <Plus /> Nuevo campo
    </Button>
  )
  // The second line of a field shows its option labels, so options A and B read "A, B"; without
  // options the join gives an empty string and the description takes its place. The dialog's key
  // differs between a new field and each id, which makes React build it afresh instead of carrying
  // typed values over to another field. Its onOpenChange acts on closing alone.
  return (
    <Card title="Campos personalizados" action={campos.length > 0 && add}>
      {campos.length === 0 && (
        <EmptyState
          icon={SlidersHorizontal}
          title="No hay campos personalizados"
          description="Aparecen en el formulario de todos los proyectos."
          action={add}
        />
      )}
      <ul className="flex flex-col divide-y divide-border">
        {campos.map(field => (
          <li key={field.id} className="flex items-center gap-3 py-2.5">
            <div className="min-w-0 flex-1">
              <p className="flex flex-wrap items-center gap-2">
                <span className="font-medium">{field.nombre_campo}</span>
                <Badge icon={null}>{tiposCampo[field.tipo_campo] ?? field.tipo_campo}</Badge>
                {field.requerido && <Badge tone="warning">Requerido</Badge>}
              </p>
              <p className="truncate text-muted-foreground">
                {field.opciones.map(({ label }) => label).join(', ') || field.descripcion}
              </p>
            </div>
            <EditAndDeleteIcons
              of={field.nombre_campo}
              edit={() => setEdited(field)}
              onDelete={() => void remove(field)}
            />
          </li>
        ))}
      </ul>
      {edited && (
        <CampoPersonalizadoDialog
          open
          key={edited === 'new' ? 'new' : edited.id}
          field={edited === 'new' ? undefined : edited}
          tiposCampo={tiposCampo}
          onOpenChange={open => open || setEdited(undefined)}
        />
      )}
    </Card>
  )
}
