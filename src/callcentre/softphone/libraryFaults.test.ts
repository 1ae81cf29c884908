// @ts-expect-error: the package tells no types of it
import Dialog from 'jssip/lib/Dialog'
import * as library from 'jssip/lib/RTCSession'
import { expect, it, vi } from 'vitest'
import { changeHold, refuseForGood } from '@/callcentre/softphone/libraryFaults'

const { default: RTCSession } = library as unknown as { default: new (agent: object) => library.RTCSession }

/** A call as the library itself makes it, in a dialog that has asked for a change and has no answer yet. */
function call() {
  const session = new RTCSession({ configuration: { session_timers: false } })
  const dialog = Object.create(Dialog.prototype)
  dialog.uac_pending_reply = true
  Object.assign(session, { _dialog: dialog })
  return { session, dialog }
}

it('still finds in the library what its mends rely on', async () => {
  const { session, dialog } = call()
  vi.spyOn(Dialog.prototype, '_checkInDialogRequest').mockReturnValue(true)
  refuseForGood(session)
  expect(dialog._checkInDialogRequest({ method: 'INVITE' })).toBe(false)
  expect(dialog._checkInDialogRequest({ method: 'INFO' })).toBe(true)
  // Not connected yet, so the far end isn't asked.
  await expect(changeHold(session, true)).rejects.toThrow('La central no aceptó')
})
