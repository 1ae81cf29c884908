/*
 * Lists the files of a clinical record as cards, with a filter by category and, as permissions
 * allow, buttons to upload and delete. The filter runs in the browser over the files already in
 * `historiaClinica`, so changing it asks nothing of the server. Uploading is left to the parent
 * through `onNuevoArchivo`, while downloads and deletions go to their own routes with the file's
 * id.
 */
import { Download, FileImage, FileText, Upload } from 'lucide-react'
import { useState } from 'react'
import type { PanelProps } from '@/crm/clinical/ConsultasTab'
import { Panel } from '@/crm/clinical/Panel'
import { RemoveButton } from '@/crm/clinical/RemoveButton'
import { buttonClass } from '@/ui/Button'

/**
 * Files can be added or removed here but not edited, hence no `puedeEditar`.
 */
type ArchivosTabProps = Omit<PanelProps, 'puedeEditar'> & {
  /**
   * Maps a category's key to its label, and supplies the options of the filter. A file whose key
   * is not in the map shows the raw key on its badge, and can be found only under "Todas las
   * categorías".
   */
  categoriasArchivo: Record<string, string>
  onNuevoArchivo: () => void
}

export function ArchivosTab(props: ArchivosTabProps) {
  const { historiaClinica, categoriasArchivo, puedeCrear, puedeEliminar, formatFecha } = props
  // The empty string stands for all categories and matches the value of the first option.
  const [category, setCategory] = useState('')
  // `archivos` may be missing, as when the contact has no record yet. With the category "receta"
  // chosen, only files whose `categoria` is exactly "receta" remain.
  const files = (historiaClinica.archivos ?? []).filter(file => !category || file.categoria === category)
  // `Panel` gets a list only when some file is left, so a filter without matches looks the same to
  // it as a record without files. Each card shows the date of the document, or the date of upload
  // to the system when `fecha_documento` is empty. `puedeCrear` and `puedeEliminar` only decide
  // which buttons appear.
  return (
    <Panel
      title="Archivos y Documentos"
      description="Exámenes, imágenes diagnósticas, recetas"
      filter={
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
      }
      add={
        puedeCrear && {
          icon: <Upload />,
          text: 'Subir Archivo',
          firstText: 'Subir primer archivo',
          onPress: props.onNuevoArchivo,
        }
      }
      empty={{ icon: FileImage, text: 'No hay archivos registrados' }}
    >
      {files.length > 0 && (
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
                  <RemoveButton
                    name={file.titulo}
                    question="¿Eliminar este archivo? Esta acción no se puede deshacer."
                    address={route('crm.historia-clinica.archivos.destroy', file.id)}
                  />
                )}
              </div>
            </li>
          ))}
        </ul>
      )}
    </Panel>
  )
}
