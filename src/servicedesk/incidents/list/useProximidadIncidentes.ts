import { useEffect, useRef, useState } from 'react'
import { readPosition } from '@/lib/device/position'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import { useDrivingDistances } from '@/servicedesk/incidents/list/useDrivingDistances'
import type { ServerList } from '@/shell/lists/useServerList'
import type { SelectedPlace } from '@/shell/places/addressSearch'
import { appToast } from '@/ui/toast'

const USUAL_RADIUS = '10'
const HERE = 'Mi ubicación actual'

const POSITION_FAILURES: Record<number, string> = {
  0: 'Tu navegador no soporta geolocalización',
  1: 'Permiso de ubicación denegado',
  2: 'Ubicación no disponible',
  3: 'Tiempo de espera agotado',
}

/** The search for incidents near an address or near the device. */
export function useProximidadIncidentes(list: ServerList, incidentes: IncidentRow[]) {
  const lat = Number(list.value('proximidad_lat'))
  const lng = Number(list.value('proximidad_lng'))
  const point = lat && lng ? { lat, lng } : undefined
  const [radio, setRadio] = useState(list.value('proximidad_radio') || USUAL_RADIUS)
  const [direccion, setDireccion] = useState(list.value('proximidad_direccion'))
  const [obteniendoUbicacion, setObteniendo] = useState(false)
  /** Counts the choices: a place that is found after the next one is of no use. */
  const [choice, setChoice] = useState(0)
  const newest = useRef(0)
  const begin = () => {
    newest.current++
    setChoice(newest.current)
    setObteniendo(false)
    return newest.current
  }

  // Other filters may have changed by the time the place is known: they stay as they are then.
  const present = useRef({ list, radio, ordenar: '1' })
  useEffect(() => {
    present.current = { list, radio, ordenar: point ? list.value('ordenar_distancia') : '1' }
  })
  const apply = (place: { lat: number; lng: number }, address: string) => {
    const { list, radio, ordenar } = present.current
    list.choose({
      proximidad_lat: String(place.lat),
      proximidad_lng: String(place.lng),
      proximidad_direccion: address,
      proximidad_radio: radio,
      ordenar_distancia: ordenar,
    })
  }

  const usarMiUbicacion = async () => {
    const asked = begin()
    setObteniendo(true)
    const answer = await readPosition({ enableHighAccuracy: true, timeout: 10_000, maximumAge: 60_000 })
    if (asked !== newest.current) return
    setObteniendo(false)
    const { latitude = null, longitude = null } = 'position' in answer ? answer.position : {}
    if (latitude === null || longitude === null) {
      const code = 'error' in answer ? answer.error.code : -1
      appToast.error(POSITION_FAILURES[code] ?? 'No se pudo obtener tu ubicación')
      return
    }
    setDireccion(HERE)
    apply({ lat: latitude, lng: longitude }, HERE)
    appToast.success('📍 Ubicación obtenida correctamente')
  }

  /** Forgets what stands in the field, without asking the list. */
  const resetProximidad = () => {
    begin()
    setDireccion('')
  }

  return {
    point,
    radio,
    direccion,
    setDireccion,
    obteniendoUbicacion,
    /** Another choice gives the address field a fresh start: what it was still looking up is called off. */
    choice,
    elegirDireccion: ({ address, location }: SelectedPlace) => {
      begin()
      setDireccion(address)
      apply(location, address)
    },
    elegirRadio: (km: string) => {
      setRadio(km)
      if (point) list.choose({ proximidad_radio: km })
    },
    ordenarDistancia: point ? list.value('ordenar_distancia') === '1' : true,
    setOrdenarDistancia: (isOrdered: boolean) => list.choose({ ordenar_distancia: isOrdered ? '1' : '' }),
    usarMiUbicacion,
    resetProximidad,
    limpiarProximidad: () => {
      resetProximidad()
      list.choose({
        proximidad_lat: '',
        proximidad_lng: '',
        proximidad_direccion: '',
        proximidad_radio: '',
        ordenar_distancia: '',
      })
    },
    ...useDrivingDistances(point, incidentes),
  }
}

export type Proximidad = ReturnType<typeof useProximidadIncidentes>
