/*
 * Collects one file with an optional name, category and tags, and uploads it. A chosen file has to
 * pass a local check before it enters the form; submitting then sends the form and feeds the
 * progress bar. The dialog can be closed while the upload runs, so the code after the answer first
 * asks whether it still stands.
 */
import { useEffect, useRef, useState } from 'react'
import { complaintAbout } from '@/lib/files'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import { isDone } from '@/shell/forms/judgedWrite'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Field, Input } from '@/ui/Field'
import { ProgressBar } from '@/ui/ProgressBar'

/**
 * The same limits serve the file picker and the check of the chosen file. The hint shown in the
 * file zone repeats the 20 MB by hand, so change both together.
 */
const RULES = { accept: '.jpg,.jpeg,.png,.gif,.webp,.pdf,.doc,.docx,.xls,.xlsx', maxMB: 20 }

/** Each opening is a dialog of its own: the answer to an earlier upload touches nothing in the next one. */
export function UploadDialog({ onClose }: { onClose: () => void }) {
  const { fields, errors, change, send, busy, changed, reset } = useWriteForm({
    archivo: null as File | null,
    nombre: '',
    categoria: '',
    etiquetas: '',
  })
  const [progress, setProgress] = useState(0)
  const [complaint, setComplaint] = useState<string>()
  // A ref and not a state, because submit goes on after its await with the values of an older
  // render and has to read the present one.
  const isOpen = useRef(true)
  useEffect(() => {
    // Set again on each mount: in development, React's Strict Mode runs the cleanup and then the
    // effect once more, which would otherwise leave it false.
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])
  const { archivo } = fields
  useLeaveQuestion(changed && !busy, 'El documento no se ha subido.', { isDialog: true })

  const submit = async () => {
    const outcome = await send('POST', route('digitalizacion.store'), {
      // Other pages may be visited meanwhile.
      async: true,
      // An event without a percentage counts as 0, and 41.6 becomes 42.
      onProgress: event => setProgress(Math.round(event?.percentage ?? 0)),
      // By then the next file may stand here, or another page.
      failed: `No se subió ${archivo?.name}`,
      success: `Documento subido: ${archivo?.name}`,
      queuedAs: { title: archivo?.name ?? 'Documento', href: route('digitalizacion.index') },
      waiting: `Se subirá cuando vuelva la conexión: ${archivo?.name}`,
    })
    // Cleared after a failed outcome too, so that a second try does not begin with the old bar.
    setProgress(0)
    // Without the ref, a late answer would call the parent's onClose again, when another dialog
    // may be the open one.
    if (isDone(outcome) && isOpen.current) onClose()
  }
  const cancel = () => {
    // While an upload is on its way its fields are left alone; otherwise what was typed is dropped
    // before closing.
    if (!busy) reset()
    onClose()
  }
  return (
    <Dialog
      open
      onOpenChange={next => {
        // A close asked for by the dialog itself is ignored while busy. The Cancelar button calls
        // cancel directly, so it works during an upload too.
        if (!next && !busy) cancel()
      }}
      title="Subir documento"
      staysOpen={changed}
      footer={
        <>
          <Button variant="outline" onClick={cancel}>
            Cancelar
          </Button>
          <SubmitButton form="subir-documento" busy={busy} busyText="Subiendo…" disabled={!archivo}>
            Subir
          </SubmitButton>
        </>
      }
    >
      <form
        id="subir-documento"
        noValidate
        className="flex flex-col gap-4"
        onSubmit={event => {
          // Otherwise the browser would submit the form itself and load a new page.
          event.preventDefault()
          void submit()
        }}
      >
        <Field label="Archivo" error={complaint ?? errors.archivo}>
          <FileZone
            accept={RULES.accept}
            disabled={busy}
            className={ZONE}
            onChoose={([file]) => {
              if (!file) return
              // A refused file does not enter the form, so the one chosen before it stays. A file
              // without complaint also clears the earlier message. For the name: after 'a.pdf',
              // choosing 'b.pdf' turns the name 'a.pdf' into 'b.pdf', but leaves 'Contrato' as it
              // is.
              const complaint = complaintAbout(file, RULES)
              setComplaint(complaint)
              if (complaint) return
              // Until somebody writes a name, it is the chosen file's, whichever was chosen before.
              change(now => ({
                archivo: file,
                ...((!now.nombre || now.nombre === now.archivo?.name) && { nombre: file.name }),
              }))
            }}
          >
            {archivo ? (
              <span className="wrap-anywhere font-medium">{archivo.name}</span>
            ) : (
              <span className="flex flex-col items-center gap-1 text-center">
                Arrastra un archivo o haz clic para seleccionar
                <span className="text-muted-foreground text-xs">JPG, PNG, PDF, Word, Excel — máx. 20 MB</span>
              </span>
            )}
          </FileZone>
        </Field>
        <Field label="Nombre" error={errors.nombre}>
          <Input
            placeholder="Nombre del documento (opcional)"
            value={fields.nombre}
            onChange={event => change({ nombre: event.target.value })}
          />
        </Field>
        <Field label="Categoría" error={errors.categoria}>
          <Input
            placeholder="ej. Contratos, Facturas…"
            value={fields.categoria}
            onChange={event => change({ categoria: event.target.value })}
          />
        </Field>
        <Field label="Etiquetas" error={errors.etiquetas}>
          <Input
            placeholder="ej. urgente, cliente-01 (separadas por coma)"
            value={fields.etiquetas}
            onChange={event => change({ etiquetas: event.target.value })}
          />
        </Field>
        {busy && progress > 0 && <ProgressBar label="Subida" value={progress} />}
      </form>
    </Dialog>
  )
}
