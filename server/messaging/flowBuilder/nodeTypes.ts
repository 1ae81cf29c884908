/*
 * Describes the catalogue's node types for the flow editor: label, look, category, how each
 * behaves in a conversation and which fields its panel shows.
 */
import { CATEGORIAS_NODO, TIPOS_NODO } from '@/messaging/model/flowCatalogue'
import type { ConfigSchemaItem, NodeTypeMeta } from '@/messaging/model/nodeTypes'
import { get } from '../../core/routes'
import { MAY } from '../permissions'

/** Types that stop until somebody answers. */
const WAITING = ['esperar_respuesta', 'formulario', 'captura_ia', 'mensaje_interactivo_botones']
/**
 * These neither wait nor go on by themselves: 'fin' gets false for both requiereRespuesta and
 * autoAvanza, while 'formulario' gets true and false.
 */
const ENDING = ['fin', 'ir_a_nodo']

/** For the type that has no panel of its own. */
const NOTE: ConfigSchemaItem[] = [
  { key: 'incidente_id', type: 'text', label: 'ID del incidente', placeholder: '{{incidente_id}}' },
  { key: 'nota', type: 'textarea', label: 'Nota', required: true, maxLength: 2000, supportsVariables: true },
]

/**
 * Expects a key of TIPOS_NODO. The NOTE fields go to types whose name contains 'agregar_nota'; the
 * others get an empty schema.
 */
const described = (tipo: string): NodeTypeMeta => {
  const { label, emoji, color, categoria } = TIPOS_NODO[tipo]!
  return {
    label,
    icon: emoji,
    color,
    category: categoria,
    description: `${CATEGORIAS_NODO[categoria]!.label}: ${label}`,
    requiereRespuesta: WAITING.includes(tipo),
    autoAvanza: !WAITING.includes(tipo) && !ENDING.includes(tipo),
    canales: ['whatsapp_oficial'],
    configSchema: tipo.includes('agregar_nota') ? NOTE : [],
  }
}

export default get('whatsapp.flujos.nodos.tipos', { permission: MAY.writeBots }, () => {
  // Hidden types are still described under tipos and are left out of tipos_disponibles alone.
  const all = Object.keys(TIPOS_NODO)
  return {
    tipos: Object.fromEntries(all.map(tipo => [tipo, described(tipo)])),
    categorias: CATEGORIAS_NODO,
    tipos_disponibles: all.filter(tipo => !TIPOS_NODO[tipo]!.hidden),
  }
})
