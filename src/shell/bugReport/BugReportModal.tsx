import { useForm } from '@inertiajs/react'
import { Info } from 'lucide-react'
import { isQueued } from '@/offline/queue/queuedPage'
import { withoutSecrets } from '@/offline/queue/sensitive'
import { browserName } from '@/shell/bugReport/browserName'
import { PhotoField } from '@/shell/files/PhotoField'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Field, Input, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

const HINTS = `Describe el problema en detalle:
- ¿Qué estabas haciendo?
- ¿Qué esperabas que pasara?
- ¿Qué pasó en realidad?
- ¿Puedes reproducirlo?`

type BugReportModalProps = { isOpen: boolean; onClose: () => void }

/** Lets any user report a fault, with the page it happened on. Every report starts empty and on the present page. */
export function BugReportModal({ isOpen, onClose }: BugReportModalProps) {
  return isOpen && <ReportDialog onClose={onClose} />
}

type Report = { titulo: string; descripcion: string; url: string; navegador: string; captura: File | null }

function ReportDialog({ onClose }: { onClose: () => void }) {
  const { data, setData, post, processing, errors } = useForm<Report>(() => ({
    titulo: '',
    descripcion: '',
    url: withoutSecrets(location.href),
    navegador: browserName(navigator.userAgent),
    captura: null,
  }))

  const send = () => {
    if (processing) return
    const toast = appToast.loading('Enviando reporte...')
    post(route('bug-reports.store'), {
      preserveScroll: true,
      onSuccess: page => {
        // Without a connection the report only waits to be sent, which the user has been told already.
        if (isQueued(page)) appToast.dismiss(toast)
        else appToast.update(toast, 'success', '¡Reporte enviado! Te llegará por WhatsApp 📱')
        onClose()
      },
      onError: ({ titulo, descripcion }) =>
        appToast.update(toast, 'error', titulo || descripcion || 'Error al enviar el reporte'),
      onHttpException: () => void appToast.update(toast, 'error', 'Error al enviar el reporte'),
      onNetworkError: () => void appToast.update(toast, 'error', 'Error al enviar el reporte'),
    })
  }

  return (
    <FormDialog
      open
      onClose={onClose}
      title="🐛 Reportar un Bug"
      description="Ayúdanos a mejorar reportando errores o comportamientos inesperados del sistema."
      className="phone:max-w-xl"
      submitText="🐛 Enviar Reporte"
      busyText="Enviando..."
      busy={processing}
      onSubmit={send}
    >
      <Field label="Título del Bug" required error={errors.titulo}>
        <Input
          required
          value={data.titulo}
          onChange={event => setData('titulo', event.target.value)}
          placeholder="Ej: Error al guardar formulario de usuarios"
        />
      </Field>
      <Field label="Descripción" required error={errors.descripcion}>
        <Textarea
          required
          rows={6}
          value={data.descripcion}
          onChange={event => setData('descripcion', event.target.value)}
          placeholder={HINTS}
        />
      </Field>
      <PhotoField
        label="Captura de pantalla (opcional)"
        isScreenshot
        alt="Preview"
        hint="PNG, JPG (MAX. 5MB)"
        value={data.captura}
        onChange={file => setData('captura', file)}
        error={errors.captura}
      />
      <div className="flex gap-2.5 rounded-md bg-info-soft px-3 py-2.5 text-info-ink">
        <Info className="mt-0.5 size-4 shrink-0" aria-hidden />
        <div className="min-w-0">
          <p className="font-medium">Se incluirá automáticamente:</p>
          <p className="truncate">• URL actual: {new URL(data.url).pathname}</p>
          <p>• Navegador: {data.navegador}</p>
          <p>• Tu usuario y empresa</p>
        </div>
      </div>
    </FormDialog>
  )
}
