/*
 * Draws two cards of photos for one task: the evidence, which can be viewed and read for serials,
 * and the equipment photos, which can also be added to and removed. A serial that the reader finds
 * goes to the parent through onFound, with the register entry where one is known. Uploads and
 * removals take another path, through usePhotoChanges.
 */
import { Pencil, Upload } from 'lucide-react'
import {
  type FieldTaskRecord,
  pickupPhotos,
  type RegisterEntry,
  taskPhotos,
} from '@/servicedesk/model/fieldTask'
import type { SerialFields } from '@/servicedesk/serials/SerialDialog'
import { IconButton, StoredPhoto } from '@/servicedesk/serials/StoredPhoto'
import type { useStoredPhotoReader } from '@/servicedesk/serials/useStoredPhotoReader'
import { equipmentPhotos } from '@/servicedesk/tasks/taskEquipment'
import { usePhotoChanges } from '@/servicedesk/tasks/usePhotoChanges'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

type PhotosProps = {
  task: FieldTaskRecord
  /** Reads serials from photos, for those who may correct the register. */
  reader?: ReturnType<typeof useStoredPhotoReader>
  /** A serial was read. It corrects the entry, where there is one. */
  onFound: (start: Partial<SerialFields>, entry?: RegisterEntry) => void
}

const GRID = 'grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-3'

/** What the technician saw at the merchant's. */
export function TaskEvidence({ task, reader, onFound }: PhotosProps) {
  // The prefix keeps the two lists apart where their places are equal: place 2 gives "Evidencia 2"
  // and "Foto retiro 2". The name is also the React key, so it has to stay unique within the card.
  const photos = [
    ...taskPhotos(task).map(({ path, place }) => ({ path, name: `Evidencia ${place}` })),
    ...pickupPhotos(task).map(({ path, place }) => ({ path, name: `Foto retiro ${place}` })),
  ]
  return (
    <Card title="Evidencias Fotográficas">
      {photos.length === 0 && <p className="text-muted-foreground">Sin evidencias fotográficas</p>}
      <div className={GRID}>
        {photos.map(({ path, name }) => (
          <StoredPhoto key={name} path={path} name={name} reader={reader?.readerOf(path, onFound)} />
        ))}
      </div>
    </Card>
  )
}

/**
 * isLocked holds back the edit buttons alone; uploading and removing photos do not look at it.
 */
type EquipmentPhotosProps = PhotosProps & { isLocked: boolean; onEdit: (entry: RegisterEntry) => void }

/** The photos of the terminals, which supervisors add to and clear up. */
export function EquipmentPhotos({ task, reader, onFound, isLocked, onEdit }: EquipmentPhotosProps) {
  const { isUploading, upload, removerOf } = usePhotoChanges(task.id)
  // An item of photos may come without an entry. It then has no edit button, its removal sends a
  // serie_index of null, and a serial read from it is passed on without an entry to correct.
  const { photos, others } = equipmentPhotos(task)
  // The reader doubles as the right to edit: a caller that leaves it out also hides the upload,
  // removal and edit buttons.
  const canEdit = reader !== undefined
  // A serial read from an equipment photo is completed with what is known: the model falls back
  // from the reading to the photo's own and then to an empty string, and estado comes from the
  // entry. Removals name their source, "series" with the entry's index or "retiro" with null.
  return (
    <Card
      title="Fotos de Equipos"
      action={
        canEdit && (
          <Button variant="ghost" size="small" disabled={isUploading} onClick={upload}>
            <Upload aria-hidden />
            {isUploading ? 'Subiendo...' : 'Subir Foto'}
          </Button>
        )
      }
      className="flex flex-col gap-4"
    >
      {photos.length + others.length === 0 && <p className="text-muted-foreground">Sin fotos registradas</p>}
      {photos.length > 0 && (
        <div className={GRID}>
          {photos.map(({ path, serie, modelo, entry }) => (
            <StoredPhoto
              key={path}
              path={path}
              name={`Foto de ${serie || 'un equipo sin serie'}`}
              reader={reader?.readerOf(path, found =>
                onFound({ ...found, modelo: found.modelo || modelo || '', estado: entry?.estado }, entry),
              )}
              remover={
                canEdit ? removerOf(path, { origen: 'series', serie_index: entry?.index ?? null }) : undefined
              }
              actions={
                canEdit &&
                entry && (
                  <IconButton label="Editar serie" disabled={isLocked} onClick={() => onEdit(entry)}>
                    <Pencil aria-hidden />
                  </IconButton>
                )
              }
            >
              <span className="block truncate font-medium font-mono">{serie || '—'}</span>
              {modelo && <span className="block truncate text-muted-foreground text-xs">{modelo}</span>}
            </StoredPhoto>
          ))}
        </div>
      )}
      {others.length > 0 && (
        <section className="flex flex-col gap-2">
          {photos.length > 0 && <h4 className="font-medium">Fotos Adicionales</h4>}
          <div className={GRID}>
            {others.map(({ path, place }) => (
              <StoredPhoto
                key={path}
                path={path}
                name={`Foto ${place}`}
                reader={reader?.readerOf(path, onFound)}
                remover={canEdit ? removerOf(path, { origen: 'retiro', serie_index: null }) : undefined}
              />
            ))}
          </div>
        </section>
      )}
    </Card>
  )
}
