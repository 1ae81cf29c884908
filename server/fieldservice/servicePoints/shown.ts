/*
 * Turns a stored service point into the shape that pages read, looking up the names of its
 * commune, region and client, joining its contacts and dropping its notes.
 */
import type { Site, SiteContact } from '@/fieldservice/model/sites'
import { communes, regions } from '../../accounts/geography/records'
import type { Saved } from '../../core/records'
import { clients, type StoredServicePoint, servicePointContacts } from '../records'

/**
 * A missing activo counts as active and a missing es_principal as not main, so only an explicit
 * false retires a contact.
 */
export const contactsOf = (id: number): SiteContact[] =>
  servicePointContacts.where({ punto_servicio_id: id }).map(contact => ({
    id: contact.id,
    nombre_completo: contact.nombre_completo,
    cargo: contact.cargo,
    es_principal: contact.es_principal ?? false,
    activo: contact.activo !== false,
    datos: (contact.datos ?? []) as SiteContact['datos'],
  }))

/** Without what the staff writes for itself. */
export function shownSite({ notas: _, ...point }: Saved<StoredServicePoint>): Site {
  const commune = communes.find(point.comuna_id)
  // Without a commune there is no region to look up, and comuna comes out null as a whole.
  const region = regions.find(commune?.region_id)
  const contactos = contactsOf(point.id)
  const client = clients.find(point.cliente_id)
  return {
    ...point,
    activo: point.activo !== false,
    cliente: client ? { id: client.id, nombre: client.nombre } : null,
    comuna: commune ? { nombre: commune.nombre, region: region ? { nombre: region.nombre } : null } : null,
    contactos,
    contactos_activos: contactos.filter(({ activo }) => activo),
    horarios: point.horarios ?? [],
  }
}
