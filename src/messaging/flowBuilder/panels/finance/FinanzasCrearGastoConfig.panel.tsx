/*
 * Draws the settings panel of the finanzas_crear_gasto node and registers it under that name. The
 * expense categories arrive with the props and decide how categoria_id is edited: a select when
 * there are some, a text field with a warning when there are none. Both write the same config key,
 * and the preview turns that key back into a category name where it finds a match.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { SelectKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { Alert } from '@/ui/Alert'

/**
 * Option labels are put together from what a category has: nombre 'Viajes' with codigo 'V1' and no
 * icon gives '📂 Viajes (V1)', and without a codigo the brackets go too.
 */
export default function FinanzasCrearGastoConfig(props: ConfiguratorProps) {
  // A missing list counts as an empty one, so both lead to typing the id by hand.
  const { config, categoriasGasto = [] } = props
  const category = textOf(config.categoria_id)
  // Ids are compared as text, so an id of 7 matches a stored '7'. A typed {{variable}}, or an id
  // that is not in the list, leaves known undefined.
  const known = categoriasGasto.find(({ id }) => String(id) === category)
  // The category line of the preview has three outcomes: a match shows its nombre, an unmatched
  // '12' shows 'ID: 12', and an empty value shows '(requerido)'.
  return (
    <Panel
      of={props}
      title="💸 Crear Gasto"
      help={{
        title: '💸 Crear Gasto en Finanzas',
        text: 'Registra un nuevo gasto en el módulo de Finanzas.',
        lines: [
          ['Requeridos:', 'descripción, monto y categoría'],
          ['Estado:', "Se crea con estado_aprobacion = 'pendiente'"],
          ['Multi-tenant:', 'Se asocia automáticamente a la empresa'],
        ],
        variables: ['gasto_id', 'gasto_creado'],
      }}
      target="descripcion"
      followsFocus
    >
      <TextKey
        name="descripcion"
        label="📝 Descripción"
        required
        placeholder="Ej: Reparación equipo {{marca}}"
        inserts
      />
      <TextKey name="monto" label="💰 Monto" required placeholder="Ej: {{monto}} o 50000" inserts />
      {categoriasGasto.length > 0 ? (
        <SelectKey
          name="categoria_id"
          label="📂 Categoría"
          required
          placeholder="Seleccionar categoría..."
          options={categoriasGasto.map(({ id, nombre, codigo, icono }) => ({
            value: id,
            label: `${icono || '📂'} ${nombre}${codigo ? ` (${codigo})` : ''}`,
          }))}
        />
      ) : (
        <>
          <TextKey
            name="categoria_id"
            label="📂 Categoría"
            required
            placeholder="ID de categoría o {{variable}}"
            aims
          />
          <Alert tone="warning">
            ⚠️ No se encontraron categorías de gasto activas. Ingresa el ID manualmente.
          </Alert>
        </>
      )}
      <TextKey name="fecha" label="📅 Fecha" placeholder="Ej: {{fecha}} o 2025-01-15 (vacío = hoy)" inserts />
      <TextKey name="proveedor" label="🏪 Proveedor" placeholder="Ej: {{proveedor}} o Empresa ABC" inserts />
      <TextKey name="guardar_en" label="💾 Guardar resultado en" mono usual="gasto" placeholder="gasto" />
      <Note>
        💡 **Nota:** El gasto se crea con estado de aprobación "pendiente" y debe ser aprobado desde el módulo
        Finanzas.
      </Note>
      <Preview>
        <Line label="📝 Desc:">{textOf(config.descripcion) || '(requerido)'}</Line>
        <Line label="💰 Monto:">{textOf(config.monto) || '(requerido)'}</Line>
        <Line label="📂 Cat:">{known?.nombre ?? (category ? `ID: ${category}` : '(requerido)')}</Line>
        {textOf(config.fecha) && <Line label="📅 Fecha:">{textOf(config.fecha)}</Line>}
        {textOf(config.proveedor) && <Line label="🏪 Prov:">{textOf(config.proveedor)}</Line>}
      </Preview>
    </Panel>
  )
}

registerConfigurator('finanzas_crear_gasto', FinanzasCrearGastoConfig)
