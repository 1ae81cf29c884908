import { C, type UA } from 'jssip'
import type { RTCSession } from 'jssip/lib/RTCSession'
import { innerOf } from '@/lib/innerOf'

/** What the SIP library keeps to itself. */
type Inner = {
  _localHold: boolean
  _setLocalMediaStatus(): void
  sendRequest(method: string, options: { extraHeaders: string[]; eventHandlers: object }): void
  onRequestTimeout(): void
  _createRTCConnection(config: RTCConfiguration, constraints: null): void
  _sessionTimers: { running: boolean; currentExpires: number }
  _handleSessionTimersInIncomingResponse(response: object): void
  _dialog: Dialog | null
}
type Dialog = {
  uac_pending_reply: boolean
  _checkInDialogRequest(request: { method: string; body?: string }): boolean
}

/**
 * When both sides change a call at once, each refuses the other's wish. The library refuses it and then goes on as if it
 * hadn't, which breaks the call.
 */
export function refuseForGood(session: RTCSession): void {
  const { _dialog } = innerOf<Inner>(session, '_dialog')
  if (!_dialog) return
  const dialog = innerOf<Dialog>(_dialog, 'uac_pending_reply', '_checkInDialogRequest')
  const check = dialog._checkInDialogRequest
  dialog._checkInDialogRequest = request => {
    const isRefused = dialog.uac_pending_reply && /^(INVITE|UPDATE)$/.test(request.method)
    return check.call(dialog, request) && !isRefused
  }
}

/** A change that the far end was just making too is refused here: repeated a second later, it would undo the other one. */
export const withoutRepetition = (data: unknown) =>
  typeof data === 'string' ? data.replace(/^SIP\/2\.0 491 /, 'SIP/2.0 488 ') : data

/**
 * After a cut that was kept from it, the library takes itself for registered, or still waits for the answer to a question
 * that was lost. It would neither ask again nor say when it is registered.
 */
export function forgetRegistration(agent: UA): void {
  innerOf<{ _registered: boolean }>(agent.registrator(), '_registered')._registered = false
  const { nict } = innerOf<{ _transactions: { nict: Record<string, Question> } }>(
    agent,
    '_transactions',
  )._transactions
  for (const question of Object.values(nict))
    if (question.request.method === C.REGISTER) question.onTransportError()
}
type Question = { request: { method: string }; onTransportError(): void }

/**
 * The library ends a call when a question within it gets no answer, or when it hears nothing of the other side for a while.
 * As a rule it's the connection that went silent, and not the call.
 */
export function whenSilent(session: RTCSession, hear: () => void): void {
  innerOf<Inner>(session, 'onRequestTimeout').onRequestTimeout = hear
  const { terminate } = session
  session.terminate = options => {
    if (options?.reason_phrase === 'Session Timer Expired') hear()
    else terminate.call(session, options)
  }
}

const CALL_UNKNOWN = 481

/**
 * Whoever hung up while the connection was cut has told nobody here, so the far end is asked. Otherwise it hears that this
 * side is still there.
 */
export function endIfGone(session: RTCSession): void {
  const inner = innerOf<Inner>(
    session,
    'sendRequest',
    '_sessionTimers',
    '_handleSessionTimersInIncomingResponse',
  )
  const { running, currentExpires } = inner._sessionTimers
  const sign = running ? [`Session-Expires: ${currentExpires};refresher=uac`] : []
  inner.sendRequest(C.UPDATE, {
    extraHeaders: [`Contact: ${session.contact}`, ...sign],
    eventHandlers: {
      onSuccessResponse: (response: object) => {
        if (running) inner._handleSessionTimersInIncomingResponse(response)
      },
      onDialogError: ({ status_code }: { status_code: number }) => {
        if (status_code === CALL_UNKNOWN && !session.isEnded()) session.terminate()
      },
    },
  })
}

const printOf = (sdp = '') => /^a=fingerprint:.*$/m.exec(sdp)?.[0].toLowerCase()

/**
 * Somebody else takes over the other end of a call. On the connection that is there, browsers stay with whoever they heard
 * last for seconds; the new one gets a connection of its own.
 */
export function whenTakenOver(session: RTCSession, hear: () => void): void {
  const meet = ({ request }: { request: { body?: string } }) => {
    const former = session.connection
    const print = printOf(request.body)
    if (!print || print === printOf(former.currentRemoteDescription?.sdp)) return
    innerOf<Inner>(session, '_createRTCConnection')._createRTCConnection({ iceServers: [] }, null)
    for (const { track } of former.getSenders()) if (track) session.connection.addTrack(track)
    former.close()
    hear()
  }
  session.on('reinvite', meet)
  session.on('update', meet)
}

/** It awaits the stream that it is given, though it says that it wants it at once. */
export const promised = (stream: Promise<MediaStream>) => stream as unknown as MediaStream

/** Holds or resumes a call. The library would hang up when the far end refuses that; here it stays as it was. */
export function changeHold(session: RTCSession, held: boolean): Promise<void> {
  const inner = innerOf<Inner>(session, '_localHold', '_setLocalMediaStatus', 'onRequestTimeout')
  return new Promise((resolve, reject) => {
    const { terminate } = session
    const { onRequestTimeout } = inner
    const settle = () => {
      session.terminate = terminate
      inner.onRequestTimeout = onRequestTimeout
      session.removeListener('ended', refused)
    }
    const refused = () => {
      settle()
      reject(new Error('La central no aceptó el cambio de la llamada.'))
    }
    session.on('ended', refused)
    const undo = () => {
      inner._localHold = !held
      inner._setLocalMediaStatus()
      void settleOffer(session.connection).then(refused)
    }
    session.terminate = options => {
      if (/hold failed/i.test(options?.reason_phrase ?? '')) undo()
      else terminate.call(session, options)
    }
    inner.onRequestTimeout = () => {
      undo()
      onRequestTimeout.call(session)
    }
    const done = () => {
      settle()
      resolve()
    }
    const isAsked = held ? session.hold({}, done) : session.unhold({}, done)
    if (!isAsked) refused()
  })
}

/**
 * An offer that the far end refused is answered in its name, as it answered last. Browsers can take an offer back, but with
 * whoever was called the sound goes with it.
 */
async function settleOffer(connection: RTCPeerConnection | undefined): Promise<void> {
  if (connection?.signalingState !== 'have-local-offer') return
  const { currentLocalDescription: own, currentRemoteDescription: theirs } = connection
  const role = own?.sdp.includes('a=setup:active') ? 'passive' : 'active'
  const sdp = theirs?.sdp.replaceAll('a=setup:actpass', `a=setup:${role}`)
  try {
    await connection.setRemoteDescription({ type: 'answer', sdp })
  } catch {
    await connection.setLocalDescription({ type: 'rollback' }).catch(() => undefined)
  }
}
