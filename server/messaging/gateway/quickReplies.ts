/*
 * Manages the company's prepared answers and fills them in for a conversation. Creating, changing
 * and deleting go through the shared resource routes, with separate ones for the active list and
 * for switching a reply on or off. Applying a reply gathers the values from the conversation, the
 * incident behind it and the agent, and returns the finished text or the names of the missing
 * values. Nothing is sent or stored by that step.
 */
import { filledGatewayReply } from '@/messaging/model/gateway'
import { merchantAddress } from '@/servicedesk/model/incident'
import { getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { shownDay } from '../../core/days'
import { back } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, patch, post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { flag, idOf, max, optional, required, unique, validate } from '../../core/validation'
import { incidentBehind } from '../knownByNumber'
import { MAY } from '../permissions'
import { askedConversation, gatewayReplies, ONE, type StoredConversation } from './records'

const NAME = 'textmebot.respuestas-rapidas'
const PATH = '/textmebot/respuestas-rapidas'
/**
 * Spread into each route here, so that they all ask for the same permission.
 */
const guard = { permission: MAY.readGateway }

/** What the server knows of a conversation, by the placeholders' names. */
function valuesOf(conversation: StoredConversation, agent: StaffUser) {
  const { nombre_contacto, telefono } = conversation
  // There may be no incident. The values taken from it are then empty, and a reply that uses one
  // of them is reported as incomplete.
  const incident = incidentBehind(conversation)
  const visit = incident?.fecha_agendamiento_1
  return {
    nombre: nombre_contacto,
    telefono,
    comercio: incident?.nombre_fantasia || incident?.razon_social,
    direccion: incident && merchantAddress(incident),
    incidente: incident?.incidente,
    estado_incidente: incident && getEstadoLabel(incident.estado),
    fecha_visita: shownDay(visit),
    agente: agent.nombre,
  }
}

export default [
  get(`${NAME}.activas`, { path: `${PATH}/activas`, ...guard }, () => ({
    respuestas: gatewayReplies
      .where({ activo: true })
      .sort((one, other) => one.nombre.localeCompare(other.nombre)),
  })),

  ...resource(NAME, {
    records: gatewayReplies,
    ...guard,
    only: ['index', 'store', 'update', 'destroy'],
    path: PATH,
    param: 'respuesta',
    props: { list: 'respuestas', record: 'respuesta' },
    screens: { index: 'messaging/gateway/replies/RespuestasRapidas' },
    pageSize: 60,
    sort: 'nombre',
    rules: {
      nombre: [required, max(100), unique(gatewayReplies, 'nombre')],
      descripcion: [optional, max(255)],
      mensaje: [required, max(4096)],
      activo: [flag],
    },
    texts: { stored: 'Respuesta rápida creada.', updated: 'Respuesta rápida actualizada.', destroyed: '' },
  }),

  patch(`${NAME}.activar`, { path: `${PATH}/{respuesta}/activar`, ...guard }, ({ params }) => {
    // The wanted state is sent explicitly and not toggled, so repeating the request changes
    // nothing further.
    const { activo } = validate({ activo: [required, flag] })
    const { nombre } = gatewayReplies.update(params.respuesta!, { activo })
    return back().with({ success: `"${nombre}" quedó ${activo ? 'activa' : 'inactiva'}.` })
  }),

  post(
    'textmebot.procesar-respuesta-rapida',
    { path: `${ONE}/procesar-respuesta-rapida`, ...guard },
    ({ user, params }) => {
      // The conversation is checked first, so an agent cannot draw a merchant's data out of a
      // colleague's conversation through a reply.
      const conversation = askedConversation(user, params.conversacion)
      const { respuesta_id } = validate({ respuesta_id: [required, idOf(gatewayReplies)] })
      const reply = gatewayReplies.findOrFail(respuesta_id)
      // On this refusal mensaje holds the reason, while on success it holds the text to send, so
      // callers must look at success first.
      if (!reply.activo) return { success: false, mensaje: 'Esta respuesta rápida está inactiva.' }
      const { missing, text } = filledGatewayReply(reply.mensaje, valuesOf(conversation, user))
      // One missing value is enough to withhold the text. Reply 2 on a conversation without a
      // visit date gives variables_faltantes with fecha_visita.
      return missing.length > 0
        ? { success: false, variables_faltantes: missing }
        : { success: true, mensaje: text }
    },
  ),
]
