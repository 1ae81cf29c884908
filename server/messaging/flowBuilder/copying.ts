/*
 * Lists the companies that may receive a flow and copies a flow with its steps to one of them.
 * Both routes go through `targets`, which refuses everybody but the platform's owner. `copyTo`
 * then passes each step's settings through `handedOver`, which drops what belongs to the source,
 * and through `redirected`, which turns the links to the new steps.
 */
import { redirected } from '@/messaging/model/flowLinks'
import { headersOf, type NodeConfig } from '@/messaging/model/flows'
import { companies, isPlatformOwner, PLATFORM_OWNER } from '../../accounts/companies/records'
import { forbidden, invalid } from '../../core/refusals'
import { get, post } from '../../core/routes'
import { transaction } from '../../core/transaction'
import { integer, required, validate } from '../../core/validation'
import { readyFiles } from '../files'
import { MAY } from '../permissions'
import { flowNodes, flows, nodesOf } from './records'

const manages = { permission: MAY.writeBots }

/** The platform's owner prepares flows for the others. */
const targets = () => {
  if (!isPlatformOwner()) throw forbidden()
  return companies.where(({ id, estado_empresa }) => id !== PLATFORM_OWNER && estado_empresa === 'Activo')
}

/** Ids that mean a record of one company: there is another one behind them elsewhere, or none. */
const OWN_IDS = ['tag_ids', 'agente_id', 'rol_id', 'categoria_id', 'empresa_id', 'incidente_id', 'reserva_id']
const isReference = (value: unknown) => typeof value === 'string' && value.includes('{{')
/** A search by the number of a record. */
const isOwnId = (name: string, { criterio }: NodeConfig) =>
  OWN_IDS.includes(name) || (name === 'valor' && criterio === 'id')

/** What another company may have of a step: its texts and `{{references}}`, none of the source's records and keys. */
export function handedOver(config: NodeConfig): NodeConfig {
  // With `criterio` 'id', a `valor` of '12' is dropped, since it is the number of a record, while
  // one like '{{reserva_id}}' stays. With another `criterio` both stay.
  const kept = Object.entries(config).filter(
    ([name, value]) => name !== 'registros_seleccionados' && (!isOwnId(name, config) || isReference(value)),
  )
  const copy = Object.fromEntries(kept)
  // The names of headers are kept, so that the receiving company sees which values it has to fill
  // in.
  if (Array.isArray(copy.cabeceras))
    copy.cabeceras = headersOf(copy).map(({ nombre }) => ({ nombre, valor: '' }))
  return copy
}

function copyTo(company: number, id: number) {
  const { created_at: _, updated_at: __, id: ___, ...flow } = flows.findOrFail(id)
  const { trigger_config } = flow
  // The copy starts switched off, and a tag that triggers it is emptied: that id belongs to the
  // source company.
  const copy = flows.of(company).create({
    ...flow,
    activo: false,
    trigger_config: 'tag_id' in trigger_config ? { ...trigger_config, tag_id: null } : trigger_config,
  })
  const nodes = nodesOf(id)
  // Steps may link to later ones, so all are created first with empty settings. Only then is each
  // old id known with its new one.
  const newIds = new Map(
    nodes.map(({ id, nombre, tipo, posicion_x, posicion_y }) => [
      id,
      flowNodes
        .of(company)
        .create({ flujo_id: copy.id, nombre, tipo, posicion_x, posicion_y, configuracion: {} }).id,
    ]),
  )
  // The settings are cleaned before the links are turned. A link to a step outside this flow
  // becomes null.
  for (const { id, configuracion } of nodes) {
    const config = redirected(handedOver(configuracion), target => newIds.get(target) ?? null)
    flowNodes.of(company).update(newIds.get(id)!, { configuracion: config })
    // Its people may open the files that the copied messages send.
    const file = readyFiles.first({ address: String(config.url ?? '') })
    if (file && !readyFiles.of(company).first({ address: file.address }))
      readyFiles.of(company).create({ address: file.address, nombre: file.nombre })
  }
  return copy
}

export default [
  get('whatsapp.flujos.empresas-disponibles', manages, () => ({
    empresas: targets().map(({ id, nombre_empresa, ruc_empresa }) => ({
      id,
      nombre: nombre_empresa,
      ruc: ruc_empresa ?? null,
    })),
  })),

  post(
    'whatsapp.flujos.copiar-empresa',
    { path: '/whatsapp/flujos/{flujo}/copiar-empresa', ...manages },
    ({ params }) => {
      // This comes first, so whoever may not copy is refused before the flow is looked up.
      const open = targets()
      const { id } = flows.findOrFail(params.flujo)
      const { empresa_destino_id } = validate({ empresa_destino_id: [required, integer] })
      const company = open.find(({ id }) => id === empresa_destino_id)
      if (!company) throw invalid({ empresa_destino_id: 'Esta empresa no puede recibir el flujo.' })
      // A copy is many writes, so they stand or fall together.
      const { id: flujo_id } = transaction(() => copyTo(company.id, id))
      return { success: true, flujo_id, message: `Flujo copiado a ${company.nombre_empresa}.` }
    },
  ),
]
