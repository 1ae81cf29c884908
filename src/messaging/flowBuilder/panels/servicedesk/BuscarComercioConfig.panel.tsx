/*
 * Draws the settings of the step that looks up a merchant by its code: the code to search for and
 * the prefix of the variables that receive its data. The fields name the config key they edit and
 * get no handler here, while the panel takes the whole props through `of`. The preview is worked
 * out from config on each render. Registration runs when the module loads, so the type has no
 * panel until something imports it.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

export default function BuscarComercioConfig(props: ConfiguratorProps) {
  const { config } = props
  // An empty prefix falls back to 'comercio', the same word the field gets as `usual`, so change
  // both together. With nothing stored the preview reads {{comercio_encontrado}}; with 'tienda' it
  // reads {{tienda_encontrado}}. The fallback is for display and is not written to config here.
  const prefix = textOf(config.guardar_en) || 'comercio'
  return (
    <Panel
      of={props}
      title="Buscar Comercio"
      help={{
        title: 'Buscar Comercio',
        text: 'Busca un comercio por su codigo y retorna toda su informacion.',
        lines: [
          ['Datos:', 'nombre, razon social, categoria, direccion, contacto, etc.'],
          ['Tickets:', 'Incluye resumen de incidentes (abiertos/total)'],
          ['Multi-empresa:', 'Filtra automaticamente por empresa'],
        ],
      }}
      target="valor"
    >
      <TextKey
        name="valor"
        label="Codigo de Comercio"
        required
        mono
        placeholder="{{codigo_comercio}} o 12345678"
        hint="El codigo unico del comercio en el sistema QPL."
        inserts
      />
      <TextKey
        name="guardar_en"
        label="Prefijo de variables"
        mono
        usual="comercio"
        placeholder="comercio"
        hint="Las variables se guardan como {{prefijo_campo}}, ej: {{comercio_nombre_fantasia}}."
      />
      <Note title="Datos retornados automaticamente:">
        nombre_fantasia, razon_social, categoria, comuna, ciudad, region, direccion, correo, contacto, rut
        (valida_rut), codigo, serie_ajustada
      </Note>
      <Preview title="Info de tickets incluida:">
        <Line label="tiene_ticket_abierto">boolean si hay ticket abierto</Line>
        <Line label="ticket_abierto_numero">numero KVR del ticket abierto</Line>
        <Line label="ticket_abierto_estado">estado del ticket abierto</Line>
        <Line label="total_tickets">cantidad total de tickets</Line>
      </Preview>
      <Preview>
        <Line label="Buscar:">{textOf(config.valor) || '(sin valor)'}</Line>
        <Line label="Prefijo:">{prefix}</Line>
        <Line label="Resultado en:">{`{{${prefix}_encontrado}}`}</Line>
      </Preview>
    </Panel>
  )
}

registerConfigurator('qpl_buscar_comercio', BuscarComercioConfig)
