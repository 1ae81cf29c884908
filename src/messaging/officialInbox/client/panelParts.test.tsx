/*
 * Feeds sample data to the pieces that describe a customer and an activity, and compares the text,
 * roles or names that come out. Most of the cases are about what is shown when a value is missing,
 * unknown or can't be parsed.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { InboxActivity } from '@/messaging/model/clientData'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { activityText } from '@/messaging/officialInbox/client/activityTexts'
import { builtClient } from '@/messaging/officialInbox/client/builtClient'
import { CustomValue } from '@/messaging/officialInbox/client/CustomValue'
import { SidebarDeals } from '@/messaging/officialInbox/client/SidebarDeals'

const textOf = (part: React.ReactNode) => render(part).container.textContent

// A former state that is null or absent becomes a dash, and a state without a wording of its own,
// such as 'archivada', stays as written. The last two rows have an unknown action and no metadata
// at all: both fall back to the activity's `descripcion`.
it.each<[Pick<InboxActivity, 'tipo' | 'metadata'>, string]>([
  [
    { tipo: 'estado', metadata: { estado_anterior: null, estado_nuevo: 'en_proceso' } },
    'Estado: — → En Proceso',
  ],
  [{ tipo: 'estado', metadata: { estado_nuevo: 'archivada' } }, 'Estado: — → archivada'],
  [{ tipo: 'asignacion', metadata: { agente_anterior: 'Ana' } }, 'Asignado: Ana → Sin asignar'],
  [
    { tipo: 'etiqueta', metadata: { accion: 'borrar', etiqueta: 'reclamo' } },
    'Se quitó la etiqueta "reclamo"',
  ],
  [{ tipo: 'snooze', metadata: { accion: 'otra' } }, 'Lo que dijo el servidor'],
  [{ tipo: 'estado' }, 'Lo que dijo el servidor'],
])('words %o', (activity, text) => {
  const told = { id: 1, created_at: '', descripcion: 'Lo que dijo el servidor', ...activity }
  expect(textOf(<p>{activityText(told)}</p>)).toBe(text)
})

// An empty boolean is unknown and not a "No", which takes a '0'. Text that is no number or date is
// shown as it came.
it.each([
  ['boolean', '0', 'No'],
  ['boolean', '', '—'],
  ['number', '1234567', '1.234.567'],
  ['number', 'unos diez', 'unos diez'],
  ['date', '1984-11-02', '02-11-1984'],
  ['date', 'en marzo', 'en marzo'],
])('shows the %s “%s” as “%s”', (tipo, valor, text) => {
  expect(textOf(<CustomValue tipo={tipo} valor={valor} />)).toBe(text)
})

it('leaves an address that would run code a text', () => {
  render(<CustomValue tipo="url" valor="javascript:alert(1)" />)
  expect(screen.queryByRole('link')).toBeNull()
})

it('names people of other channels and new numbers by what is known of them', () => {
  // `known` is spread last, so a row can replace the id and the channel. With nothing known,
  // messenger gives 'Usuario' but WhatsApp gives no name.
  const nameOf = (known: Partial<InboxConversation>) =>
    builtClient({ id: 1, canal: 'messenger', ...known } as InboxConversation)?.contacto?.nombre
  expect(nameOf({ username: 'ana' })).toBe('ana')
  expect(nameOf({})).toBe('Usuario')
  expect(nameOf({ id: 'temp-1', canal: 'whatsapp', telefono: '56911112222' })).toBe('56911112222')
  expect(nameOf({ canal: 'whatsapp' })).toBeUndefined()
})

it('offers other incidents only while none is linked; a deal is no incident of the same number', () => {
  const both = [{ id: 1 }, { id: 2 }]
  const show = (tipo: string, actual?: number) =>
    render(
      <SidebarDeals
        incidentes={both}
        tipoContexto={tipo}
        incidenteActualId={actual}
        onVincular={() => undefined}
      />,
    )
  const first = show('qpl', 1)
  expect(screen.getAllByRole('listitem')).toHaveLength(1)
  expect(screen.queryByRole('button')).toBeNull()
  // `screen` looks through the whole document, so items left from this render would be counted
  // with those of the next.
  first.unmount()
  const free = show('qpl')
  expect(screen.getAllByRole('button')).toHaveLength(2)
  free.unmount()
  // The number 1 is that of a linked incident only under 'qpl'. Under 'crm' it hides nothing, and
  // both entries are listed.
  show('crm', 1)
  expect(screen.getAllByRole('listitem')).toHaveLength(2)
})
