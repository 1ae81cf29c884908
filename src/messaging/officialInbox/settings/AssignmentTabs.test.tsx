/*
 * Checks that edits in the assignment tabs survive what happens around them: a reset in another
 * tab, and a save that is still waiting for its answer. The tabs, the form and the write helpers
 * run for real; only the call beneath them is replaced, so each test decides what the server
 * answers and when.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { usualRule } from '@/messaging/model/autoAssignment'
import { AssignmentTabs, type RulesReply } from '@/messaging/officialInbox/settings/AssignmentTabs'
import { judgedCall } from '@/shell/forms/judgedCall'

vi.mock('@/shell/forms/judgedCall', () => ({ judgedCall: vi.fn() }))

/**
 * `general` is stored as `random` so that a reset to `manual` can be seen, and `crm` has no stored
 * rule, so its tab starts from the usual one.
 */
const REPLY: RulesReply = {
  configs: { general: { ...usualRule('general'), estrategia: 'random' } },
  estrategias: { manual: 'Manual', random: 'Aleatoria', menos_carga: 'Menor carga' },
  contextos: { general: 'General', crm: 'CRM' },
}

/**
 * Stands in for the lookup by holding the reply in state. `onReload` does nothing, so what shows
 * after a reset comes from the component's own update.
 */
function Tabs() {
  const [reply, setReply] = useState(REPLY)
  return (
    <AssignmentTabs
      reply={reply}
      moduleConfig={{ crm_enabled: true }}
      onChange={setReply}
      onReload={() => undefined}
    />
  )
}
/**
 * A pattern, because the radio's name holds the strategy's description besides its label.
 */
const strategy = (name: RegExp) => screen.getByRole('radio', { name })
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

beforeEach(() => {
  vi.stubGlobal('route', (name: string) => name)
  vi.stubGlobal('confirm', () => true)
  // Drops the answers and recorded calls of the test before, so `lastCall` belongs to the running
  // one.
  vi.mocked(judgedCall).mockReset()
  render(<Tabs />)
})

it('keeps what is edited in another tab through a reset', async () => {
  vi.mocked(judgedCall).mockResolvedValue({ kind: 'recorded', data: {} })
  await userEvent.click(screen.getByRole('tab', { name: /CRM/ }))
  await userEvent.click(strategy(/Menor carga/))
  await userEvent.click(screen.getByRole('tab', { name: /General/ }))
  await press('Resetear a valores por defecto')
  expect(strategy(/Manual/)).toBeChecked()
  await userEvent.click(screen.getByRole('tab', { name: /CRM/ }))
  expect(strategy(/Menor carga/)).toBeChecked()

  await press('Guardar configuración')
  // Only the strategy was touched, yet the whole rule is sent, with defaults for the rest.
  expect(vi.mocked(judgedCall).mock.lastCall?.[2]?.body).toEqual({
    contexto: 'crm',
    estrategia: 'menos_carga',
    rol_id: null,
    solo_online: true,
    max_chats_por_agente: 0,
    activo: true,
    prioridad_qpl_creador: true,
  })
})

it('keeps what is edited while the save is on its way', async () => {
  // Filled in once the save is called; until the test runs it, the request stays unanswered.
  let answer = () => {}
  vi.mocked(judgedCall).mockImplementation(
    (_method, _url, config) =>
      new Promise(resolve => {
        answer = () => resolve({ kind: 'recorded', data: { config } as never })
      }),
  )
  await userEvent.click(strategy(/Menor carga/))
  await press('Guardar configuración')
  const field = screen.getByLabelText('Máximo de chats activos por agente')
  // The field already holds 0, so typing makes `05`, which is read as 5.
  await userEvent.type(field, '5')
  answer()
  expect(await screen.findByRole('button', { name: 'Guardar configuración' })).toBeEnabled()
  expect(field).toHaveValue(5)
})
