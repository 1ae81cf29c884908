/*
 * Shows the dynamic fields in one card per ticket type, with links to add and edit them and a
 * dialog to delete them. The server sends a flat list, which groupsOf sorts into cards on each
 * render. The chosen ticket type, when given, changes the wording and the target of the create
 * links but filters nothing here: whatever is in `campos` is shown. Deleting starts by putting a
 * field into `removed`, which opens the single dialog at the end of the page.
 */
import { Head } from '@inertiajs/react'
import { Plus, TextCursorInput } from 'lucide-react'
import { useState } from 'react'
import { FieldFacts } from '@/fieldservice/catalogue/fields/badges'
import { DeleteFieldDialog } from '@/fieldservice/catalogue/fields/DeleteFieldDialog'
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import { counted } from '@/lib/format'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The chosen type comes separately from the fields, so the page can name it even when it has no
 * fields yet.
 */
type TicketType = { id: number; nombre: string }
type CamposDinamicosIndexProps = {
  campos: DynamicFieldRecord[]
  tipoTicketPreseleccionado?: TicketType | null
}

/** By ticket type; a group is called as its first field says. */
function groupsOf(fields: DynamicFieldRecord[]) {
  // Fields keep their incoming order inside a group. With ticket types 7, 3, 7 for fields A, B, C
  // the map holds 7 with A and C, then 3 with B.
  const groups = new Map<number, { name: string; fields: DynamicFieldRecord[] }>()
  for (const field of fields) {
    const group = groups.get(field.tipo_ticket_id)
    // The first field of a type opens the group and names it. If that field comes without its
    // tipo_ticket the name is empty, and later fields do not fill it in.
    if (group) group.fields.push(field)
    else groups.set(field.tipo_ticket_id, { name: field.tipo_ticket?.nombre ?? '', fields: [field] })
  }
  // Ordered by ticket type id, as numbers and not by name: the 7 and 3 above come out as 3, 7. The
  // map's pairs are unpacked into a new array, so sorting leaves the input alone.
  return [...groups].sort(([one], [other]) => one - other)
}

export default function CamposDinamicosIndex(props: CamposDinamicosIndexProps) {
  const { campos, tipoTicketPreseleccionado: chosen } = props
  const empresa = useTenantId()
  // The field waiting for confirmation; null means that the dialog is closed. One dialog serves
  // all rows.
  const [removed, setRemoved] = useState<DynamicFieldRecord | null>(null)
  // With an id, the address carries the ticket type, as from a group's own button. Without one the
  // parameter is left out altogether. Base fields differ further down: they are listed but get no
  // edit or delete icons.
  const create = (tipo_ticket_id?: number) =>
    route('fieldservice.campos-dinamicos.create', { empresa, ...(tipo_ticket_id && { tipo_ticket_id }) })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Campos Dinámicos"
          subtitle={
            chosen ? `Campos para: ${chosen.nombre}` : 'Gestiona campos personalizados por tipo de ticket'
          }
          icon={<TextCursorInput />}
          backHref={route('fieldservice.configuracion.index', empresa)}
          actions={[{ label: 'Nuevo Campo', icon: <Plus />, href: create(chosen?.id) }]}
        />
      }
    >
      <Head title="Campos Dinámicos" />
      {campos.length === 0 && (
        <section className="card">
          <EmptyState
            icon={TextCursorInput}
            title="No hay campos dinámicos configurados"
            description={`Crea campos personalizados para ${chosen?.nombre ?? 'tus tipos de tickets'}`}
            action={<ButtonLink href={create(chosen?.id)}>Crear Primer Campo</ButtonLink>}
          />
        </section>
      )}
      {groupsOf(campos).map(([id, { name, fields }]) => (
        <section key={id} className="card" aria-label={name}>
          <header className="flex min-h-11 flex-wrap items-center gap-2.5 border-border border-b px-4 py-2">
            <h2 className="font-semibold">{name}</h2>
            <Badge icon={null}>{counted(fields.length, 'campo')}</Badge>
            <ButtonLink variant="outline" size="small" className="ml-auto" href={create(id)}>
              <Plus aria-hidden />
              Agregar Campo
            </ButtonLink>
          </header>
          <ul className="divide-y divide-border">
            {fields.map(field => (
              <li key={field.id} className="flex items-center gap-3 px-4 py-3">
                <FieldFacts field={field} showMoment />
                {!field.es_campo_base && (
                  <div className="flex">
                    <EditAndDeleteIcons
                      of={field.etiqueta}
                      edit={route('fieldservice.campos-dinamicos.edit', {
                        empresa,
                        camposDinamico: field.id,
                      })}
                      onDelete={() => setRemoved(field)}
                    />
                  </div>
                )}
              </li>
            ))}
          </ul>
        </section>
      ))}
      <DeleteFieldDialog field={removed} onClose={() => setRemoved(null)} />
    </AppLayout>
  )
}
