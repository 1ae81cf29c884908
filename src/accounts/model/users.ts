/*
 * Shapes the people whom the administration handles and the words that show their kind and state.
 * The full record serves the administration's pages, while pickers get a cut of it with only the
 * id and the names. The tables below turn the stored values into Spanish labels with a tone.
 */
import type { Tone } from '@/ui/Badge'
import { defineVocabulary } from '@/ui/vocabulary'

export type UserState = 'Activo' | 'Inactivo' | 'Borrar'
export type UserKind = 'colaborador' | 'externo' | 'cliente'

/** Someone of the staff, as the administration's pages receive them. */
export type UserRecord = {
  id: number
  nombre: string
  apellido: string
  foto_perfil_url?: string | null
  estado_usuario: UserState
  tipo_usuario?: UserKind | null
  fecha_ingreso?: string | null
  email_corporativo?: string | null
  telefono_corporativo?: string | null
  numero_documento?: string | null
  firma_usuario_url?: string | null
  empresa?: { nombre_empresa: string } | null
  ciudad?: { nombre_ciudad: string } | null
  pais?: { nombre_pais: string } | null
  /**
   * May be absent, which says nothing of the roles a user holds; an empty list is a different
   * answer.
   */
  roles?: { name: string }[]
}

/** What lists send that only pick a user. */
export type UserChoice = Pick<UserRecord, 'id' | 'nombre' | 'apellido'>

/**
 * `tipo_usuario` can be null or absent, so a search here by value may find nothing.
 */
export const USER_KINDS: { value: UserKind; label: string; description: string; tone: Tone }[] = [
  { value: 'colaborador', label: 'Colaborador', description: 'Empleado de la empresa', tone: 'info' },
  { value: 'externo', label: 'Externo', description: 'Contratista o proveedor', tone: 'warning' },
  { value: 'cliente', label: 'Cliente', description: 'Cliente de la empresa', tone: 'success' },
]

export const userStates = defineVocabulary<UserState>({
  Activo: { label: 'Activo', tone: 'success' },
  Inactivo: { label: 'Inactivo', tone: 'neutral' },
  Borrar: { label: 'Borrar', tone: 'error' },
})
