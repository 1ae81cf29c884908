/*
 * Checks what the technician dialog offers when it opens: the first state it proposes for a visit,
 * and the reduced form it takes for a closed ticket. Each case renders the dialog with a made-up
 * incident and reads the fields by their labels, without sending anything.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { AsignarTecnicoShowModal } from '@/servicedesk/incidents/assignment/AsignarTecnicoShowModal'
import type { IncidentRecord } from '@/servicedesk/model/incident'

const incident = (estado_tecnico: string | null, more: Partial<IncidentRecord> = {}) =>
  ({ id: 7, incidente: 'QPL-7', estado: 'abierto', estado_tecnico, ...more }) as IncidentRecord
/**
 * One person has `name`, the other `nombre` and `apellido`, so both shapes of staff record go
 * through the options.
 */
const staff = [
  { id: 5, name: 'Matías Araya' },
  { id: 6, nombre: 'Javiera', apellido: 'Pizarro' },
]
const show = (incidente: IncidentRecord, ticketCerrado = false) =>
  render(
    <AsignarTecnicoShowModal
      isOpen
      onClose={() => undefined}
      incidente={incidente}
      agentes={staff}
      ticketCerrado={ticketCerrado}
    />,
  )

it.each([
  [null, 'asignado'],
  // The visit before is over: its state would never bring the new one to the technician.
  ['finalizado', 'asignado'],
  ['en_espera', 'asignado'],
  ['en_sitio [reparacion]', 'en_sitio'],
])('begins a visit after "%s" as "%s"', async (before, first) => {
  show(incident(before))
  const state = await screen.findByLabelText(/Estado inicial/)
  expect((state as HTMLSelectElement).value).toBe(first)
  // These incidents have no `tecnico_qpl_id`, so no current technician is named and the submit
  // button stays disabled.
  expect(screen.queryByText(/Técnico actual/)).toBeNull()
  expect(screen.getByRole('button', { name: 'Asignar Técnico' })).toHaveProperty('disabled', true)
})

it('only writes a technician down once the incident is closed', async () => {
  const tecnico_qpl = { nombre: 'Javiera', apellido: 'Pizarro' }
  show(incident('finalizado', { estado: 'cerrado', tecnico_qpl_id: 6, tecnico_qpl }), true)
  await screen.findByText('Asignar Técnico (Solo Registro)')
  expect(screen.queryByLabelText(/Estado inicial/)).toBeNull()
  expect((screen.getByLabelText(/Nuevo técnico/) as HTMLSelectElement).value).toBe('6')
  // `getByRole` throws when nothing matches, so the bare call is the check.
  screen.getByRole('button', { name: 'Quitar Asignación' })
})
