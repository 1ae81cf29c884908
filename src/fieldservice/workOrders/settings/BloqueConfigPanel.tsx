/*
 * Shows the settings of the selected block and reports each edit at once; no draft is held here.
 * Values come from `bloque`, edits leave through `onChange` as a partial block, and the controls
 * move when the caller passes the merged block back. Width, alignment, padding and height are
 * handled here for every type, and the same props then go on to `TypeSettings` for the rest.
 */
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import {
  alineacionesVerticales,
  anchoBloquePct,
  anchosBloque,
  blockLabel,
  brandingPorDefecto,
  paddingsBloque,
} from '@/fieldservice/workOrders/bloqueDefaults'
import { Choices, Divider, Slider } from '@/fieldservice/workOrders/settings/controls'
import { TypeSettings } from '@/fieldservice/workOrders/settings/TypeSettings'
import type { OtBlock } from '@/fieldservice/workOrders/template'
import { Badge } from '@/ui/Badge'
import { ColorField } from '@/ui/ColorField'
import { Field, Input } from '@/ui/Field'

/**
 * The contract shared by this panel and the ones for single types. The caller must merge the
 * changes into the block, since replacing it with them would drop all other settings.
 */
export type BlockSettingsProps = {
  bloque: OtBlock
  /** Gets only what changed. */
  onChange: (changes: Partial<OtBlock>) => void
  /**
   * May be absent; the panel for dynamic fields then takes it as an empty list.
   */
  camposDinamicos?: Pick<DynamicFieldRecord, 'id' | 'etiqueta' | 'nombre' | 'tipo'>[]
}

/** The settings of one block: those that all have, then those of its type. */
export function BloqueConfigPanel(props: BlockSettingsProps) {
  const { bloque, onChange } = props
  const { tipo, titulo, ancho, padding, alineacion_vertical, min_height, color_fondo_titulo } = bloque
  // Stored widths may be names or numbers, and from here on there is just a percentage. The slider
  // and the presets write numbers, so a named width is gone after the first change of width.
  // Presets are compared after rounding: a stored 33.33 and a width of 33 both mark the 33%
  // preset.
  const width = anchoBloquePct(ancho)
  // The fallbacks (`flex-start`, `md`, 0) are for display and reach the block only when the user
  // picks them. Clearing the title colour stores `null`, which shows as an empty field again. A
  // separator gets neither title nor title colour, a header no title colour.
  return (
    <section aria-label="Configuración del bloque" className="card flex min-h-0 flex-col overflow-y-auto">
      <header className="flex items-center gap-2 border-border border-b px-4 py-3">
        <Badge tone="primary">{blockLabel(tipo)}</Badge>
        <h3 className="font-semibold">Configuración</h3>
      </header>
      <div className="flex flex-col gap-4 p-4">
        {tipo !== 'separador' && (
          <Field label="Título del bloque">
            <Input
              value={titulo ?? ''}
              placeholder="Título de la sección"
              onChange={event => onChange({ titulo: event.target.value })}
            />
          </Field>
        )}
        <Slider
          label="Ancho del bloque"
          value={width}
          shown={`${Math.round(width)}%`}
          min={10}
          max={100}
          step={5}
          hint="Bloques con ancho menor a 100% se agrupan en la misma fila."
          onChange={ancho => onChange({ ancho })}
        >
          <Choices
            label="Anchos habituales"
            hidesLabel
            options={anchosBloque.map(({ porcentaje, label }) => ({ value: porcentaje, label }))}
            isChosen={porcentaje => Math.round(porcentaje) === Math.round(width)}
            onChoose={ancho => onChange({ ancho })}
          />
        </Slider>
        <Choices
          label="Alineación vertical en fila"
          options={alineacionesVerticales.map(({ value, label, icon }) => ({
            value,
            label: `${icon} ${label}`,
          }))}
          isChosen={value => value === (alineacion_vertical ?? 'flex-start')}
          hint="Afecta cómo se alinea este bloque con otros en la misma fila."
          onChoose={alineacion_vertical => onChange({ alineacion_vertical })}
        />
        <Choices
          label="Padding interior"
          options={paddingsBloque}
          isChosen={value => value === (padding ?? 'md')}
          onChoose={padding => onChange({ padding })}
        />
        <Slider
          label="Altura mínima (px)"
          value={min_height ?? 0}
          shown={`${min_height ?? 0}px`}
          min={0}
          max={300}
          step={10}
          hint="0 = automático. Útil para igualar alturas en filas multi-columna."
          onChange={min_height => onChange({ min_height })}
        />
        {tipo !== 'separador' && tipo !== 'header' && (
          <ColorField
            label="Color de fondo del título"
            value={color_fondo_titulo ?? ''}
            usual={brandingPorDefecto.color_primario}
            placeholder="Usar color del branding"
            description="Déjalo vacío para usar el color primario del branding."
            onChange={color_fondo_titulo => onChange({ color_fondo_titulo })}
            onClear={() => onChange({ color_fondo_titulo: null })}
          />
        )}
        <Divider />
        <TypeSettings {...props} />
      </div>
    </section>
  )
}
