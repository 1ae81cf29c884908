/*
 * Enters contacts and companies that overlap, and one deal with its way through the stages. The
 * doubles agree in an email, a phone or a web domain, often spelled differently, and their names
 * differ too. Ids are fixed, so the records can point to each other.
 */
import { inDays } from '../../core/clock'
import { dayIn } from '../../core/days'
import { companies, contacts, deals, stageMoves } from '../records'

/** People and companies that were entered twice, or three times. */
export default function demo() {
  // `more` is spread last and so wins over the values above it. Higher ids are older: 901 lies 41
  // days back, 905 lies 45.
  const person = (
    id: number,
    nombre: string,
    apellido: string,
    more: Parameters<typeof contacts.create>[0] | object,
  ) =>
    contacts.create({
      id,
      nombre,
      apellido,
      es_principal: false,
      valores_custom: [],
      created_at: inDays(-id + 860),
      ...more,
    })
  person(901, 'Gonzalo', 'Retamal Cid', {
    email: 'g.retamal@hostalfaro.test',
    crm_empresa_id: 901,
    cargo: 'Administrador',
  })
  // Has the email of 901 except for capitals, but belongs to the other company.
  person(902, 'Gonzalo', 'Retamal', {
    email: 'G.Retamal@hostalfaro.test',
    telefono: '+56977120034',
    crm_empresa_id: 902,
  })
  person(903, 'Pilar', 'Echeñique Rivas', {
    telefono: '+56 9 6644 1290',
    email: 'pilar@hostalfaro.test',
    crm_empresa_id: 901,
  })
  // Contacts 903 to 905 share one phone in three spellings: with +56 and spaces, without the
  // country code, and with 56 but no plus.
  person(904, 'María del Pilar', 'Echeñique', { telefono: '966441290' })
  person(905, 'Pili', '', { telefono: '56966441290', rut: '11.847.392-5' })

  const company = (id: number, nombre_empresa: string, more: object) =>
    companies.create({
      id,
      nombre_empresa,
      estado: 'prospecto',
      industria: 'Turismo',
      habilitado: true,
      id_pais: 1,
      created_at: inDays(-id + 870),
      ...more,
    })
  company(901, 'Hostal El Faro', { rut: '77.401.226-5', comuna: 'Coquimbo' })
  company(902, 'Ostal El Faro Ltda.', { telefono: '+56512231845', sitio_web: 'https://hostalfaro.test' })

  deals.create({
    id: 901,
    titulo: 'Reservas y caja del hostal',
    etapa: 'propuesta',
    valor_estimado: 1_460_000,
    moneda: 'CLP',
    crm_empresa_id: 902,
    crm_contacto_id: 902,
    asignado_a: 4,
    fecha_cierre_estimada: dayIn(40),
    created_at: inDays(-52),
    updated_at: inDays(-37),
  })
  // Has to agree with the deal: 52 and 37 days are its `created_at` and `updated_at`, and the last
  // stage is its `etapa`.
  const way = [
    ['prospecto', 52],
    ['calificado', 45],
    ['propuesta', 37],
  ] as const
  // Each move starts where the one before it ended; the first has none before it, so `desde` is
  // null.
  for (const [index, [hasta, days]] of way.entries())
    stageMoves.create({
      deal_id: 901,
      desde: way[index - 1]?.[0] ?? null,
      hasta,
      created_at: inDays(-days),
    })
}
