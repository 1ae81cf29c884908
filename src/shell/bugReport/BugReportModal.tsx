/*
 * Collects a title, a description and an optional screenshot, and posts them with the page address
 * and browser name taken when the dialog was mounted. The outer component mounts the dialog only
 * while it is open, so each opening reads the address afresh. The text, the file and the field
 * errors live in useWriteForm, and a finished send or a dismissal leads back to the parent through
 * onClose.
 */
import { Info } from 'lucide-react'
import { useState } from 'react'
import { withoutSecrets } from '@/offline/queue/sensitive'
import { browserName } from '@/shell/bugReport/browserName'
import { PhotoField } from '@/shell/files/PhotoField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, Textarea } from '@/ui/Field'

/**
 * Serves as the placeholder of the description, so its line breaks show in the textarea and it
 * vanishes once something is typed.
 */
const HINTS = `Describe el problema en detalle:
- ¿Qué estabas haciendo?
- ¿Qué esperabas que pasara?
- ¿Qué pasó en realidad?
- ¿Puedes reproducirlo?`

type BugReportModalProps = { isOpen: boolean; onClose: () => void }

/** Lets any user report a fault, with the page it happened on. */
export function BugReportModal({ isOpen, onClose }: BugReportModalProps) {
  // Unmounting on close is what lets the address below be taken anew next time; keeping the dialog
  // mounted would hold on to the first page's.
  return isOpen && <ReportDialog onClose={onClose} />
}

/**
 * The keys double as the names in the request body and the names under which errors are looked up,
 * so renaming one changes both.
 */
type Report = { titulo: string; descripcion: string; captura: File | null }
const EMPTY: Report = { titulo: '', descripcion: '', captura: null }

function ReportDialog({ onClose }: { onClose: () => void }) {
  const { fields, errors, change, send, busy, reset } = useWriteForm(EMPTY)
  // The initialiser runs once per mount, so rendering again keeps the same address. The whole
  // filtered address is sent, while the note at the bottom shows just its path, and new URL needs
  // it to stay absolute.
  const [place] = useState(() => ({
    url: withoutSecrets(location.href),
    navegador: browserName(navigator.userAgent),
  }))

  const submit = async () => {
    const outcome = await send('POST', route('bug-reports.store'), {
      data: { ...fields, ...place },
      preserveScroll: true,
      loading: 'Enviando reporte...',
      success: '¡Reporte enviado! Te llegará por WhatsApp 📱',
      failed: 'Error al enviar el reporte',
      waiting: 'El reporte se enviará cuando vuelva la conexión',
    })
    // An outcome that isDone turns down leaves the dialog standing, with its errors beside the
    // fields.
    if (isDone(outcome)) onClose()
  }
  // Dismissal resets the form before telling the parent, because onClose may unmount this
  // component.
  const close = () => {
    reset()
    onClose()
  }

  return (
    <FormDialog
      open
      onClose={close}
      title="🐛 Reportar un Bug"
      description="Ayúdanos a mejorar reportando errores o comportamientos inesperados del sistema."
      className="phone:max-w-xl"
      submitText="🐛 Enviar Reporte"
      busyText="Enviando..."
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Título del Bug" required error={errors.titulo}>
        <Input
          required
          value={fields.titulo}
          onChange={event => change({ titulo: event.target.value })}
          placeholder="Ej: Error al guardar formulario de usuarios"
        />
      </Field>
      <Field label="Descripción" required error={errors.descripcion}>
        <Textarea
          required
          rows={6}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
          placeholder={HINTS}
        />
      </Field>
      <PhotoField
        label="Captura de pantalla (opcional)"
        isScreenshot
        alt="Preview"
        hint="PNG, JPG (MAX. 5MB)"
        value={fields.captura}
        onChange={file => change({ captura: file })}
        error={errors.captura}
      />
      <div className="flex gap-2.5 rounded-md bg-info-soft px-3 py-2.5 text-info-ink">
        <Info className="mt-0.5 size-4 shrink-0" aria-hidden />
        <div className="min-w-0">
          <p className="font-medium">Se incluirá automáticamente:</p>
          <p className="truncate">• URL actual: {new URL(place.url).pathname}</p>
          <p>• Navegador: {place.navegador}</p>
          <p>• Tu usuario y empresa</p>
        </div>
      </div>
    </FormDialog>
  )
}
