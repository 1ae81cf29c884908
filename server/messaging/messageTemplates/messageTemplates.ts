/*
 * Stores reusable messages and serves the page that manages them. Templates and quick replies
 * share one collection and differ only in `tipo`: the page lists one kind at a time, while
 * creating, editing and deleting go through the generic resource routes. Switching a message on or
 * off has its own route, which therefore announces the change itself. All of them ask for the same
 * permission.
 */
import type { MessageTemplateEntry, MessageTemplateKind } from '@/messaging/model/messageTemplates'
import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { collection } from '../../core/records'
import { back, page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, patch } from '../../core/routes'
import { flag, matches, max, oneOf, optional, required, unique, validate } from '../../core/validation'
import { MAY } from '../permissions'

type StoredMessage = MessageTemplateEntry & { tipo: MessageTemplateKind }

/** Reusable messages of both kinds; the quick replies among them are `{ tipo: 'respuesta', activo: true }`. */
export const messageTemplates = collection<StoredMessage>('whatsapp_mensajes', {
  defaults: { activo: true, favorito: false },
})

const NAME = 'whatsapp.mensajes-plantilla'
const PATH = '/whatsapp/mensajes-plantilla'
/**
 * The resource routes take this name as it is; the activation route adds the leading dot and
 * "Event" on its own, so a change here reaches both.
 */
const EVENT = 'MensajePlantilla'
const manages = { permission: MAY.writeMessages }

export default [
  get(`${NAME}.index`, manages, ({ query }) => {
    // Anything but "respuesta", a missing value included, shows the templates.
    const tipo = query.tipo === 'respuesta' ? 'respuesta' : 'template'
    const rows = messageTemplates.where({ tipo })
    const found = filtered(rows, {
      search: ['nombre', 'descripcion', 'atajo', 'mensaje'],
      filters: ['categoria', 'activo'],
      fields: ['categoria'],
      sort: 'nombre',
    })
    // Collected from `rows` and not from `found`, so the choice of categories stays whole while a
    // filter is on. Messages without a category add nothing: "Visitas", null and "Visitas" give a
    // single "Visitas".
    const categories = new Set(rows.flatMap(({ categoria }) => categoria ?? []))
    // `tipo` comes after the filters that were sent, so the page gets the kind really shown even
    // when the query held something else.
    return page('messaging/messageTemplates/Templates', {
      plantillas: paginated(found, { size: 24 }),
      tipo,
      categorias: [...categories].sort((one, other) => one.localeCompare(other)),
      filters: { ...sentFilters(), tipo },
    })
  }),

  ...resource(NAME, {
    records: messageTemplates,
    ...manages,
    only: ['store', 'update', 'destroy'],
    path: PATH,
    param: 'mensaje',
    rules: {
      tipo: [required, oneOf('template', 'respuesta')],
      nombre: [required, max(100)],
      descripcion: [optional, max(255)],
      categoria: [optional, max(50)],
      atajo: [optional, max(30), matches(/^\S+$/), unique(messageTemplates, 'atajo')],
      mensaje: [required, max(4096)],
      activo: [flag],
      favorito: [flag],
    },
    texts: { stored: 'Mensaje creado.', updated: 'Mensaje actualizado.', destroyed: 'Mensaje eliminado.' },
    event: EVENT,
  }),

  patch(`${NAME}.activar`, { ...manages, path: `${PATH}/{mensaje}/activar` }, ({ params }) => {
    // The wanted state is sent and not flipped, so repeating a request leaves the message as it
    // was. Here the flag is required; the form's rules let it be left out.
    const { activo } = validate({ activo: [required, flag] })
    const { id, nombre } = messageTemplates.update(params.mensaje!, { activo })
    broadcast(`empresa.${currentTenant()}`, `.${EVENT}Event`, { id, accion: 'updated' })
    return back().with({ success: `"${nombre}" quedó ${activo ? 'activo' : 'inactivo'}.` })
  }),
]
