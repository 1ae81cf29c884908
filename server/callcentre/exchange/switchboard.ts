import { beginCall, endCall, noteAnswer } from './calls'
import { REALM } from './digest'
import { isExtension, newChallenge, proves, telephonesAt } from './directory'
import { type Answer, Leg } from './leg'
import {
  type Content,
  contentOf,
  header,
  methodOf,
  reasonOf,
  reply,
  type SipMessage,
  tagOf,
  userIn,
} from './message'
import type { Telephone } from './telephone'

/** Everything a telephone may ask for in or before a call. */
export function handleCall(telephone: Telephone, request: SipMessage) {
  const method = methodOf(request)
  const leg = telephone.legs.get(header(request, 'Call-ID'))
  if (method === 'INVITE' && !tagOf(header(request, 'To'))) return startCall(telephone, request)
  if (method === 'ACK') return leg?.hearAcknowledgement(contentOf(request))
  if (!leg) return telephone.send(reply(request, 481))
  if (method === 'BYE') return hangUp(leg, request)
  if (method === 'CANCEL') return cancel(leg, request)
  if (method === 'REFER') return transfer(leg, request)
  if (method === 'INVITE') return passInvitation(leg, request)
  const partner = leg.partner
  if (!partner) return leg.answer(request, { status: 480 })
  partner.ask(method, contentOf(request), answer => leg.answer(request, answer))
}

function startCall(telephone: Telephone, invite: SipMessage) {
  if (!telephone.extension) return telephone.send(reply(invite, 403))
  if (!proves(telephone, invite)) {
    const headers: [string, string][] = [['Proxy-Authenticate', newChallenge(telephone)]]
    return telephone.send(reply(invite, 407, { headers }))
  }
  const dialled = userIn(invite.start.split(' ')[1]!) ?? ''
  const call = beginCall(telephone, dialled)
  const caller = Leg.from(telephone, invite)
  caller.call = call
  caller.consider(invite, () => caller.partner?.acknowledge())
  ring(caller, dialled, contentOf(invite), (called, answer) => {
    noteAnswer(call, answer.status)
    if (called && answer.status >= 200 && answer.status < 300) caller.join(called, call)
    caller.answer(invite, answer)
    if (answer.status >= 300) caller.forget()
  })
}

type Heard = (called: Leg | undefined, answer: Answer) => void

/** Rings every window of an extension on behalf of a caller. Whoever answers first has the call. */
function ring(caller: Leg, extension: string, offer: Content | undefined, heard: Heard) {
  const { telephone } = caller
  const from = `"${telephone.name}" <sip:${telephone.extension}@${REALM}>`
  const targets = telephonesAt(extension)
  const branches = targets.map(target => Leg.to(target, from, `<sip:${extension}@${REALM}>`))
  if (!branches.length) return heard(undefined, { status: isExtension(extension) ? 480 : 404 })
  const left = new Set(branches)
  let isOver = false
  const end = (called: Leg, answer: Answer) => {
    isOver = true
    caller.branches = []
    for (const other of left) if (other !== called) other.cancel()
    heard(called, answer)
  }
  caller.branches = branches
  for (const branch of branches) {
    branch.invite(offer, answer => {
      const { status } = answer
      if (status <= 100) return
      if (status < 200) return isOver || heard(branch, answer)
      left.delete(branch)
      if (status >= 300) {
        branch.forget()
        // One that declines speaks for all; one that is busy only for itself.
        if (!isOver && (status >= 600 || !left.size)) end(branch, answer)
      } else if (isOver) {
        branch.acknowledge()
        branch.end()
      } else end(branch, answer)
    })
  }
}

/** Within a call, to hold or resume it. */
function passInvitation(leg: Leg, invite: SipMessage) {
  const partner = leg.partner
  if (!partner) return leg.answer(invite, { status: 480 })
  leg.consider(invite, () => partner.acknowledge())
  partner.invite(contentOf(invite), answer => {
    if (answer.status > 100) leg.answer(invite, answer)
  })
}

function hangUp(leg: Leg, bye: SipMessage) {
  leg.answer(bye, { status: 200 })
  leave(leg)
}

function leave(leg: Leg) {
  leg.forget()
  for (const branch of leg.branches) branch.cancel()
  leg.partner?.end()
}

function cancel(leg: Leg, request: SipMessage) {
  leg.answer(request, { status: 200 })
  for (const branch of leg.branches) branch.cancel()
}

/** A telephone is gone for good. */
export function abandonCalls(telephone: Telephone) {
  for (const leg of [...telephone.legs.values()]) {
    leg.giveUpRinging()
    leave(leg)
  }
}

/**
 * Lets the other side of a call go on with somebody else. Whoever asked for it hears at once that it is tried, and later
 * what came of it; until then, and when nobody takes it, the call stays.
 */
function transfer(leg: Leg, refer: SipMessage) {
  const { partner } = leg
  const extension = userIn(header(refer, 'Refer-To')) ?? ''
  if (!partner) return leg.answer(refer, { status: 481 })
  leg.answer(refer, { status: 202 })
  const tell = (status: number) => {
    const state = status < 200 ? 'active;expires=60' : 'terminated;reason=noresource'
    const body = `SIP/2.0 ${status} ${reasonOf(status)}\r\n`
    leg.ask('NOTIFY', { type: 'message/sipfrag;version=2.0', body }, undefined, [
      ['Event', 'refer'],
      ['Subscription-State', state],
    ])
  }
  tell(100)
  const call = beginCall(partner.telephone, extension)
  const failed = (status: number) => {
    endCall(call)
    tell(status)
  }
  // The new telephone makes the offer, so that nobody has to wait with an open one while it rings.
  ring(partner, extension, undefined, (next, offer) => {
    noteAnswer(call, offer.status)
    if (offer.status < 200) return
    if (!next || offer.status >= 300) return failed(offer.status)
    partner.invite(offer.content, answer => {
      if (answer.status < 200) return
      next.acknowledge(answer.content)
      if (answer.status >= 300) {
        next.end()
        return failed(answer.status)
      }
      partner.acknowledge()
      leg.partner = undefined
      partner.join(next, call)
      const { name } = next.telephone
      const identity = `"${name}" <sip:${extension}@${REALM}>`
      partner.ask('UPDATE', undefined, undefined, [['P-Asserted-Identity', identity]])
      tell(200)
    })
  })
}
