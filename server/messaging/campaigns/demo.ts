/*
 * Creates one campaign for each state in NAMES and puts CRM contacts on all but the draft. The
 * scheduled one is begun for its date, and campaign 1 gets sends and events that start a day and a
 * half back. Campaign 1 is looked at last, so that sending goes on from this past instead of
 * repeating the first step for those who have it.
 */
import type { CampaignState, CampaignStep } from '@/messaging/model/campaigns'
import { inDays } from '../../core/clock'
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { contacts } from '../../crm/records'
import { MAY } from '../permissions'
import { addPeople } from './people'
import { campaigns, events, recipients, type StoredStep, sends } from './records'
import { begin, lookAgain } from './sending'

const mail = (
  id: number,
  asunto: string,
  text: string,
  more: Partial<Omit<CampaignStep, 'id'>> = {},
): StoredStep => ({
  id,
  numero_paso: id,
  canal: 'email',
  condicion_tipo: 'siempre',
  dias_espera: 0,
  horas_espera: 0,
  asunto,
  cuerpo_html: `<h2>Hola {{nombre}}</h2><p>${text}</p><p><a href="{{link_desuscripcion}}">No quiero recibir más mensajes</a></p>`,
  ...more,
})

/** A template that needs no values. */
const ASKS_ADDRESS = 101

/**
 * The order counts: place 0 becomes campaign 1, which fillRunning and the closing lookAgain reach
 * by that id, so the active one has to come first. Even places are mixed and get the WhatsApp step
 * between their two mails.
 */
const NAMES: [CampaignState, string][] = [
  ['activa', 'Renovación de terminales'],
  ['borrador', 'Insumos de invierno'],
  ['programada', 'Encuesta anual'],
  ['pausada', 'Nuevos medios de pago'],
  ['completada', 'Cambio de horario de soporte'],
  ['cancelada', 'Promoción de rollos'],
]

/** From this id on there are the pairs that somebody is to merge. */
const FIRST_DUPLICATE = 901

export default function demo() {
  grant('Coordinador', [MAY.seeCampaigns, MAY.writeCampaigns])
  const message = {
    ...mail(2, '', ''),
    canal: 'whatsapp' as const,
    condicion_tipo: 'no_abierto' as const,
    dias_espera: 2,
    asunto: null,
    cuerpo_html: null,
    whatsapp_template_id: ASKS_ADDRESS,
  }
  const people = contacts.where(({ id, email }) => Boolean(email) && id < FIRST_DUPLICATE).slice(0, 60)
  for (const [place, [estado, nombre]] of NAMES.entries()) {
    const isMixed = place % 2 === 0
    const campaign = campaigns.create({
      id: place + 1,
      nombre,
      estado,
      tipo: isMixed ? 'mixta' : 'email',
      descripcion: place ? null : 'Terminales con más de tres años',
      fecha_inicio: estado === 'programada' ? `${dayIn(5)}T09:00` : null,
      creador_id: 3,
      created_at: inDays(-3 - place * 8),
      pasos: [
        mail(1, `{{nombre}}, ${nombre.toLowerCase()}`, 'Tenemos novedades para {{empresa}}.'),
        ...(isMixed ? [message] : []),
        mail(isMixed ? 3 : 2, '¿Pudiste verlo?', 'Quedamos atentos a tu respuesta.', {
          condicion_tipo: 'no_respondido',
          dias_espera: 4,
        }),
      ],
    })
    if (estado !== 'borrador')
      addPeople(
        campaign,
        people.slice(0, place ? 12 : 60).map(({ id }) => id),
        'crm_contacto_id',
      )
    // begin waits for a date only where the campaign is a draft. Passed on as 'programada' it
    // would start now, so it gets a copy that says 'borrador'.
    if (estado === 'programada') begin({ ...campaign, estado: 'borrador' })
  }
  fillRunning()
  lookAgain(campaigns.findOrFail(1))
}

/** Of every kind: who opened, clicked, answered, left, and whose address was wrong. */
function fillRunning() {
  const kinds = ['abierto', 'click', 'respondido', 'whatsapp_delivered', 'whatsapp_read', 'whatsapp_sent']
  for (const [place, { id }] of recipients.where({ campana_id: 1 }).entries()) {
    // Places 5, 11, 17 and so on stay 'pendiente' without a send, so the first look has somebody
    // to write to.
    if (place % 6 === 5) continue
    // Each place is 2.88 minutes after the one before, so place 10 starts 28.8 minutes after place
    // 0. Step 2 waits two days, so it falls due about half a day from now.
    const at = (hours: number) => inDays(-1.5 + hours / 24 + place / 500)
    const estado = place % 11 === 4 ? 'fallido' : place % 7 === 3 ? 'enviado' : 'entregado'
    const envio = sends.create({
      campana_id: 1,
      destinatario_id: id,
      paso_id: 1,
      numero_paso: 1,
      canal: 'email',
      estado,
      error: estado === 'fallido' ? 'La dirección no existe.' : null,
      created_at: at(0),
    })
    const note = (tipo: string, hours: number) =>
      events.create({
        campana_id: 1,
        destinatario_id: id,
        envio_id: envio.id,
        tipo,
        created_at: at(hours),
      })
    note(estado === 'fallido' ? 'fallido' : 'enviado', 0)
    // Place 2 opens after one hour and clicks after two; place 7 also answers after three.
    if (estado === 'entregado')
      for (const [order, kind] of kinds.slice(0, place % 4).entries()) note(kind, order + 1)
    const left = place % 13 === 6
    if (left) note('desuscrito', 5)
    recipients.update(id, {
      estado: left ? 'desuscrito' : place % 17 === 9 ? 'excluido' : 'en_progreso',
      pasos_hechos: [1],
      ultimo_envio_at: at(0),
    })
  }
}
