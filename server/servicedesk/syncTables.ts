/*
 * Registers three tables for the offline copies on phones: incidents, merchants and their
 * contacts. Each names its records, the permissions it goes by, a function for a person's own
 * rows, and a mapping to the phone's columns. That function gives undefined to whoever sees the
 * whole list, which must stay distinct from an empty list: somebody without any rows.
 */
import { permissionsOf, type StaffUser } from '../core/staff'
import { syncTable } from '../offline/syncSources'
import { incidents } from './incidents/records'
import { merchantContacts, merchantOf, merchants } from './merchants/records'
import { followsAll, isOwnOf, ownMerchants } from './ownWork'
import { MAY } from './permissions'

/** What somebody sees who neither follows all incidents nor holds the permission for the whole list. */
const ownUnless =
  <T>(permission: string, own: (user: StaffUser) => readonly T[]) =>
  (user: StaffUser) =>
    followsAll(user) || permissionsOf(user).includes(permission) ? undefined : own(user)

/** Phones know an incident's number and technician by shorter names. It changes step by step, on its screens. */
syncTable('qpl_incidentes', {
  records: incidents,
  permission: [MAY.seeIncidents, MAY.work],
  ownOf: ownUnless(MAY.seeIncidents, user => incidents.where(isOwnOf(user))),
  // A missing technician or agent becomes null, since JSON would leave an undefined column out of
  // the row.
  toRow: ({ id, incidente, tecnico_qpl_id, agente_id, estado, prioridad, created_at, updated_at }) => ({
    id,
    numero: incidente,
    tecnico_id: tecnico_qpl_id ?? null,
    usuario_id: agente_id ?? null,
    estado,
    prioridad,
    fecha_reporte: created_at,
    created_at,
    updated_at,
  }),
})

/** Merchants and their people have shorter names there, too. */
syncTable('qpl_comercios', {
  records: merchants,
  permission: [MAY.seeMerchants, MAY.seeIncidents, MAY.work],
  ownOf: ownUnless(MAY.seeMerchants, ownMerchants),
  toRow: ({ id, codigo_comercio, nombre_fantasia, dir_concat, ...merchant }) => ({
    id,
    codigo: codigo_comercio,
    nombre: nombre_fantasia,
    razon_social: merchant.razon_social,
    rut: merchant.rut,
    direccion: dir_concat,
    comuna: merchant.comuna,
    latitud: merchant.latitud,
    longitud: merchant.longitud,
    segmento: merchant.categoria,
    activo: 1,
    updated_at: merchant.updated_at,
  }),
})

syncTable('qpl_contactos', {
  records: merchantContacts,
  permission: [MAY.seePeople, MAY.seeIncidents, MAY.work],
  ownOf: ownUnless(MAY.seePeople, user => {
    // Contacts refer to their merchant by code, not by id, so the person's own contacts are found
    // through the codes of their merchants.
    const codes = new Set(ownMerchants(user).map(({ codigo_comercio }) => codigo_comercio))
    return merchantContacts.where(({ codigo_comercio }) => codes.has(codigo_comercio))
  }),
  // The code is turned into the merchant's id, or null if no merchant has it. A contact marked
  // 'no_sirve' still goes along, as inactive.
  toRow: ({ id, codigo_comercio, contacto, cargo, telefono, email, validacion, updated_at }) => ({
    id,
    comercio_id: merchantOf({ codigo_comercio })?.id ?? null,
    nombre: contacto,
    cargo,
    telefono,
    email,
    activo: validacion === 'no_sirve' ? 0 : 1,
    updated_at,
  }),
})
