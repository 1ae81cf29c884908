/*
 * Turns stored ids into what the screens show: a location id into its name, and a stored piece
 * into a record with its type, place and custom values. Links that lead nowhere become null.
 */
import type { EquipmentRecord } from '@/fieldservice/model/equipment'
import { shownDay } from '../../core/days'
import type { Saved } from '../../core/records'
import {
  equipmentFields,
  equipmentTypes,
  formerLocations,
  type StoredEquipment,
  stockLocations,
} from '../records'

/**
 * The former locations come second, so old movements can still name a place that was deleted.
 */
export const locationName = (id: number | null | undefined) => {
  const place = stockLocations.find(id) ?? formerLocations.find(id)
  return place ? { id: place.id, nombre: place.nombre } : null
}

export function shownEquipment({ valores, ...piece }: Saved<StoredEquipment>): EquipmentRecord {
  const type = equipmentTypes.find(piece.tipo_equipo_id)
  const place = stockLocations.find(piece.ubicacion_id)
  return {
    ...piece,
    fecha_ingreso: shownDay(piece.fecha_ingreso) ?? null,
    tipo_equipo: type ? { id: type.id, nombre: type.nombre } : null,
    ubicacion: place
      ? { id: place.id, nombre: place.nombre, tipo: place.tipo, direccion: place.direccion }
      : null,
    campo_valores: Object.entries(valores ?? {}).flatMap(([id, valor]) => {
      const field = equipmentFields.find(id)
      // Drops empty values as well as those whose field is gone.
      return valor && field
        ? [{ id: field.id, campo_custom_id: field.id, valor, campo_custom: { nombre: field.nombre } }]
        : []
    }),
  }
}
