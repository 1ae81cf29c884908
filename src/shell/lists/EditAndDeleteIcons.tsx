import { Pencil, Trash2 } from 'lucide-react'
import { Button, ButtonLink } from '@/ui/Button'

type EditAndDeleteIconsProps = {
  /** What is said of them aloud: "Flota" is edited and deleted. */
  of: string
  /** The address of its form, or what opens it on the spot. Missing where this one can't be edited. */
  edit?: string | (() => void)
  /** Missing where this one can't be deleted. */
  onDelete?: () => void
  disabled?: boolean
}

/** For rows and cards with room for both. In a menu they are `EditAndDelete`. */
export function EditAndDeleteIcons({ of, edit, onDelete, disabled }: EditAndDeleteIconsProps) {
  const editing = { variant: 'ghost', size: 'icon', 'aria-label': `Editar ${of}`, title: 'Editar' } as const
  return (
    <>
      {typeof edit === 'string' && (
        <ButtonLink {...editing} href={edit}>
          <Pencil />
        </ButtonLink>
      )}
      {typeof edit === 'function' && (
        <Button {...editing} disabled={disabled} onClick={edit}>
          <Pencil />
        </Button>
      )}
      {onDelete && (
        <Button
          variant="ghost"
          size="icon"
          className="text-error-ink"
          aria-label={`Eliminar ${of}`}
          title="Eliminar"
          disabled={disabled}
          onClick={onDelete}
        >
          <Trash2 />
        </Button>
      )}
    </>
  )
}
