/*
 * Lets somebody walk through Google Drive in a dialog and pick a folder, or create one in the
 * place on show. Opening the dialog, the breadcrumb, the arrows and the retry button all go
 * through `enter`, which loads the folders below the last one in a path and then swaps path and
 * contents together. `asked` numbers these loads, so that just the newest can change the view.
 * `create` reloads the path after a success, and `choose` reports the folder to the parent and
 * closes the dialog.
 */
import { ChevronRight, Folder, FolderOpen, House, Plus, RefreshCw, Square, SquareCheck } from 'lucide-react'
import { useRef, useState } from 'react'
import { complaintAboutDrive, foldersBelow } from '@/admin/integrations/driveFolders'
import type { DriveFolder } from '@/admin/model/integrations'
import { formatDate } from '@/lib/format'
import { useTyped } from '@/offline/typed/useTyped'
import { writeJson } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Input } from '@/ui/Field'
import { Loading } from '@/ui/Loading'
import { appToast } from '@/ui/toast'

type DriveFolderSelectorProps = {
  /**
   * The id of the chosen folder; while it is empty, no selection is announced.
   */
  value: string
  /**
   * Only used for display. If it is empty while an id is set, a general label stands in.
   */
  folderName: string
  onChange: (id: string) => void
  onNameChange: (name: string) => void
}

/** `folders` are missing until the Drive has answered. */
type Shown = { path: DriveFolder[]; folders?: DriveFolder[]; complaint?: string }
/**
 * An empty path means the top of the Drive. With `folders` missing, the dialog shows the retry
 * button unless a load is running.
 */
const NOTHING: Shown = { path: [] }

/** Where in the company's Google Drive something is stored: a folder to choose, or a new one. */
export function DriveFolderSelector({ value, folderName, onChange, onNameChange }: DriveFolderSelectorProps) {
  const [isOpen, setOpen] = useState(false)
  /** What is on show belongs together: a path never stands over another folder's contents. */
  const [shown, setShown] = useState<Shown>(NOTHING)
  const [loading, setLoading] = useState(false)
  const [creating, setCreating] = useState(false)
  const [name, setName, filling] = useTyped('carpeta', '')
  // A ref and not state, because calls that are still waiting must read the newest number, where
  // state would give them the value from their own render.
  const asked = useRef(0)
  const { path, folders } = shown

  const enter = async (next: DriveFolder[]) => {
    // Opening folder A takes number 1 and then folder B number 2. If A answers last, 1 no longer
    // equals 2 and its answer is dropped, so the view stays on B.
    const question = ++asked.current
    setLoading(true)
    try {
      // On an empty path `at(-1)` is undefined, which asks for the folders at the top.
      const folders = await foldersBelow(next.at(-1)?.id)
      if (question !== asked.current) return
      setShown({ path: next, folders })
      // The toast is kept for a Drive without folders at the top. An empty folder further down is
      // ordinary, and the dialog says so itself.
      if (folders.length === 0 && next.length === 0)
        appToast.info('No tienes carpetas en Google Drive. Crea una nueva para comenzar.')
    } catch (error) {
      // A failure nobody is waiting for any more raises no toast.
      if (question !== asked.current) return
      const complaint = complaintAboutDrive(error, 'Error al cargar carpetas')
      appToast.error(complaint)
      // Keeps the last path and folders, so failing to open a subfolder leaves the previous list
      // usable. The complaint is drawn only where there is no list, and the next successful load
      // removes it by replacing the whole object.
      setShown(known => ({ ...known, complaint }))
    } finally {
      // `finally` also runs after the early returns above, so the number has to be compared again.
      // Otherwise an outdated answer would end the loading display of a newer request.
      if (question === asked.current) setLoading(false)
    }
  }
  const create = async () => {
    // The Enter key calls this directly and passes by the button's disabled state, so a second
    // request and a blank name are both stopped here.
    if (creating) return
    if (!name.trim()) return appToast.error('Ingresa un nombre para la carpeta')
    setCreating(true)
    // Notes the current load without starting a new one. If the number has changed by the time the
    // folder exists, the user has moved on and the reload is skipped.
    const question = asked.current
    // The new folder goes into the last one on the path: [A, B] sends B's id, and the top of the
    // Drive sends null.
    const body = { nombre: name, parent_id: path.at(-1)?.id ?? null }
    const outcome = await writeJson<{ folder: DriveFolder }>(
      'POST',
      route('admin.drive.carpetas.crear'),
      body,
      { failed: 'Error al crear carpeta', filling },
    )
    setCreating(false)
    // On failure the typed name stays in the input for another attempt.
    if (outcome.kind !== 'recorded') return
    appToast.success(`Carpeta creada: ${outcome.data.folder.name}`)
    setName('')
    // Whoever went on meanwhile stays there.
    if (question === asked.current) void enter(path)
  }
  // The parent gets two calls in a row. If it keeps both values in one object, each change has to
  // be merged in, since rebuilding from the same old copy would lose the id.
  const choose = ({ id, name }: DriveFolder) => {
    onChange(id)
    onNameChange(name)
    setOpen(false)
    appToast.success(`Carpeta seleccionada: ${name}`)
  }

  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <span className="flex items-center gap-2 font-medium">
          <Folder className="size-4" aria-hidden /> Carpeta de Google Drive
        </span>
        <Button
          variant="outline"
          size="small"
          onClick={() => {
            setOpen(true)
            // Drops the path and list of the previous visit, so each opening begins at the top.
            setShown(NOTHING)
            // This sets `loading` in the same update as the two lines above, so the retry button
            // doesn't flash up before the first answer.
            void enter([])
          }}
        >
          Seleccionar Carpeta
        </Button>
      </div>
      {value && (
        <Alert tone="success">
          ✅ Carpeta seleccionada: <b>{folderName || 'Carpeta de Drive'}</b>
        </Alert>
      )}
      <Dialog
        open={isOpen}
        onOpenChange={setOpen}
        title="Seleccionar Carpeta de Google Drive"
        description="Selecciona donde guardar los archivos multimedia de WhatsApp"
        className="phone:max-w-3xl"
        footer={
          <Button variant="outline" onClick={() => setOpen(false)}>
            Cancelar
          </Button>
        }
      >
        <nav aria-label="Ruta" className="flex flex-wrap items-center gap-1">
          <Button variant="ghost" size="small" onClick={() => void enter([])}>
            <House /> Mi Drive
          </Button>
          {path.map((folder, at) => (
            <span key={folder.id} className="flex items-center">
              <ChevronRight className="size-4 text-muted-foreground" aria-hidden />
              <Button variant="ghost" size="small" onClick={() => void enter(path.slice(0, at + 1))}>
                {folder.name}
              </Button>
            </span>
          ))}
        </nav>
        <div className="my-3 flex gap-2">
          <Input
            aria-label="Nombre de la carpeta nueva"
            placeholder="Nueva carpeta..."
            value={name}
            disabled={creating}
            onChange={event => setName(event.target.value)}
            onKeyDown={event => {
              if (event.key !== 'Enter') return
              // Keeps Enter from submitting a form around the input, as it creates the folder
              // here.
              event.preventDefault()
              void create()
            }}
          />
          <Button
            variant="outline"
            size="icon"
            aria-label="Crear carpeta"
            disabled={creating || !name.trim()}
            onClick={() => void create()}
          >
            {creating ? <RefreshCw className="animate-spin" /> : <Plus />}
          </Button>
        </div>
        {loading ? (
          <div className="py-8 text-center text-muted-foreground">
            <Loading />
            Cargando carpetas...
          </div>
        ) : !folders ? (
          <div className="flex flex-col items-center gap-3 py-10 text-muted-foreground">
            {shown.complaint}
            <Button variant="outline" size="small" onClick={() => void enter(path)}>
              Reintentar
            </Button>
          </div>
        ) : folders.length === 0 ? (
          <div className="flex flex-col items-center gap-2 py-10 text-muted-foreground">
            <FolderOpen className="size-10" strokeWidth={1.25} aria-hidden />
            {path.length ? 'Esta carpeta está vacía' : 'No tienes carpetas. Crea una nueva arriba.'}
          </div>
        ) : (
          <ul className="grid grid-cols-1 gap-2 phone:grid-cols-2 lg:grid-cols-3">
            {folders.map(folder => (
              <li key={folder.id} className="flex items-center gap-2 rounded-md border border-border p-3">
                <Folder className="size-5 shrink-0 text-warning-ink" aria-hidden />
                <span className="min-w-0 flex-1">
                  <span className="block truncate" title={folder.name}>
                    {folder.name}
                  </span>
                  {folder.createdTime && (
                    <span className="text-muted-foreground text-xs">{formatDate(folder.createdTime)}</span>
                  )}
                </span>
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Abrir carpeta ${folder.name}`}
                  title="Abrir carpeta"
                  onClick={() => void enter([...path, folder])}
                >
                  <ChevronRight />
                </Button>
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Seleccionar esta carpeta: ${folder.name}`}
                  title="Seleccionar esta carpeta"
                  aria-pressed={folder.id === value}
                  onClick={() => choose(folder)}
                >
                  {folder.id === value ? <SquareCheck className="text-primary-ink" /> : <Square />}
                </Button>
              </li>
            ))}
          </ul>
        )}
      </Dialog>
    </div>
  )
}
