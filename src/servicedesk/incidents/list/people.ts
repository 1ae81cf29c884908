type Text = string | null | undefined

export type Agente = { id: number; name?: Text; nombre?: Text; apellido?: Text; empresa_id?: number | null }
export type Tecnico = Omit<Agente, 'empresa_id'>

const whole = ({ nombre, apellido }: Tecnico) => [nombre, apellido].filter(Boolean).join(' ')

export const nameOfAgent = (agent: Agente): string => agent.name || whole(agent)

export const nameOfTechnician = (technician: Tecnico): string =>
  technician.nombre && technician.apellido ? whole(technician) : technician.name || whole(technician)
