/*
 * Tests the softphone against a running test server: what the pages tell each user, and whom the
 * exchange lets register. The second test writes its SIP messages by hand over a WebSocket and
 * answers the digest challenge itself. Its steps build on each other, since a proof needs the
 * nonce of an earlier refusal.
 */
import { createHash } from 'node:crypto'
import { expect, it } from 'vitest'
import { WebSocket } from 'ws'
import { users } from '../core/staff'
import { startTestServer } from '../core/testing'

const server = await startTestServer()

const softphoneOf = async (name: string) =>
  (await (await server.signIn(name)).visit('/notificaciones')).props.softphone

it('gives agents a telephone, and its password only when they ask', async () => {
  const agent = await server.signIn('agente')
  // No further keys are accepted, so a password among these props would fail the test.
  expect(await softphoneOf('agente')).toEqual({
    extension_id: '203',
    wss_url: expect.stringMatching(/^ws:\/\/localhost:\d+\/sip$/),
    realm: expect.any(String),
  })
  expect(await softphoneOf('tecnico')).toBeNull()
  const asked = await agent.json('GET', '/qpl/central/webbar/sip-password')
  expect(asked.data).toEqual({ success: true, data: { sip_password: expect.stringMatching(/^\w{24}$/) } })
})

it('registers whoever knows the password of the extension, and no former colleague', async () => {
  const { extension_id, wss_url, realm } = await softphoneOf('agente')
  const agent = await server.signIn('agente')
  const { data } = (await agent.json('GET', '/qpl/central/webbar/sip-password')).data
  const socket = new WebSocket(wss_url, 'sip')
  // The socket can't send until it is open.
  await new Promise(opened => socket.once('open', opened))

  const register = async (authorization = '') => {
    const address = `sip:${extension_id}@${realm}`
    // Listens before sending, so the answer can't slip by. It takes the next message whatever it
    // is, so each registration must be awaited before another starts.
    const answer = new Promise<string>(heard => socket.once('message', raw => heard(String(raw))))
    // The last element, after the line break that joins it, makes the empty line that ends the
    // headers.
    socket.send(
      [
        `REGISTER sip:${realm} SIP/2.0`,
        'Via: SIP/2.0/WS test.invalid;branch=z9hG4bK1',
        `From: <${address}>;tag=1`,
        `To: <${address}>`,
        'Call-ID: 1',
        'CSeq: 1 REGISTER',
        'Contact: <sip:test@test.invalid;transport=ws>;expires=600',
        `Authorization: ${authorization}`,
        '\r\n',
      ].join('\r\n'),
    )
    return answer
  }
  // Hashes the user, realm and password, then that hash with the nonce, the count, the client
  // nonce and the hash of method and address. The header must repeat the very values that were
  // hashed.
  const proof = (challenge: string, password: string) => {
    const md5 = (text: string) => createHash('md5').update(text).digest('hex')
    const nonce = /nonce="(\w+)"/.exec(challenge)![1]
    const secret = md5(`${extension_id}:${realm}:${password}`)
    const response = md5(`${secret}:${nonce}:00000001:abc:auth:${md5(`REGISTER:sip:${realm}`)}`)
    return `Digest username="${extension_id}", realm="${realm}", nonce="${nonce}", uri="sip:${realm}", response="${response}", qop=auth, nc=00000001, cnonce="abc"`
  }

  const challenge = await register()
  const refused = await register(proof(challenge, 'guess'))
  const accepted = await register(proof(refused, data.sip_password))
  const { id } = users.everywhere.first({ email: 'agente@velora.test' })!
  users.everywhere.update(id, { estado_usuario: 'Inactivo' })
  // Sends the proof that was accepted a moment ago; what has changed is that the user is now
  // inactive.
  const former = await register(proof(refused, data.sip_password))
  socket.close()
  expect([challenge, refused, accepted, former].map(text => text.split('\r\n')[0])).toEqual([
    'SIP/2.0 401 Unauthorized',
    'SIP/2.0 401 Unauthorized',
    'SIP/2.0 200 OK',
    'SIP/2.0 401 Unauthorized',
  ])
})
