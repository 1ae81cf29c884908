/*
 * Uploads one document to a patient's record together with its title, category and optional
 * details. Choosing a file swaps the drop zone for a card, and removing it there sets `archivo`
 * back to null, which brings the zone back and disables the button. The choice also fills in the
 * title, but only while that is empty: "examen.pdf" gives "examen", and a title already typed
 * stays. On submit, the file and the category are checked before anything is sent.
 */
import { Upload } from 'lucide-react'
import { titleOf } from '@/crm/clinical/fileWords'
import type { Patient } from '@/crm/clinical/patient'
import { formatFileSize } from '@/lib/format'
import { FileCard } from '@/shell/files/FileCard'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type NuevoArchivoModalProps = {
  open: boolean
  onClose: () => void
  contacto: Patient
  categoriasArchivo: Record<string, string>
}

/**
 * Given to `FileZone` as its `accept`: extensions with their dots, separated by commas, which is
 * the form that a file input understands.
 */
const ACCEPT = '.pdf,.jpg,.jpeg,.png,.gif,.doc,.docx,.xls,.xlsx'

export function NuevoArchivoModal({ open, onClose, contacto, categoriasArchivo }: NuevoArchivoModalProps) {
  const { fields, errors, change, send, busy } = useWriteForm({
    archivo: null as File | null,
    titulo: '',
    descripcion: '',
    categoria: '',
    fecha_documento: '',
    institucion: '',
  })
  const { archivo } = fields
  // Returns the `value` and `onChange` that are spread onto a control, so `text('titulo')` shows
  // `fields.titulo` and writes back under the same key. The union leaves out `archivo`, because a
  // `File` cannot be the value of a text control.
  const text = (name: 'titulo' | 'descripcion' | 'categoria' | 'fecha_documento' | 'institucion') => ({
    value: fields[name],
    // The event is described only by the part that is read, so one handler fits inputs, the select
    // and the textarea alike.
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  const submit = async () => {
    // The button is disabled without a file, and this check holds the same rule for the submit
    // itself. `alert` returns nothing, so the function ends here and no request is made.
    if (!archivo) return alert('Por favor selecciona un archivo')
    // The select carries only `aria-required`, which browsers announce but do not enforce, so an
    // empty category has to be stopped here.
    if (!fields.categoria) return alert('Por favor selecciona una categoría')
    const outcome = await send('POST', route('crm.historia-clinica.archivos.store', contacto.id))
    if (outcome.kind === 'recorded') onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={
        <span className="inline-flex items-center gap-2">
          <Upload className="size-5" aria-hidden /> Subir Archivo
        </span>
      }
      description="Agrega un examen, imagen diagnóstica, receta u otro documento"
      submitText={
        <>
          <Upload /> Subir Archivo
        </>
      }
      busyText="Subiendo..."
      busy={busy}
      disabled={!archivo}
      onSubmit={submit}
    >
      <Field label="Archivo" required error={errors.archivo}>
        {archivo ? (
          <FileCard
            name={archivo.name}
            size={formatFileSize(archivo.size, { long: true })}
            onRemove={() => change({ archivo: null })}
          />
        ) : (
          <FileZone
            accept={ACCEPT}
            className={ZONE}
            onChoose={([file]) =>
              file && change(now => ({ archivo: file, titulo: now.titulo || titleOf(file.name) }))
            }
          >
            <span className="font-medium">Click para seleccionar</span>
            <span className="text-muted-foreground text-xs">PDF, imágenes, documentos (max. 20MB)</span>
          </FileZone>
        )}
      </Field>
      <Field label="Título" required error={errors.titulo}>
        <Input required placeholder="Nombre descriptivo del archivo" {...text('titulo')} />
      </Field>
      <Field label="Categoría" required error={errors.categoria}>
        <NativeSelect
          aria-required
          placeholder="Seleccionar categoría..."
          options={Object.entries(categoriasArchivo).map(([value, label]) => ({ value, label }))}
          {...text('categoria')}
        />
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="Fecha del Documento" error={errors.fecha_documento}>
          <Input type="date" {...text('fecha_documento')} />
        </Field>
        <Field label="Institución" error={errors.institucion}>
          <Input placeholder="Clínica, laboratorio, etc." {...text('institucion')} />
        </Field>
      </div>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea placeholder="Observaciones adicionales sobre el documento..." {...text('descripcion')} />
      </Field>
    </FormDialog>
  )
}
