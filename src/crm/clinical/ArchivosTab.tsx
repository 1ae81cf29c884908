import { Download, FileImage, FileText, Trash2, Upload } from 'lucide-react'
import { useState } from 'react'
import type { PanelProps } from '@/crm/clinical/ConsultasTab'
import { PanelHead } from '@/crm/clinical/PanelHead'
import type { ArchivoClinico } from '@/crm/model/clinical'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button, buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

type ArchivosTabProps = Omit<PanelProps, 'puedeEditar'> & {
  categoriasArchivo: Record<string, string>
  onNuevoArchivo: () => void
}

export function ArchivosTab(props: ArchivosTabProps) {
  const { historiaClinica, categoriasArchivo, puedeCrear, puedeEliminar, formatFecha } = props
  const [category, setCategory] = useState('')
  const { busy, run } = useBusy()
  const files = (historiaClinica.archivos ?? []).filter(file => !category || file.categoria === category)
  const remove = ({ id }: ArchivoClinico) => {
    if (confirm('¿Eliminar este archivo? Esta acción no se puede deshacer.'))
      void run(() => write('DELETE', route('crm.historia-clinica.archivos.destroy', id)))
  }
  return (
    <section className="flex flex-col gap-3">
      <PanelHead title="Archivos y Documentos" description="Exámenes, imágenes diagnósticas, recetas">
        <select
          aria-label="Categoría"
          className="control w-auto max-phone:w-full"
          value={category}
          onChange={event => setCategory(event.target.value)}
        >
          <option value="">Todas las categorías</option>
          {Object.entries(categoriasArchivo).map(([key, label]) => (
            <option key={key} value={key}>
              {label}
            </option>
          ))}
        </select>
        {puedeCrear && (
          <Button onClick={props.onNuevoArchivo}>
            <Upload /> Subir Archivo
          </Button>
        )}
      </PanelHead>
      {files.length === 0 && (
        <div className="card">
          <EmptyState
            icon={FileImage}
            title="No hay archivos registrados"
            action={
              puedeCrear && (
                <Button variant="outline" onClick={props.onNuevoArchivo}>
                  Subir primer archivo
                </Button>
              )
            }
          />
        </div>
      )}
      <ul className="grid gap-3 phone:grid-cols-2 lg:grid-cols-3">
        {files.map(file => (
          <li key={file.id} className="card flex flex-col gap-2 p-4">
            <div className="flex items-start gap-3">
              <FileText className="mt-0.5 size-5 shrink-0 text-muted-foreground" aria-hidden />
              <div className="min-w-0 flex-1">
                <p className="truncate font-medium" title={file.titulo}>
                  {file.titulo}
                </p>
                <p className="text-muted-foreground text-xs">
                  {file.extension.toUpperCase()} • {file.tamano_formateado}
                </p>
              </div>
            </div>
            <span className="badge self-start border border-border leading-5!">
              {categoriasArchivo[file.categoria] ?? file.categoria}
            </span>
            {file.descripcion && (
              <p className="wrap-anywhere line-clamp-2 text-muted-foreground">{file.descripcion}</p>
            )}
            <div className="mt-auto flex items-center gap-1">
              <span className="mr-auto text-muted-foreground text-xs">
                {formatFecha(file.fecha_documento || file.created_at)}
              </span>
              <a
                href={route('crm.historia-clinica.archivos.download', file.id)}
                target="_blank"
                rel="noopener noreferrer"
                className={buttonClass({ variant: 'outline', size: 'small' })}
              >
                <Download /> Descargar
              </a>
              {puedeEliminar && (
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Eliminar ${file.titulo}`}
                  disabled={busy}
                  onClick={() => remove(file)}
                >
                  <Trash2 />
                </Button>
              )}
            </div>
          </li>
        ))}
      </ul>
    </section>
  )
}
