/*
 * Picks the display name of an agent or a technician from a ready `name` or from its parts.
 */
import { fullName } from '@/lib/people'

type Text = string | null | undefined

export type Agente = { id: number; name?: Text; nombre?: Text; apellido?: Text; empresa_id?: number | null }
export type Tecnico = Omit<Agente, 'empresa_id'>

export const nameOfAgent = (agent: Agente): string => agent.name || fullName(agent)

/**
 * Both parts present win over `name`; otherwise `name` goes first.
 */
export const nameOfTechnician = (technician: Tecnico): string =>
  technician.nombre && technician.apellido ? fullName(technician) : technician.name || fullName(technician)
