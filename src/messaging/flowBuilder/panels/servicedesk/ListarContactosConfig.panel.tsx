/*
 * Draws the settings of the step that lists a merchant's contacts and lets the user pick one. The
 * way of finding the merchant comes from the shared merchant fields, which take config from the
 * surrounding panel and so have to be rendered inside it. This component adds the variable for the
 * selection and the preview.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { criterionLabel, MerchantKeys } from '@/messaging/flowBuilder/panels/servicedesk/MerchantKeys'

/**
 * One name serves as the field's usual value, its placeholder and the preview's fallback, so the
 * three cannot drift apart. With nothing stored the preview shows {{contacto_seleccionado}}; with
 * 'quien' it shows {{quien}}.
 */
const USUAL = 'contacto_seleccionado'

export default function ListarContactosConfig(props: ConfiguratorProps) {
  const { config } = props
  return (
    <Panel
      of={props}
      title="Listar Contactos"
      help={{
        title: 'Listar Contactos',
        text: 'Lista los contactos de un comercio desde la tabla qpl_contactos.',
        lines: [
          ['Filtrado:', "Excluye contactos con validacion='no_sirve'"],
          ['Criterios:', 'Busca por codigo, KVR o QPL (resolviendo a comercio)'],
          ['Seleccion:', 'Si hay multiples, el usuario elige uno'],
        ],
        notes: ['FK: codigo_comercio vincula contactos con comercios.'],
      }}
      target="valor"
    >
      <MerchantKeys label="Buscar contactos por" />
      <TextKey
        name="guardar_seleccion"
        label="Variable para guardar seleccion"
        mono
        usual={USUAL}
        placeholder={USUAL}
        hint="Si hay multiples contactos, el usuario elige y se guardan los datos en esta variable."
      />
      <Note title="Datos de cada contacto:">
        contacto (nombre), telefono, email, cargo, whatsapp, validacion
      </Note>
      <Preview>
        <Line label="Buscar por:">{criterionLabel(config) && `**${criterionLabel(config)}**`}</Line>
        <Line label="Valor:">{textOf(config.valor) || '(sin valor)'}</Line>
        <Line label="Seleccion en:">{`{{${textOf(config.guardar_seleccion) || USUAL}}}`}</Line>
      </Preview>
    </Panel>
  )
}

registerConfigurator('qpl_listar_contactos', ListarContactosConfig)
