/*
 * Works the widget through its buttons and fields with the real softphoneService behind it; only
 * the SIP kit, fetch and some browser features are replaced. A test opens the panel with open,
 * presses what is visible, and then checks the screen or what the fake call centre recorded. The
 * service is shared by all the tests here, so each one has to end disconnected.
 */
import { act, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeCallCentre, fakeSession } from '@/callcentre/softphone/fakeSipKit'
import { SoftphoneWidget } from '@/callcentre/softphone/SoftphoneWidget'
import { softphoneService } from '@/callcentre/softphone/softphoneService'
import { signedOut } from '@/lib/http'
import type { SoftphoneAgentConfig } from '@/lib/page'

/**
 * vi.mock is moved above the imports, so the object it uses must be hoisted too. It starts empty,
 * and the getter reads kit only when asked, after beforeEach has filled it.
 */
const { centre } = vi.hoisted(() => ({ centre: {} as ReturnType<typeof fakeCallCentre> }))
vi.mock('@/callcentre/softphone/jssipKit', () => ({
  get jssipKit() {
    return centre.kit
  },
}))

const AGENT: SoftphoneAgentConfig = { extension_id: '201', wss_url: 'pbx.cl:8089/ws' }
const answer = (body: unknown) => vi.stubGlobal('fetch', async () => Response.json(body))

beforeEach(() => {
  // Fills the same object instead of replacing it, because the mock's getter holds on to that one.
  // Each test thus gets a new kit and empty records.
  Object.assign(centre, fakeCallCentre())
  vi.stubGlobal('route', (name: string) => `/${name}`)
  vi.stubGlobal('MediaStream', class {})
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  answer({ success: true, data: { sip_password: 'stored' } })
})
afterEach(async () => {
  // Comes first so that the service is shut down while the stubs are still in place.
  await softphoneService.disconnect()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

async function open(agentConfig?: SoftphoneAgentConfig) {
  const user = userEvent.setup()
  render(<SoftphoneWidget agentConfig={agentConfig} />)
  await user.click(screen.getByRole('button', { name: 'Softphone xCALLY' }))
  // Looks for visible text, waiting until it appears. 'Conectar' therefore means the button in the
  // panel's body, as the one in the header has only an icon and a label.
  return { user, press: async (name: string) => user.click(await screen.findByText(name)) }
}

it('connects with the password that the server keeps, at the host of its address, for as long as the session lasts', async () => {
  const { press } = await open(AGENT)
  await press('Conectar')
  expect(await screen.findByText('Conectado')).toBeVisible()
  // The port and path of 'pbx.cl:8089/ws' are left out of the SIP address.
  expect(centre.accounts).toMatchObject([{ password: 'stored', address: 'sip:201@pbx.cl' }])
  act(signedOut.tell)
  expect(screen.getByText('Desconectado')).toBeVisible()
})

it.each([
  ['no agent', undefined, { success: true, data: { sip_password: 'stored' } }],
  ['no stored password', AGENT, { success: false }],
])('stays as it was with %s', async (_, agent, reply) => {
  answer(reply)
  const { press } = await open(agent)
  await press('Conectar')
  expect(screen.getByText('Desconectado')).toBeVisible()
  // An empty list shows that the attempt stopped before the kit was asked to connect.
  expect(centre.accounts).toEqual([])
})

it('dials what was typed, and keeps the target of a transfer that was put off', async () => {
  const { user, press } = await open({ ...AGENT, sip_password: 'given' })
  await press('Conectar')
  const field = await screen.findByPlaceholderText('Número o extensión')
  await user.type(field, '  ')
  expect(screen.getByRole('button', { name: 'Llamar' })).toBeDisabled()
  await press('2')
  await press('0')
  await press('#')
  // The field holds two spaces and '20#' by now. Backspace removes '#', then '2 ' makes it '  202
  // ', which is dialled as 202.
  await user.type(field, '{Backspace}2 {Enter}')
  await waitFor(() => expect(centre.lines[0]!.call).toHaveBeenCalledWith('sip:202@pbx.cl'))

  act(() => centre.sessions[0]!.established())
  expect(screen.getByRole('timer')).toHaveTextContent('00:00')
  await user.click(screen.getByRole('button', { name: 'Transferir' }))
  await user.type(screen.getByPlaceholderText('Transferir a...'), '203')
  await press('Cancelar')
  await user.click(screen.getByRole('button', { name: 'Transferir' }))
  expect(screen.getByPlaceholderText('Transferir a...')).toHaveValue('203')
  await press('Transferir')
  // The fake's refer resolves at once; the call then makes way for a newly mounted dial pad, whose
  // field is empty.
  expect(await screen.findByPlaceholderText('Número o extensión')).toHaveValue('')
})

it('offers to answer or reject whoever calls', async () => {
  const { press } = await open({ ...AGENT, sip_password: 'given' })
  await press('Conectar')
  await screen.findByText('Conectado')
  const session = fakeSession({ remoteUser: '56912345678' })
  act(() => centre.lines[0]!.events.incoming(session))
  expect(screen.getByText('56912345678')).toBeVisible()
  // A call that can still be rejected must not show the hang-up button of a running one as well.
  expect(screen.queryByRole('button', { name: 'Colgar' })).toBeNull()
  await press('Rechazar')
  expect(session.end).toHaveBeenCalled()
})
