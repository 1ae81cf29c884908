/*
 * Turns a gateway conversation into a CRM contact. The first route gives the form what it needs:
 * name and phone from the conversation, and the companies, stages and types to choose from. The
 * second creates the contact, keeps a note as an activity of its own and links the conversation to
 * the contact. Both begin with askedConversation, so the conversation is looked up for the user
 * before anything is read or created.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import type { CrmContact } from '@/crm/model/contacts'
import type { New } from '../../core/records'
import { get, post } from '../../core/routes'
import { email, idOf, max, optional, required, validate } from '../../core/validation'
import { contactStages, contactTypes } from '../../crm/catalogueRecords'
import { activities, companies, contacts } from '../../crm/records'
import { MAY } from '../permissions'
import { askedConversation, gatewayConversations, ONE } from './records'

/**
 * Keeps the three fields the form needs, so whatever else a stage or type holds isn't sent.
 */
const named = ({ id, slug, nombre }: { id: number; slug: string; nombre: string }) => ({ id, slug, nombre })

export default [
  get(
    'textmebot.datos-formulario-crm',
    { path: `${ONE}/datos-formulario-crm`, permission: MAY.readGateway },
    ({ user, params }) => {
      const { nombre_contacto, telefono } = askedConversation(user, params.conversacion)
      // A conversation without a name gives an empty field rather than null, and the number gets a
      // + in front of the stored one. Companies are sorted by name for the list.
      return {
        success: true,
        nombre_prefill: nombre_contacto ?? '',
        telefono_prefill: `+${telefono}`,
        empresas_crm: companies
          .all()
          .map(({ id, nombre_empresa }) => ({ id, nombre: nombre_empresa }))
          .sort((one, other) => one.nombre.localeCompare(other.nombre)),
        etapas: contactStages.all().map(named),
        tipos: contactTypes.all().map(named),
      }
    },
  ),

  post(
    'textmebot.crear-contacto-crm',
    { path: `${ONE}/crear-contacto-crm`, permission: MAY.readGateway },
    ({ user, params }) => {
      const conversation = askedConversation(user, params.conversacion)
      // notas is taken out because it isn't a field of the contact: it becomes an activity below.
      // crm_empresa_id has to be the id of a company in the collection.
      const { notas, ...fields } = validate({
        nombre: [required, max(100)],
        apellido: [required, max(100)],
        email: [required, email, max(255)],
        telefono: [optional, max(20)],
        whatsapp: [optional, max(20)],
        cargo: [optional, max(100)],
        crm_empresa_id: [optional, idOf(companies)],
        rol_decision: [optional, max(50)],
        etapa: [optional, max(50)],
        tipo_contacto: [optional, max(50)],
        notas: [optional, max(2000)],
      })
      // The contact is assigned to whoever creates it, not to the agent of the conversation.
      const contacto = contacts.create({ ...fields, usuario_asignado_id: user.id } as New<CrmContact>)
      if (notas) {
        // The pair actividad_type and actividad_id ties the note to its owner, so the contact must
        // exist first. An empty note creates no activity.
        activities.create({
          tipo: 'nota',
          titulo: 'Nota',
          descripcion: notas,
          actividad_type: ACTIVITY_OWNERS.contacto,
          actividad_id: contacto.id,
          creador_id: user.id,
        } as Parameters<typeof activities.create>[0])
      }
      // Comes last because it needs the new contact's id. Creating another contact from the same
      // conversation moves the link to that one.
      gatewayConversations.update(conversation.id, { crm_contacto_id: contacto.id })
      return { success: true, message: 'Contacto creado exitosamente', contacto }
    },
  ),
]
