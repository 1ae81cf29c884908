/*
 * Draws the settings of the step that lists a merchant's devices, with a switch that leaves out
 * the withdrawn ones. The shared merchant fields supply the criterion and its value and need the
 * panel around them. The switch's description and the preview's filter line both follow one flag
 * worked out from config.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { SwitchKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { criterionLabel, MerchantKeys } from '@/messaging/flowBuilder/panels/servicedesk/MerchantKeys'

/**
 * Shared by the field and the preview, so an empty variable name is shown as the same name in
 * both.
 */
const USUAL = 'serie_seleccionada'

export default function ListarSeriesConfig(props: ConfiguratorProps) {
  const { config } = props
  // Only a stored false turns the filter off. A step without the key, or with null or some text in
  // it, counts as active only, which agrees with the switch being on by default. Testing for
  // truthiness instead would show new steps as listing all devices.
  const isActiveOnly = config.solo_activas !== false
  return (
    <Panel
      of={props}
      title="Listar Series/Equipos"
      help={{
        title: 'Listar Series/Equipos',
        text: 'Lista las series (equipos POS) asociadas a un comercio.',
        lines: [
          ['serie:', 'Numero de serie del equipo'],
          ['ddll:', 'Identificador DDLL'],
          ['retirada:', 'si/no - indica si fue retirada'],
          ['valorizado:', 'Valor del equipo'],
          ['Filtro activas:', "Excluye equipos con retirada='si'"],
        ],
      }}
      target="valor"
    >
      <MerchantKeys label="Buscar series por" />
      <SwitchKey
        name="solo_activas"
        usual
        label="Solo series activas"
        description={
          isActiveOnly
            ? 'Excluye equipos con retirada = "si"'
            : 'Muestra todas las series incluyendo retiradas'
        }
      />
      <TextKey
        name="guardar_seleccion"
        label="Variable para guardar seleccion"
        mono
        usual={USUAL}
        placeholder={USUAL}
        hint="Si hay multiples series, el usuario elige y se guardan los datos en esta variable."
      />
      <Note title="Datos de cada serie:">
        serie (numero de serie), ddll, retirada (si/no), retirada_at (fecha), valorizado, codigo_comercio
      </Note>
      <Preview>
        <Line label="Buscar por:">{criterionLabel(config) && `**${criterionLabel(config)}**`}</Line>
        <Line label="Valor:">{textOf(config.valor) || '(sin valor)'}</Line>
        <Line label="Filtro:">{isActiveOnly ? 'Solo activas' : 'Todas'}</Line>
        <Line label="Seleccion en:">{`{{${textOf(config.guardar_seleccion) || USUAL}}}`}</Line>
      </Preview>
    </Panel>
  )
}

registerConfigurator('qpl_listar_series', ListarSeriesConfig)
