/*
 * Shows one useful link with its category, description, address and details, and offers to open,
 * edit or delete it. The address is used in two ways: the button to open it depends on what
 * `webAddress` makes of it, while the URL box passes the stored text to `OutsideLink` whatever the
 * result. Editing is reached from the header and again from the foot of the page, both under
 * `canEdit`. Deleting goes through `deleteRecord`, which receives the route, the question and the
 * warning.
 */
import { Head } from '@inertiajs/react'
import { ExternalLink, Link as LinkIcon, Pencil, Trash2 } from 'lucide-react'
import { deleteRecord } from '@/hr/deleteRecord'
import { linkTint, type UsefulLinkRecord } from '@/hr/model/links'
import { TINTS } from '@/hr/model/tints'
import { dateAs } from '@/lib/dates'
import { fullName } from '@/lib/people'
import { webAddress } from '@/lib/webAddress'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink, buttonClass } from '@/ui/Button'
import { Facts } from '@/ui/Facts'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * Both permissions count as refused when they are absent. With neither, the row of buttons at the
 * foot isn't drawn at all.
 */
type LinkShowProps = { link: UsefulLinkRecord; canEdit?: boolean; canDelete?: boolean }

export default function LinkShow({ link, canEdit = false, canDelete = false }: LinkShowProps) {
  // `orden` may be 0, which is a real position: it is compared with null and undefined below, so 0
  // shows as '0', where a plain truth test would drop it. `abrir_nueva_ventana` steers both the
  // anchor's `target` and the text after 'Abre en: ', so the two agree; a missing value means the
  // same window.
  const { id, titulo, descripcion, url, categoria, orden, autor, abrir_nueva_ventana } = link
  // Null or empty leaves out the 'Ir al enlace' button; the rest of the page stays as it is.
  const target = webAddress(url)
  // Shared by the header's action and the button at the foot, so both lead to the same form.
  const edit = route('rrhh.links.edit', id)
  return (
    <AppLayout
      header={
        <PageHeader
          title={titulo}
          subtitle="Detalle del link"
          icon={<LinkIcon />}
          actions={[
            backAction(route('rrhh.links.index')),
            ...(canEdit ? [{ label: 'Editar', icon: <Pencil />, href: edit }] : []),
          ]}
        />
      }
    >
      <Head title={`${titulo} - Links RRHH`} />
      <section className="card flex max-w-3xl flex-col gap-5 p-4 phone:p-6">
        <header className="flex flex-wrap items-center gap-3">
          <div className="mr-auto flex min-w-0 flex-col items-start gap-2">
            <h1 className="wrap-anywhere font-semibold text-2xl">{titulo}</h1>
            <span className="flex gap-1.5">
              <Badge icon={null} look={TINTS[linkTint(categoria)]}>
                {categoria}
              </Badge>
              {link.activo === false && <Badge tone="error">Inactivo</Badge>}
            </span>
          </div>
          {target && (
            <a
              href={target}
              target={abrir_nueva_ventana ? '_blank' : undefined}
              rel="noopener noreferrer"
              className={buttonClass({})}
            >
              <ExternalLink /> Ir al enlace
            </a>
          )}
        </header>
        {descripcion && (
          <div>
            <h2 className="font-semibold">Descripción</h2>
            <p className="whitespace-pre-line">{descripcion}</p>
          </div>
        )}
        <div className="rounded-md bg-muted p-3">
          <h2 className="font-semibold">URL</h2>
          <OutsideLink address={url} />
        </div>
        <Facts
          facts={[
            ['Orden: ', orden === null || orden === undefined ? false : String(orden)],
            ['Creado por: ', autor ? fullName(autor) : false],
            ['Fecha: ', dateAs('05 de mayo de 2025', link.created_at, { empty: '' })],
            ['Abre en: ', abrir_nueva_ventana ? 'Nueva ventana' : 'Misma ventana'],
          ]}
        />
      </section>
      {(canEdit || canDelete) && (
        <div className="flex flex-wrap gap-2">
          {canEdit && (
            <ButtonLink variant="outline" href={edit}>
              <Pencil /> Editar link
            </ButtonLink>
          )}
          {canDelete && (
            <Button
              variant="destructive"
              onClick={() =>
                void deleteRecord(
                  route('rrhh.links.destroy', id),
                  '¿Eliminar link?',
                  `Esta acción eliminará permanentemente el link "${titulo}".`,
                )
              }
            >
              <Trash2 /> Eliminar
            </Button>
          )}
        </div>
      )}
    </AppLayout>
  )
}
