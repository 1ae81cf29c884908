import { beginCall, endCall, noteAnswer } from './calls'
import { REALM } from './digest'
import { telephoneAt } from './directory'
import { Leg } from './leg'
import { contentOf, header, methodOf, reply, type SipMessage, tagOf, userIn } from './message'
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
  const dialled = userIn(invite.start.split(' ')[1]!) ?? ''
  const target = telephoneAt(dialled)
  const call = beginCall(telephone, dialled)
  if (!target) {
    endCall(call)
    return telephone.send(reply(invite, 480))
  }
  const caller = Leg.from(telephone, invite)
  caller.join(callTo(target, telephone), call)
  passInvitation(caller, invite)
}

const callTo = (target: Telephone, from: Telephone) =>
  Leg.to(target, `"${from.name}" <sip:${from.extension}@${REALM}>`, `<sip:${target.extension}@${REALM}>`)

/** Both the first invitation of a call and later ones, which hold or resume it. */
function passInvitation(leg: Leg, invite: SipMessage) {
  const partner = leg.partner
  if (!partner) return leg.answer(invite, { status: 480 })
  leg.consider(invite, () => partner.acknowledge())
  partner.invite(contentOf(invite), answer => {
    noteAnswer(leg.call, answer.status)
    if (answer.status > 100) leg.answer(invite, answer)
    if (answer.status >= 300 && !leg.isAnswered) forget(leg)
  })
}

function hangUp(leg: Leg, bye: SipMessage) {
  leg.answer(bye, { status: 200 })
  leg.forget()
  leg.partner?.end()
}

function cancel(leg: Leg, request: SipMessage) {
  leg.answer(request, { status: 200 })
  leg.partner?.cancel()
}

function forget(leg: Leg) {
  leg.forget()
  leg.partner?.forget()
}

/** Lets the other side of a call go on with somebody else, once that one answers. */
function transfer(leg: Leg, refer: SipMessage) {
  const { partner } = leg
  const target = telephoneAt(userIn(header(refer, 'Refer-To')))
  if (!partner || !target) return leg.answer(refer, { status: 404 })
  leg.answer(refer, { status: 202 })
  leg.end()

  const next = callTo(target, partner.telephone)
  partner.join(next, beginCall(partner.telephone, target.extension!))
  // The new telephone makes the offer, so that nobody has to wait with an open one while it rings.
  next.invite(undefined, offer => {
    noteAnswer(next.call, offer.status)
    if (offer.status < 200) return
    if (offer.status >= 300) {
      next.forget()
      return partner.end()
    }
    partner.invite(offer.content, answer => {
      if (answer.status < 200) return
      next.acknowledge(answer.content)
      if (answer.status < 300) return partner.acknowledge()
      next.end()
      partner.end()
    })
  })
}
