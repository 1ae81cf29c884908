import type { RTCSession } from 'jssip/lib/RTCSession'

/** What the SIP library keeps to itself. */
type Inner = {
  _localHold: boolean
  _setLocalMediaStatus(): void
  _dialog?: {
    _uac_pending_reply: boolean
    _checkInDialogRequest(request: { method: string; body?: string }): boolean
  }
}
const innerOf = (session: RTCSession) => session as unknown as Inner

/**
 * When both sides change a call at once, each refuses the other's wish. The library refuses it and then goes on as if it
 * hadn't, which breaks the call.
 */
export function refuseForGood(session: RTCSession): void {
  const dialog = innerOf(session)._dialog
  if (!dialog) return
  const check = dialog._checkInDialogRequest
  dialog._checkInDialogRequest = request => {
    const isRefused = dialog._uac_pending_reply && /^(INVITE|UPDATE)$/.test(request.method)
    return check.call(dialog, request) && !isRefused
  }
}

/** Holds or resumes a call. The library would hang up when the far end refuses that; here it stays as it was. */
export function changeHold(session: RTCSession, held: boolean): Promise<void> {
  return new Promise((resolve, reject) => {
    const { terminate } = session
    const settle = () => {
      session.terminate = terminate
      session.removeListener('ended', refused)
    }
    const refused = () => {
      settle()
      reject(new Error('La central no aceptó el cambio de la llamada.'))
    }
    session.on('ended', refused)
    session.terminate = options => {
      if (!/hold failed/i.test(options?.reason_phrase ?? '')) return terminate.call(session, options)
      const inner = innerOf(session)
      inner._localHold = !held
      inner._setLocalMediaStatus()
      const { connection } = session
      const isOpen = connection?.signalingState === 'have-local-offer'
      const undone = isOpen ? connection.setLocalDescription({ type: 'rollback' }) : Promise.resolve()
      void undone.catch(() => undefined).then(refused)
    }
    const done = () => {
      settle()
      resolve()
    }
    const isAsked = held ? session.hold({}, done) : session.unhold({}, done)
    if (!isAsked) refused()
  })
}
