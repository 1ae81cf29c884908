/*
 * Drafts a field service site and its contacts from a merchant of the service desk, without
 * storing anything. An existing site with the same code is reported beside the draft, so the
 * caller can decide between the two.
 */
import { communes } from '../../accounts/geography/records'
import { notFound } from '../../core/refusals'
import { fold } from '../../core/text'
import { contactsOf, merchantOf } from '../../servicedesk/merchants/records'
import { servicePoints } from '../records'

const joined = (parts: (string | null | undefined)[]) => parts.filter(Boolean).join(', ')

/**
 * Both codes are folded before they are compared, and spaces around the one asked for are ignored.
 */
export const siteWithCode = (code: string) =>
  servicePoints.first(({ codigo_referencia }) => fold(codigo_referencia ?? '') === fold(code.trim()))

/** A merchant of the service desk as a site that isn't stored yet. */
export function siteFromMerchant(codigo_comercio: string) {
  const merchant = merchantOf({ codigo_comercio })
  if (!merchant) throw notFound()
  // The merchant has its commune as text, so it is matched by folded name. Without a match,
  // commune and region stay empty.
  const town = merchant.comuna && fold(merchant.comuna.trim())
  const commune = communes.first(({ nombre }) => fold(nombre) === town)
  const known = siteWithCode(codigo_comercio)
  // The first usable contact becomes the main one, after those marked 'no_sirve' are left out. A
  // WhatsApp number equal to the telephone is dropped, so one number isn't listed twice.
  return {
    existente: known ? { id: known.id, nombre: known.nombre } : null,
    punto: {
      nombre: merchant.nombre_fantasia || merchant.razon_social || codigo_comercio,
      documento: merchant.rut ?? '',
      codigo_referencia: codigo_comercio,
      direccion: merchant.direccion ?? '',
      numero_direccion: joined([merchant.numero, merchant.local]),
      comuna_id: commune?.id ?? null,
      region_id: commune ? String(commune.region_id) : undefined,
      latitud: merchant.latitud ?? null,
      longitud: merchant.longitud ?? null,
      activo: true,
    },
    contactos: contactsOf({ codigo_comercio })
      .filter(({ validacion }) => validacion !== 'no_sirve')
      .map(({ contacto, cargo, telefono, whatsapp, email }, index) => ({
        nombre_completo: contacto,
        cargo: cargo ?? '',
        es_principal: index === 0,
        datos: Object.entries({
          telefono,
          whatsapp: whatsapp === telefono ? null : whatsapp,
          email,
        })
          .filter(([, valor]) => valor)
          .map(([tipo, valor], at) => ({ tipo, valor, etiqueta: '', es_principal: at === 0 })),
      })),
  }
}
