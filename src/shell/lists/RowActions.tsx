/*
 * Fills a row's menu with a link to the record's edit page and a destructive entry whose click
 * goes straight to `onDelete`.
 */
import { Link } from '@inertiajs/react'
import { Pencil, Trash2 } from 'lucide-react'
import { MenuItem } from '@/ui/Menu'

/** The two entries that nearly every row's menu has. */
export function EditAndDelete({ editHref, onDelete }: { editHref: string; onDelete: () => void }) {
  return (
    <>
      <MenuItem icon={<Pencil />} render={<Link href={editHref} />}>
        Editar
      </MenuItem>
      <MenuItem icon={<Trash2 />} destructive onClick={onDelete}>
        Eliminar
      </MenuItem>
    </>
  )
}
