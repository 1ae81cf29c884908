/*
 * Edits the categories among which the AI sorts a message, together with the result variable and
 * extra instructions. Categories changes the list under config.categorias, either row by row
 * through useRows or as a whole from a preset. CategoriesPreview reads the same key from the
 * panel's config on its own, so the two share no props and meet only in that config.
 */
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { rowsOf } from '@/messaging/model/flowLinks'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'

/**
 * Each key is both the text of a preset button and its React key; the array is the full list that
 * the button puts in place.
 */
const PRESETS: Record<string, string[]> = {
  'Servicio al cliente': ['consulta', 'reclamo', 'soporte_tecnico', 'cotizacion', 'otros'],
  Departamentos: ['ventas', 'soporte', 'administracion', 'rrhh', 'otros'],
  Sentimiento: ['positivo', 'neutro', 'negativo', 'urgente'],
}

export default function ClasificadorIAConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="🤖 Clasificador con IA"
      help={{
        title: '🤖 Clasificador IA (Tovix)',
        text: 'Usa inteligencia artificial para clasificar el mensaje del usuario en una categoría.',
        lines: [
          ['Categorías:', 'Define las opciones de clasificación'],
          ['Instrucciones:', 'Contexto para la IA'],
          ['Variable:', 'Donde guardar el resultado'],
        ],
        notes: ['Requiere que Tovix esté habilitado en Admin → Configuraciones.'],
      }}
    >
      <TextKey
        name="guardar_en"
        label="📌 Guardar resultado en variable"
        mono
        placeholder="clasificacion"
        hint="Nombre de la variable donde se almacenará la categoría detectada."
      />
      <Categories />
      <TextKey
        name="instrucciones"
        label="📝 Instrucciones adicionales (opcional)"
        rows={3}
        placeholder="Ej: Si el usuario menciona problemas técnicos con su equipo POS, clasificar como 'soporte_tecnico'. Si pide precios, clasificar como 'cotizacion'."
        hint="Contexto adicional para ayudar a la IA a clasificar correctamente."
      />
      <CategoriesPreview />
    </Panel>
  )
}

/**
 * A preset replaces the whole list, including categories typed by hand. It is copied with a spread
 * so that config does not hold the PRESETS array itself, which a later change in place would alter
 * for every node.
 */
function Categories() {
  const { set } = usePanel()
  // Rows are plain strings here and have no properties to patch, so an edit replaces the entire
  // row.
  const { rows, add, replace, remove } = useRows<string>('categorias')
  // Names cannot serve as keys: they change with each keystroke, which would remount the input and
  // lose the focus, and two new rows would both be ''.
  const keys = useLineKeys(rows)
  return (
    <section className="flex flex-col gap-2">
      <h4 className="font-medium text-muted-foreground text-sm">📋 Categorías posibles</h4>
      <div className="flex flex-wrap gap-2">
        {Object.entries(PRESETS).map(([label, names]) => (
          <Button key={label} size="small" variant="outline" onClick={() => set('categorias', [...names])}>
            {label}
          </Button>
        ))}
      </div>
      {rows.length === 0 && (
        <p className="text-muted-foreground text-sm">Sin categorías. Agrega al menos 2 o usa un preset.</p>
      )}
      <ol className="flex flex-col gap-2">
        {rows.map((name, at) => (
          <li key={keys[at]} className="flex items-center gap-2">
            <span className="w-5 text-muted-foreground text-sm tabular-nums">{at + 1}.</span>
            <Input
              aria-label={`Categoría ${at + 1}`}
              value={name}
              placeholder="nombre_categoria"
              onChange={event => replace(at, event.target.value)}
            />
            <Button
              variant="ghost"
              size="icon"
              title="Eliminar"
              aria-label={`Eliminar categoría ${at + 1}`}
              onClick={() => remove(at)}
            >
              ✕
            </Button>
          </li>
        ))}
      </ol>
      <AddButton onClick={() => add('')}>➕ Agregar categoría</AddButton>
    </section>
  )
}

/**
 * Reads config directly instead of through useRows, because it changes nothing.
 */
function CategoriesPreview() {
  const { config } = usePanel()
  // Every entry is turned into text first, since trim is called on it below.
  const names = rowsOf(config.categorias).map(textOf)
  // An empty list hides the preview altogether. Blank names are skipped one at a time further
  // down, so 'ventas' followed by a row of spaces shows a single badge.
  if (names.length === 0) return null
  // Without a variable name the result line says 'clasificacion', the same word the input shows as
  // its placeholder; keep the two alike.
  return (
    <Preview>
      <p>🤖 IA clasificará en:</p>
      <p className="flex flex-wrap gap-1.5">
        {names.map((name, at) => name.trim() && <Badge key={at}>{name}</Badge>)}
      </p>
      <Line>{`→ Resultado en **${textOf(config.guardar_en) || 'clasificacion'}**`}</Line>
    </Preview>
  )
}

registerConfigurator('clasificador_ia', ClasificadorIAConfig)
