/*
 * Lists the places where attendance is marked, and lets the user create, edit, delete and renew
 * them or copy the link to be printed as a QR code. The search goes through `useServerList`, and
 * the cards and the pagination draw the list that `useDeletion` hands back, not the prop. One
 * dialog serves new and existing points: the page remembers which point was chosen and,
 * separately, whether the dialog is open. Copying and renewing work on one card and touch none of
 * the page's state.
 */
import { Head } from '@inertiajs/react'
import { Link2, MapPin, Plus, QrCode, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { useHelp } from '@/hr/attendance/HelpSheet'
import type { QrCheckInPoint } from '@/hr/model/attendance'
import { copyText } from '@/lib/device/copyText'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

type QrUbicacionesProps = { ubicaciones: PaginatedData<QrCheckInPoint>; filters: Filters }

/**
 * Pairs of a term and its explanation. `as const` keeps each one a tuple of two; without it they
 * would widen to string arrays of any length.
 */
const HELP = [
  ['El enlace', 'Imprímelo como código QR en el lugar: quien lo abre marca su asistencia ahí.'],
  ['Renovar', 'Crea un enlace nuevo. El anterior deja de servir, aunque esté impreso.'],
  ['Inactiva', 'El enlace no indica el lugar mientras la ubicación esté inactiva.'],
] as const

/**
 * The link carries the point's `codigo` and not its id, in the `punto` parameter of the attendance
 * page.
 */
async function copyLink({ codigo }: QrCheckInPoint) {
  const address = route('mi-panel.mi-asistencia.index', { punto: codigo })
  // Resolved against the present address, so that the link is absolute even where `route` gives a
  // bare path: a printed code has no page to be relative to. Success and failure are both handled
  // here, so the caller can let the promise go.
  await copyText(new URL(address, location.href).href).then(
    () => appToast.success('Enlace copiado'),
    () => appToast.error('No se pudo copiar el enlace'),
  )
}

/**
 * Asks before it calls, because renewing makes links that are already printed useless. Unless the
 * user agrees, nothing is sent.
 */
async function renew({ id, nombre }: QrCheckInPoint) {
  const isSure = await ask({
    title: `¿Renovar el código de ${nombre}?`,
    description: 'El enlace actual dejará de servir, también donde esté impreso.',
    confirmText: 'Renovar',
  })
  // The body is empty because the id in the address says which point is meant; the new code isn't
  // chosen here.
  if (isSure) await write('POST', route('rrhh.qr-ubicaciones.renovar', id), {})
}

export default function QrUbicaciones({ ubicaciones, filters }: QrUbicacionesProps) {
  // `only` names the props that a changed search has to bring anew: the rows, and the filters that
  // go with them.
  const list = useServerList(route('rrhh.qr-ubicaciones.index'), filters, {
    only: ['ubicaciones', 'filters'],
  })
  const help = useHelp('Puntos de marcación', HELP)
  // Stays set after the dialog is closed, as `isOpen` alone decides whether it shows. The title
  // therefore doesn't jump from editing to creating while the dialog goes away.
  const [edited, setEdited] = useState<QrCheckInPoint>()
  const [isOpen, setOpen] = useState(false)
  const { list: shown, remove } = useDeletion(ubicaciones, {
    address: id => route('rrhh.qr-ubicaciones.destroy', id),
    question: ({ nombre }: QrCheckInPoint) => `¿Eliminar el punto ${nombre}?`,
    description: () => 'Su enlace dejará de servir.',
  })
  // Without a point the dialog creates one. `edited` is set in that case too, to undefined;
  // otherwise 'Nuevo Punto' after an edit would open the point edited before.
  const open = (point?: QrCheckInPoint) => {
    setEdited(point)
    setOpen(true)
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Puntos QR"
          subtitle="Lugares donde se marca la asistencia"
          icon={<QrCode />}
          actions={[help.action, { label: 'Nuevo Punto', icon: <Plus />, onClick: () => open() }]}
        />
      }
    >
      <Head title="Puntos QR - RRHH" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar punto..." />
      </ListFilters>
      {shown.data.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={QrCode}
            isFiltered={list.isFiltered}
            notFound="Ningún punto coincide"
            none="Todavía no hay puntos"
            purpose="Un punto QR es un lugar donde tu gente marca su asistencia."
          />
        </div>
      ) : (
        <ul className="grid grid-cols-1 gap-4 phone:grid-cols-2 xl:grid-cols-3">
          {shown.data.map(point => (
            <li key={point.id} className="card flex flex-col gap-2 p-4">
              <div className="flex items-start justify-between gap-2">
                <h3 className="wrap-anywhere min-w-0 font-semibold">{point.nombre}</h3>
                {point.activo ? (
                  <Badge tone="success">Activa</Badge>
                ) : (
                  <Badge look="border border-border text-muted-foreground">Inactiva</Badge>
                )}
              </div>
              {point.lugar && (
                <p className="flex gap-1.5 text-muted-foreground">
                  <MapPin className="mt-0.5 size-4 shrink-0" aria-hidden /> {point.lugar}
                </p>
              )}
              {point.descripcion && <p className="line-clamp-3">{point.descripcion}</p>}
              <div className="mt-auto flex items-center gap-1 pt-2">
                <Button variant="outline" className="mr-auto" onClick={() => void copyLink(point)}>
                  <Link2 /> Copiar enlace
                </Button>
                <IconButton name={`Renovar el código de ${point.nombre}`} onClick={() => void renew(point)}>
                  <RefreshCw />
                </IconButton>
                <EditAndDeleteIcons
                  of={point.nombre}
                  edit={() => open(point)}
                  onDelete={() => void remove(point)}
                />
              </div>
            </li>
          ))}
        </ul>
      )}
      <Pagination data={shown} />
      <PointDialog open={isOpen} onClose={() => setOpen(false)} point={edited} />
      {help.sheet}
    </AppLayout>
  )
}

type IconButtonProps = { name: string; onClick: () => void; children: React.ReactNode }
/**
 * An icon has no text of its own, so `name` serves both as the label for screen readers and as the
 * tooltip. It should therefore name the point too, as many cards show the same icon.
 */
const IconButton = ({ name, onClick, children }: IconButtonProps) => (
  <Button variant="ghost" size="icon" aria-label={name} title={name} onClick={onClick}>
    {children}
  </Button>
)

/**
 * A missing `point` means a new one; that decides the title, the method and address of the call,
 * and whether the form is emptied afterwards.
 */
type PointDialogProps = { open: boolean; onClose: () => void; point?: QrCheckInPoint }

/**
 * Stays mounted while it is closed and serves one point after another, so the form has to be told
 * whose values it holds and whether it is shown.
 */
function PointDialog({ open, onClose, point }: PointDialogProps) {
  // Missing texts become empty strings, because a controlled input needs a string. A new point
  // starts active, and `??` keeps a stored `false`, which `||` would turn into true. `of` tells
  // the forms apart: the id for an existing point, and one shared name, 'nuevo', for those still
  // to be created.
  const form = useWriteForm(
    () => ({
      nombre: point?.nombre ?? '',
      lugar: point?.lugar ?? '',
      descripcion: point?.descripcion ?? '',
      activo: point?.activo ?? true,
    }),
    { of: point?.id ?? 'nuevo', isShown: open, isEdit: point !== undefined },
  )
  const { fields, errors, change, send, busy, reset } = form
  const submit = async () => {
    const outcome = point
      ? await send('PUT', route('rrhh.qr-ubicaciones.update', point.id))
      : await send('POST', route('rrhh.qr-ubicaciones.store'))
    // Any other outcome leaves the dialog open with what was typed, so the user can correct the
    // fields and send again.
    if (!isDone(outcome)) return
    // New points all share the name 'nuevo', so without this the next one could begin with the
    // values just saved. An edited point has its own id and needs no emptying.
    if (!point) reset()
    onClose()
  }
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={point ? 'Editar punto' : 'Nuevo punto'}
      submitText="Guardar"
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Lugar" error={errors.lugar}>
        <Input
          value={fields.lugar}
          placeholder="Recepción, bodega..."
          onChange={event => change({ lugar: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <SwitchField
        label="Activa"
        checked={fields.activo}
        error={errors.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </FormDialog>
  )
}
