/*
 * Gathers all that a printed work order can show of one ticket into a single OtDataContext.
 * orderData joins the ticket with its last visit, client, site, contact and technician, and turns
 * what is absent into empty text, 0, null or an empty list, so that a template can name any field.
 * Moments pass through written(), which the short date and the hour are then cut from. The order's
 * number is also drawn as a barcode by a WebAssembly writer that is loaded once and shared by
 * later calls.
 */
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { addressOf, workPlace } from '@/fieldservice/model/place'
import { ticketStates } from '@/fieldservice/model/tickets'
import type { OtDataContext } from '@/fieldservice/workOrders/document/data'
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { people } from '../../accounts/users/records'
import { now } from '../../core/clock'
import { localTime } from '../../core/days'
import type { Saved } from '../../core/records'
import { companies } from '../../core/staff'
import { companies as crmCompanies, contacts as crmContacts } from '../../crm/records'
import {
  clients,
  type FieldTicket,
  peopleFor,
  servicePoints,
  services,
  shownTicket,
  ticketTypes,
} from '../records'
import { answersOf } from '../tickets/answers'

/** `14/03/2025 16:40`, as the company's clock shows it. */
function written(moment: string | number | null | undefined): string {
  // Null, an empty string and 0 print as nothing.
  if (!moment) return ''
  // Numbers and texts ending in Z or an offset such as -03:00 are instants and must be moved to
  // local time. A plain 2025-03-14 has no zone and is kept, since shifting it could change the
  // day.
  const hasZone = typeof moment === 'number' || /(Z|[+-]\d\d:?\d\d)$/.test(moment)
  const local = hasZone ? localTime(moment) : moment
  const [day = '', time = ''] = local.split(/[T ]/)
  // 2025-03-14T16:40:00 splits into day and time, giving 14/03/2025 16:40. Without a time the trim
  // removes the trailing space, which leaves just the day.
  return `${day.split('-').reverse().join('/')} ${time.slice(0, 5)}`.trim()
}
/**
 * Both cuts rely on the fixed width of written(): ten characters of date, a space, then the time.
 * Empty text gives empty text.
 */
const dayOf = (text: string) => text.slice(0, 10)
const timeOf = (text: string) => text.slice(11)

/** What a ticket's work order says, by its last visit. */
export async function orderData(record: Saved<FieldTicket>): Promise<OtDataContext> {
  const ticket = shownTicket(record)
  // Undefined for a ticket nobody has visited yet, hence the optional access to visit below.
  const visit = record.historial_visitas.at(-1)
  const site = ticket.punto_servicio
  const [contact] = peopleFor(record)
  // The order of the contact's own entries decides, not that of the arguments: a whatsapp listed
  // before a telefono is the one returned.
  const contactOf = (...kinds: string[]) =>
    contact?.datos?.find(({ tipo }) => kinds.includes(tipo))?.valor ?? ''
  const phone = contactOf('telefono', 'whatsapp')
  const client = clients.find(record.cliente_id)
  const documento = servicePoints.find(record.punto_servicio_id)?.documento ?? ''
  // Whoever made the last visit comes before whoever has the ticket now, as it may have changed
  // hands since.
  const technician = people.find(visit?.tecnico_datos?.id ?? record.tecnico_id)
  // Ticket 42 becomes OT-0000042; an id longer than seven digits is kept whole.
  const numero = `OT-${String(record.id).padStart(7, '0')}`
  // Read once, so that the long and the short generation date can't disagree.
  const made = written(now())
  const closed = written(visit?.fecha_cierre)
  const type = ticketTypes.find(record.tipo_ticket_id)
  const service = services.find(record.servicio_id)
  const address = addressOf(workPlace(ticket))
  const ownDevice = { serie: record.equipo_serie, modelo: record.equipo_marca_modelo }
  // Devices noted at the visit replace the ticket's own one, which counts only if it has a serial
  // number. The list also gives cantidad_equipos, so that the total matches the rows printed.
  const devices = visit?.series?.length ? visit.series : record.equipo_serie ? [ownDevice] : []
  return {
    ot: {
      numero,
      fecha_generacion: made,
      fecha_generacion_corta: dayOf(made),
      codigo_barras: await barcode(numero),
    },
    ticket: {
      id: record.id,
      numero_ticket: record.numero_ticket,
      titulo: record.titulo,
      descripcion: record.descripcion ?? '',
      prioridad: priorities.label(record.prioridad),
      estado: ticketStates.label(record.estado),
      diagnostico: visit?.motivo_cierre ?? '',
      solucion: visit?.observaciones ?? '',
      observaciones: record.observaciones ?? '',
      fecha_creacion: written(record.created_at),
      fecha_programada: written(record.fecha_agendada),
      notas: record.observaciones ?? '',
      equipo_marca_modelo: record.equipo_marca_modelo ?? '',
      equipo_serie: record.equipo_serie ?? '',
    },
    servicio: {
      id: record.servicio_id,
      nombre: service?.nombre ?? '',
      descripcion: service?.descripcion ?? '',
    },
    tipo_ticket: { id: type?.id ?? 0, nombre: type?.nombre ?? '', descripcion: '' },
    cliente: {
      id: record.cliente_id,
      nombre: ticket.cliente?.razon_social || ticket.cliente?.nombre || '',
      // The CRM knows it of a client, and a client without a link to it has that of its site.
      rut:
        crmCompanies.find(client?.crm_empresa_id)?.rut ||
        crmContacts.find(client?.crm_contacto_id)?.rut ||
        documento,
      email: client?.email || contactOf('email'),
      telefono: client?.telefono || phone,
      direccion: client?.direccion || address,
    },
    punto_servicio: {
      id: record.punto_servicio_id ?? 0,
      nombre: site?.nombre ?? '',
      codigo: site?.codigo_referencia ?? '',
      codigo_referencia: site?.codigo_referencia ?? '',
      direccion: site?.direccion ?? '',
      numero_direccion: site?.numero_direccion ?? '',
      comuna: site?.comuna?.nombre ?? '',
      direccion_completa: address,
      documento,
      contacto_nombre: contact?.nombre_completo ?? '',
      contacto_telefono: phone,
    },
    tecnico: {
      id: technician?.id ?? 0,
      nombre: technician ? fullName(technician) : '',
      rut: technician?.numero_documento ?? '',
      email: technician?.email ?? '',
      telefono: technician?.telefono_corporativo ?? '',
      foto_url: technician?.foto_perfil_url ?? '',
      empresa: companies.find(technician?.id_empresa_pertenece)?.nombre_empresa ?? '',
    },
    visita: {
      numero: visit?.numero_visita ?? record.historial_visitas.length,
      resultado: visit?.resultado ?? '',
      fecha: dayOf(closed),
      hora_inicio: '',
      hora_fin: timeOf(closed),
      observaciones: visit?.observaciones ?? '',
      cantidad_equipos: devices.length,
      nombre_entrega: visit?.nombre_entrega ?? '',
      contacto_entrega: visit?.contacto_entrega ?? '',
    },
    equipos: devices.map(({ serie, modelo }) => ({
      movimiento: 'Retiro',
      tipo: ticket.tipo_equipo?.nombre ?? '',
      modelo: modelo ?? '',
      serie: serie ?? '',
      serie_nueva: '',
      estado: '',
      observacion: '',
      ddll: '',
    })),
    campos_dinamicos: Object.fromEntries(
      answersOf(record).map(({ nombre, valor, ...field }) => {
        // Answers are keyed by field name, so of two with the same name the later one stays. Only
        // text in date fields is rewritten; other values keep their type.
        const isDay = field.tipo.startsWith('date') && typeof valor === 'string'
        return [nombre, { ...field, valor: isDay ? written(valor) : valor }]
      }),
    ),
    firmas: { tecnico: visit?.firmas?.firma_tecnico ?? null, cliente: visit?.firmas?.firma_entrega ?? null },
    evidencias: visit?.fotos ?? [],
  }
}

/**
 * Holds the promise rather than a finished flag, so calls that arrive during loading wait for the
 * same one.
 */
let writer: Promise<unknown> | undefined

async function loadWriter() {
  const file = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
  // A Buffer's own buffer may be a larger shared pool. Copying into a new Uint8Array gives an
  // ArrayBuffer with exactly the file's bytes.
  const { buffer } = new Uint8Array(await readFile(file))
  // Given the bytes, the library needn't locate and fetch the file itself; fireImmediately makes
  // it instantiate now, so the promise covers that work too.
  return prepareZXingModule({ overrides: { wasmBinary: buffer }, fireImmediately: true })
}

async function barcode(text: string): Promise<string> {
  // Assigned before the first await, so two orders printed at once start one load.
  writer ??= loadWriter()
  await writer
  const { svg } = await writeBarcode(text, { format: 'Code128' })
  // Embedded as a data URL, the barcode needs no request of its own, and Base64 spares escaping
  // the quotes and # signs of the SVG.
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`
}
