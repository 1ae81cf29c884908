import { type Device, emptyDevice } from '@/shell/visits/closing/devices'
import { type Handover, nobody, phoneComplaint } from '@/shell/visits/closing/handover'
import type { VisitResult } from '@/shell/visits/closing/sendClosing'

export const MOST_WAITING_PHOTOS = 5
export const MOST_DEVICES = 20

/** Photos still on their way find it by its key. */
export type DeviceRow = Device & { foto: File | null }

export const withoutPhoto = (): DeviceRow => ({ ...emptyDevice(), foto: null })

/** The photos that prove a failed visit, each for something of its own. */
export const PROOFS = {
  foto_lugar: {
    label: 'Foto del lugar',
    description: 'La fachada o la entrada.',
    missing: 'Sube la foto del lugar',
  },
  foto_google_maps: {
    label: 'Foto de Google Maps',
    description: 'La pantalla del mapa con tu posición.',
    missing: 'Sube la foto de Google Maps',
  },
  foto_esquina: {
    label: 'Foto de la esquina',
    description: 'Con el nombre de las calles, si se ve.',
    missing: 'Sube la foto de la esquina',
  },
} as const
export type Proof = keyof typeof PROOFS

/** Each result keeps its own fields while another one is looked at. */
export type ClosingForm = {
  resultado: VisitResult | null
  motivo_espera: string
  fotos_espera: File[]
  /** An id of `failureReasons`. */
  motivo_cierre_sin_exito: string
  observaciones: string
  pruebas: Record<Proof, File | null>
  equipos: DeviceRow[]
  direccion_retiro: string
  entrega: Record<'exitoso' | 'sin_exito', Handover>
}

export const emptyClosing = (): ClosingForm => ({
  resultado: null,
  motivo_espera: '',
  fotos_espera: [],
  motivo_cierre_sin_exito: '',
  observaciones: '',
  pruebas: { foto_lugar: null, foto_google_maps: null, foto_esquina: null },
  equipos: [withoutPhoto()],
  direccion_retiro: '',
  entrega: { exitoso: nobody(), sin_exito: nobody() },
})

export const INCOMPLETE_PHONE = 'El telefono debe tener 11 digitos (56 9 XXXX XXXX)'

/** The receipt goes there: what is no whole address reaches nobody. */
function contactComplaint(receiver: Handover): string | undefined {
  if (isBlank(receiver.contacto)) return 'Ingresa el contacto de quien entrega'
  if (receiver.tipo === 'telefono') return phoneComplaint(receiver, INCOMPLETE_PHONE)
  const isMail = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(receiver.contacto.trim())
  return isMail ? undefined : 'Ingresa un correo completo, como nombre@cliente.cl'
}

export const isBlank = (text: string) => text.trim() === ''

/** All that keeps the visit from being closed, in the order of the form. */
export function validarCierre(form: ClosingForm): string[] {
  const { resultado, pruebas, equipos, entrega } = form
  if (!resultado) return ['Selecciona el resultado del cierre']
  const checks: Record<VisitResult, (string | false | undefined)[]> = {
    en_espera: [isBlank(form.motivo_espera) && 'Ingresa el motivo de la espera'],
    sin_exito: [
      !form.motivo_cierre_sin_exito && 'Selecciona el motivo',
      ...Object.entries(PROOFS).map(([proof, { missing }]) => !pruebas[proof as Proof] && missing),
    ],
    exitoso: [
      equipos.some(({ serie }) => isBlank(serie)) && 'Completa todas las series de equipos',
      equipos.some(({ foto }) => !foto) && 'Cada equipo debe tener una foto',
      isBlank(entrega.exitoso.nombre) && 'Ingresa el nombre de quien entrega',
      contactComplaint(entrega.exitoso),
    ],
  }
  return checks[resultado].filter(complaint => typeof complaint === 'string')
}
