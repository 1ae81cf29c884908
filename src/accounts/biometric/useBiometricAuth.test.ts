/*
 * Exercises the biometric hook through its public result, with `fetch`, the credentials API and
 * the phone shell replaced, so that the real request, storage and passkey code runs in between.
 * Tests fill `replies` before mounting where the status matters, because the hook asks for it on
 * mount; `start` then waits until that is done. Assertions look at the hook's state, the requests
 * sent, the toasts and the page visits. The browser cases run without a shell, the phone cases
 * install one backed by an in-memory keychain.
 */
import { router } from '@inertiajs/react'
import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useBiometricAuth } from '@/accounts/biometric/useBiometricAuth'
import { type PhoneShell, pretendShell } from '@/lib/device/shell'
import { toast } from '@/ui/toast'

type Reply = { status?: number; body?: unknown }
/**
 * Keyed by method and path, as in `GET /biometric/status`. A request with no entry fails like a
 * lost connection, which lets a test leave out an answer to play being offline.
 */
const replies = new Map<string, Reply>()
const fetched = vi.fn(async (url: string, init: RequestInit) => {
  const reply = replies.get(`${init.method} ${url}`)
  if (!reply) throw new TypeError('Failed to fetch')
  return Response.json(reply.body ?? {}, { status: reply.status ?? 200 })
})
const sentTo = (path: string) => fetched.mock.calls.filter(([url]) => url === path)
/**
 * Reads the first call only; where nothing was sent, parsing `undefined` throws and the test
 * fails.
 */
const bodyOf = (path: string) => JSON.parse(String(sentTo(path)[0]?.[1].body))

/**
 * Navigation is replaced, so a visit is recorded without being carried out.
 */
const visit = vi.spyOn(router, 'visit').mockReturnValue(undefined)
const failed = vi.spyOn(toast, 'error')
const bytes = (text: string) => new TextEncoder().encode(text).buffer
/**
 * Every buffer holds distinct text, so a swapped field would show up in the posted body.
 */
const create = vi.fn(async (_: CredentialCreationOptions) => ({
  rawId: bytes('id'),
  response: {
    getPublicKey: () => bytes('key'),
    getAuthenticatorData: () => bytes('auth'),
    clientDataJSON: bytes('client'),
    attestationObject: bytes('attestation'),
  },
}))

// Runs before the nested `beforeEach` of the phone cases, which relies on it: storage is emptied
// here first and the flag is set there. The path starts at `/dashboard`, where the hook asks the
// server instead of going by the flag alone.
beforeEach(() => {
  localStorage.clear()
  replies.clear()
  vi.clearAllMocks()
  history.replaceState(null, '', '/dashboard')
  vi.stubGlobal('fetch', fetched)
  vi.stubGlobal('PublicKeyCredential', { isUserVerifyingPlatformAuthenticatorAvailable: async () => true })
  // `configurable` lets the property be defined again before the next test.
  Object.defineProperty(navigator, 'credentials', { configurable: true, value: { create } })
})
afterEach(() => {
  pretendShell()
})

async function start() {
  const { result } = renderHook(() => useBiometricAuth())
  await waitFor(() => expect(result.current.isReady).toBe(true))
  return result
}

describe('the enabled state', () => {
  // The rows cover the flag standing in on the sign-in page, on a refused status and on a failed
  // request, and the server's answer overruling the flag in both directions. The last row starts
  // with `false`, hears `true`, and must leave `true` both in the hook and in storage.
  it.each<[string, string, Reply | undefined, boolean]>([
    ['/login', 'true', undefined, true],
    ['/dashboard', 'true', { status: 401 }, true],
    ['/dashboard', 'true', undefined, true],
    ['/dashboard', 'true', { body: { has_biometric: false } }, false],
    ['/dashboard', 'false', { body: { has_biometric: true } }, true],
  ])('on %s with the flag %s and the answer %j is %s', async (path, flag, reply, expected) => {
    history.replaceState(null, '', path)
    localStorage.setItem('biometric_auth_enabled', flag)
    if (reply) replies.set('GET /biometric/status', reply)
    const hook = await start()
    expect(hook.current.isEnabled).toBe(expected)
    expect(localStorage.getItem('biometric_auth_enabled')).toBe(String(expected))
    expect(sentTo('/biometric/status')).toHaveLength(path === '/login' ? 0 : 1)
  })
})

it('leads to the password when the server wants it before it trusts the device', async () => {
  replies.set('GET /biometric/register/challenge', { status: 423 })
  vi.stubGlobal('route', (name: string) => `/${name}`)
  const hook = await start()
  expect(await act(() => hook.current.register())).toBe(false)
  expect(visit).toHaveBeenCalledWith('/password.confirm')
  // Neither an error toast nor a credential prompt may appear: the password is a detour, not a
  // failure.
  expect([failed.mock.calls, create.mock.calls]).toEqual([[], []])
})

describe('in a browser', () => {
  const challenge = { challenge: btoa('reto'), user: { id: 42, email: 'ana@velora.test', name: 'Ana' } }

  it.each([
    ['Mozilla/5.0 (Linux; Android 15)', 'passkey', undefined],
    ['Mozilla/5.0 (X11; Linux x86_64)', 'webauthn', 'platform'],
  ])('%s makes a credential of the kind %s', async (agent, kind, attachment) => {
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
    // The registration reply is an empty object, which the fetch double turns into status 200 with
    // body `{}`.
    replies.set('GET /biometric/register/challenge', { body: challenge }).set('POST /biometric/register', {})
    const hook = await start()
    expect(hook.current.biometryType).toBe(kind)
    expect(await act(() => hook.current.register())).toBe(true)

    const options = create.mock.calls[0]![0].publicKey!
    expect(options.authenticatorSelection).toMatchObject({
      residentKey: 'preferred',
      userVerification: 'required',
    })
    expect(options.authenticatorSelection?.authenticatorAttachment).toBe(attachment)
    // The user id is encoded as text: 42 becomes the characters `4` and `2`, bytes 52 and 50.
    expect([...(options.user.id as Uint8Array)]).toEqual([52, 50])
    expect(bodyOf('/biometric/register')).toEqual({
      credential_id: btoa('id'),
      public_key: btoa('key'),
      authenticator_data: btoa('auth'),
      client_data_json: btoa('client'),
      attestation_object: btoa('attestation'),
      device_name: agent.match(/\((.*)\)/)![1],
    })
    expect(hook.current).toMatchObject({ isEnabled: true, shouldShowPrompt: false })
  })

  it('names the reason when switching on fails', async () => {
    replies.set('GET /biometric/register/challenge', { status: 500 })
    const hook = await start()
    expect(await act(() => hook.current.register())).toBe(false)
    expect(failed).toHaveBeenCalledWith('Error biométrico: Error al generar challenge')
  })

  // Storage is empty and the status request has no reply, so the hook settles on disabled.
  it('asks nobody to sign in while the feature is off', async () => {
    const hook = await start()
    expect(await act(() => hook.current.authenticate())).toBe(false)
    expect(failed).toHaveBeenCalledWith('Autenticación biométrica no disponible')
    expect(sentTo('/biometric/login/challenge')).toHaveLength(0)
  })

  it('stays on when the server refuses to switch it off', async () => {
    replies.set('GET /biometric/status', { body: { has_biometric: true } })
    replies.set('DELETE /biometric/disable', { status: 500 })
    const hook = await start()
    expect(await act(() => hook.current.disable())).toBe(false)
    expect(hook.current.isEnabled).toBe(true)
    expect(failed).toHaveBeenCalledWith('Error al desactivar autenticación biométrica')
  })
})

describe('in the phone application', () => {
  const keychain = new Map<string, string>()
  const confirm = vi.fn<PhoneShell['biometrics']['confirm']>(async () => 'confirmed')

  beforeEach(() => {
    keychain.clear()
    localStorage.setItem('biometric_auth_enabled', 'true')
    // On `/login` the stored flag alone decides, so these cases need no status reply.
    history.replaceState(null, '', '/login')
    pretendShell({
      platform: 'android',
      biometrics: { check: async () => ({ available: true, kind: 'fingerprint' }), confirm },
      secrets: {
        get: async key => keychain.get(key) ?? null,
        set: async (key, value) => void keychain.set(key, value),
        remove: async key => void keychain.delete(key),
      },
    } as Partial<PhoneShell> as PhoneShell)
  })

  it('keeps the token that the server gives it, and signs in with it', async () => {
    document.head.innerHTML = '<meta name="csrf-token" content="abc">'
    replies.set('POST /biometric/register', { body: { session_token: 'ficha' } })
    replies.set('POST /biometric/login', { body: { success: true } })
    const hook = await start()
    expect(await act(() => hook.current.register())).toBe(true)
    expect(bodyOf('/biometric/register')).toMatchObject({
      device_name: 'android fingerprint',
      biometry_type: 'fingerprint',
    })
    expect(await act(() => hook.current.authenticate())).toBe(true)
    expect(bodyOf('/biometric/login').session_token).toBe('ficha')
    // The login reply carries no `redirect`, so the visit falls back to `/dashboard`.
    expect(visit).toHaveBeenCalledWith('/dashboard')
  })

  it.each([
    ['without a token', undefined, 0],
    ['whose token the server refuses', 'vieja', 1],
  ])('sends a phone %s back to the password', async (_, token, calls) => {
    if (token) keychain.set('biometric_session_token', token)
    // Set for both rows; the expected count of calls shows that the first never gets as far as
    // asking.
    replies.set('POST /biometric/login', { status: 422 })
    const hook = await start()
    expect(await act(() => hook.current.authenticate())).toBe(false)
    expect(failed).toHaveBeenCalledWith('Sesión expirada. Inicia sesión con tu contraseña.')
    expect(sentTo('/biometric/login')).toHaveLength(calls)
    expect(keychain.size).toBe(0)
  })

  it('says nothing when the person thinks better of it', async () => {
    confirm.mockResolvedValueOnce('cancelled')
    const hook = await start()
    expect(await act(() => hook.current.authenticate())).toBe(false)
    expect(failed).not.toHaveBeenCalled()
  })
})
