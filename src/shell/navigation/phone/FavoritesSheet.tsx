/*
 * Lets the user edit a draft of the shortcuts in a sheet and hands it over on saving. The draft
 * starts from the favorites passed in, changes through the module rows and feeds both the counter
 * and the preview. Cancelling or dismissing just closes the sheet, and the next opening overwrites
 * the draft.
 */
import { useState } from 'react'
import { Button } from '@/ui/Button'
import { Sheet } from '@/ui/Sheet'
import type { MenuGroup } from '../menu'
import { FavoriteModuleChoice } from './FavoriteModuleChoice'
import { favoriteFace, MAX_FAVORITES, type MobileFavorite } from './favorites'

type FavoritesSheetProps = {
  open: boolean
  onClose: () => void
  availableModules: MenuGroup[]
  favorites: MobileFavorite[]
  onSave: (favorites: MobileFavorite[]) => void
}

/** Chooses the shortcuts of the bottom bar. Nothing changes until it is saved. */
export function FavoritesSheet({ open, onClose, availableModules, favorites, onSave }: FavoritesSheetProps) {
  const [wasOpen, setWasOpen] = useState(open)
  const [selection, setSelection] = useState(favorites)
  // The id of the one unfolded module, or null. Unfolding another folds the previous one, and
  // pressing the same one again folds it.
  const [unfolded, setUnfolded] = useState<string | null>(null)
  // Resets the draft during the render in which open changes, so React renders again before the
  // old draft reaches the screen. Recording the new value in wasOpen is what ends the repetition;
  // without it the condition would hold on each pass. Closing leaves the draft as it is, so the
  // content doesn't change while the sheet goes away.
  if (open !== wasOpen) {
    setWasOpen(open)
    if (open) {
      setSelection(favorites)
      setUnfolded(null)
    }
  }
  const save = () => {
    // An empty selection can be saved too; normalizeFavorites later reads an empty list as no
    // choice and returns the defaults.
    onSave(selection)
    onClose()
  }
  return (
    <Sheet
      open={open}
      onOpenChange={next => !next && onClose()}
      title="Personalizar accesos rápidos"
      description={
        <>
          <span className="sr-only">
            Elige hasta 3 módulos o secciones específicas como favoritos en tu barra inferior
          </span>
          <span aria-hidden>
            Elige hasta 3 ({selection.length}/{MAX_FAVORITES}) • Expande un módulo para elegir una sección
            específica
          </span>
        </>
      }
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <Button onClick={save}>Guardar</Button>
        </>
      }
    >
      <ul>
        {availableModules.map(module => (
          <FavoriteModuleChoice
            key={module.id}
            module={module}
            selection={selection}
            onChange={setSelection}
            unfolded={unfolded === module.id}
            onUnfold={() => setUnfolded(unfolded === module.id ? null : module.id)}
          />
        ))}
      </ul>
      {selection.length > 0 && <Preview selection={selection} availableModules={availableModules} />}
    </Sheet>
  )
}

function Preview({
  selection,
  availableModules,
}: {
  selection: MobileFavorite[]
  availableModules: MenuGroup[]
}) {
  return (
    <div className="sticky -bottom-2 flex flex-wrap items-center gap-2 border-border border-t bg-card py-3 text-sm">
      <span className="text-muted-foreground">Vista previa:</span>
      {selection.map(favorite => {
        const module = availableModules.find(({ id }) => id === favorite.moduleId)
        // A favorite whose module isn't among the available ones has no face, and is left out of
        // the preview.
        const face = module && favoriteFace(favorite, module)
        return (
          face && (
            <span key={favorite.moduleId} className="max-w-full truncate rounded-full bg-muted px-2.5 py-0.5">
              {face.emoji} {face.label}
            </span>
          )
        )
      })}
    </div>
  )
}
