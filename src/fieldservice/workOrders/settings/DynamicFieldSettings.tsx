import { Info } from 'lucide-react'
import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { ColumnCount } from '@/fieldservice/workOrders/settings/ColumnCount'
import { Divider } from '@/fieldservice/workOrders/settings/controls'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { CheckboxField } from '@/ui/Checkbox'

/** Which answers the work order prints. A field that was deleted since counts for nothing, and leaves at the next change. */
export function DynamicFieldSettings(props: BlockSettingsProps) {
  const { bloque, onChange, camposDinamicos = [] } = props
  // The block's type doesn't vouch for this setting, so anything but an array reads as no
  // selection.
  const stored: unknown[] = Array.isArray(bloque.campos_seleccionados) ? bloque.campos_seleccionados : []
  // Edits below start from this filtered list. With `[99, 3]` stored and 99 deleted, ticking 5
  // writes `[3, 5]`; until such an edit the stored list stays as it is.
  const chosen = stored.filter(id => camposDinamicos.some(field => field.id === id))
  return (
    <>
      <ColumnCount {...props} />
      <Divider />
      <fieldset className="flex min-w-0 flex-col gap-2">
        <legend className="mb-2 flex w-full items-center justify-between gap-2 font-medium">
          Campos a incluir
          <Badge>{chosen.length ? counted(chosen.length, 'seleccionado') : 'Todos'}</Badge>
        </legend>
        <p className="flex items-center gap-1.5 text-muted-foreground text-xs">
          <Info className="size-3.5 shrink-0" aria-hidden />
          Si no seleccionas ninguno, se incluirán todos.
        </p>
        <div className="flex max-h-56 flex-col gap-2 overflow-y-auto">
          {camposDinamicos.map(({ id, etiqueta, nombre, tipo }) => (
            <CheckboxField
              key={id}
              label={`${etiqueta || nombre} (${tipo})`}
              checked={chosen.includes(id)}
              onCheckedChange={isTicked =>
                onChange({
                  campos_seleccionados: isTicked ? [...chosen, id] : chosen.filter(one => one !== id),
                })
              }
            />
          ))}
        </div>
        {camposDinamicos.length === 0 && (
          <p className="text-muted-foreground">No hay campos dinámicos configurados para este servicio.</p>
        )}
      </fieldset>
    </>
  )
}
