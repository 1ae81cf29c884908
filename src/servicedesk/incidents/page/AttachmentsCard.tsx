/*
 * Lists an incident's files and lets an editor add or delete them. The list is read straight from
 * the `incidente` prop with no copy in state, so a change shows once the parent passes a newer
 * record. Deleting asks first and writes directly, while adding goes through a dialog with its own
 * form.
 */
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import type { IncidentFile, IncidentRecord } from '@/servicedesk/model/incident'
import { FileCard } from '@/shell/files/FileCard'
import { FilesField } from '@/shell/files/FilesField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'

/** Files that somebody added to the incident. */
export function AttachmentsCard({ incidente, canEdit }: { incidente: IncidentRecord; canEdit: boolean }) {
  const [isAdding, setAdding] = useState(false)
  const files = incidente.adjuntos ?? []
  // Reaches a file's card only when `canEdit` holds; otherwise `onRemove` is undefined.
  const remove = async ({ id }: IncidentFile) => {
    const isMeant = await ask({
      title: '¿Estás seguro?',
      description: 'Esta acción eliminará el archivo de forma permanente.',
      variant: 'destructive',
    })
    // The route takes the incident's id first, then the file's.
    if (isMeant) await write('DELETE', route('qpl.incidentes.adjuntos.delete', [incidente.id, id]))
  }
  return (
    <Card
      title="Archivos"
      action={canEdit && <CardAction onClick={() => setAdding(true)}>Agregar archivo</CardAction>}
      empty={files.length === 0 && 'Sin archivos'}
    >
      <ul className="flex flex-col gap-2 empty:hidden">
        {files.map(file => (
          <li key={file.id}>
            <FileCard
              name={file.nombre}
              size={file.tamano}
              stored={file.path}
              note={formatDateTime(file.created_at)}
              onRemove={canEdit ? () => void remove(file) : undefined}
            />
          </li>
        ))}
      </ul>
      <AttachmentModal isOpen={isAdding} onClose={() => setAdding(false)} incidenteId={incidente.id} />
    </Card>
  )
}

type AttachmentModalProps = { isOpen: boolean; onClose: () => void; incidenteId: number }

/**
 * The cast widens the type: a bare `null` would leave no room for a `File` later.
 */
const EMPTY = { archivo: null as File | null }

function AttachmentModal({ isOpen, onClose, incidenteId }: AttachmentModalProps) {
  const form = useDialogForm(isOpen, () => EMPTY)
  // Holds one file at most. `onChange` takes the first of the list and turns an empty list into
  // null, which disables the submit button again.
  const { archivo } = form.fields
  const submit = async () => {
    // After a failed upload the chosen file stays in the form, so it can be sent again without
    // another pick.
    if (!isDone(await form.send('POST', route('qpl.incidentes.adjuntos.upload', incidenteId)))) return
    onClose()
    form.reset(EMPTY)
  }
  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title="Agregar archivo"
      submitText="Agregar archivo"
      busyText="Subiendo..."
      busy={form.busy}
      disabled={!archivo}
      onSubmit={submit}
    >
      <FilesField
        label="Archivo"
        maxMB={10}
        most={1}
        files={archivo ? [archivo] : []}
        error={form.errors.archivo}
        disabled={form.busy}
        onChange={([file = null]) => form.change({ archivo: file })}
      />
    </FormDialog>
  )
}
