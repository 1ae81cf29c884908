import { type ExchangeCall, endCall } from './calls'
import {
  addressIn,
  type Content,
  contentHeaders,
  contentOf,
  header,
  reply,
  type SipHeaders,
  type SipMessage,
  tagOf,
  token,
} from './message'
import type { Telephone } from './telephone'

const CONTACT = '<sip:exchange@velora.invalid;transport=ws>'

export type Answer = { status: number; content?: Content }
type Parties = { callId: string; near: string; far: string; target: string }

/** The exchange's half of a call with one telephone. Two of them, joined, are a conversation. */
export class Leg {
  partner?: Leg
  /** Telephones that ring on its behalf. */
  branches: Leg[] = []
  /** What both sides of a conversation are one call of. */
  call?: ExchangeCall
  /** The invitation that this telephone waits to hear about. */
  private asking?: SipMessage
  /** The invitation that this telephone hasn't answered yet, or whose answer hasn't been confirmed. */
  private invitation?: SipMessage
  isAnswered = false
  private sequence = 0
  /** Hears of a first invitation that nobody has answered yet. */
  private ringing?: (answer: Answer) => void
  private acknowledged?: (content?: Content) => void

  private constructor(
    readonly telephone: Telephone,
    private readonly parties: Parties,
  ) {
    telephone.legs.set(parties.callId, this)
  }

  /** For a call that comes from a telephone. */
  static from(telephone: Telephone, invite: SipMessage): Leg {
    return new Leg(telephone, {
      callId: header(invite, 'Call-ID'),
      near: `${header(invite, 'To')};tag=${token()}`,
      far: header(invite, 'From'),
      target: addressIn(header(invite, 'Contact')),
    })
  }

  /** For a call that goes to a telephone. */
  static to(telephone: Telephone, from: string, to: string): Leg {
    return new Leg(telephone, {
      callId: token(),
      near: `${from};tag=${token()}`,
      far: to,
      target: telephone.contact,
    })
  }

  join(partner: Leg, call: ExchangeCall) {
    this.partner = partner
    partner.partner = this
    this.call = partner.call = call
  }

  answer(request: SipMessage, { status, content }: Answer) {
    if (request === this.asking && status >= 200) {
      this.asking = undefined
      this.isAnswered ||= status < 300
    }
    this.telephone.send(
      reply(request, status, { to: this.parties.near, headers: [['Contact', CONTACT]], content }),
    )
  }

  /** Keeps a telephone's invitation until there is something to say about it. */
  consider(invite: SipMessage, acknowledged: (content?: Content) => void) {
    this.asking = invite
    this.acknowledged = acknowledged
  }

  hearAcknowledgement(content?: Content) {
    this.acknowledged?.(content)
    this.acknowledged = undefined
  }

  invite(content: Content | undefined, answered: (answer: Answer) => void) {
    const invite = this.request('INVITE', content)
    this.invitation = invite
    if (!this.isAnswered) this.ringing = answered
    this.telephone.ask(invite, (response, status) => {
      if (status >= 200) this.ringing = undefined
      const to = header(response, 'To')
      if (status < 300 && tagOf(to)) this.parties.far = to
      if (status >= 200 && status < 300) {
        this.isAnswered = true
        this.parties.target = addressIn(header(response, 'Contact')) || this.parties.target
      }
      if (status >= 300) {
        this.telephone.send(this.follow(invite, 'ACK'))
        this.invitation = undefined
      }
      answered({ status, content: contentOf(response) })
    })
  }

  acknowledge(content?: Content) {
    if (!this.invitation) return
    const [number] = header(this.invitation, 'CSeq').split(' ')
    this.telephone.send(this.request('ACK', content, Number(number)))
    this.invitation = undefined
  }

  ask(
    method: string,
    content: Content | undefined,
    answered: (answer: Answer) => void = () => undefined,
    headers: SipHeaders = [],
  ) {
    const request = this.request(method, content)
    request.headers.push(...headers)
    this.telephone.ask(request, (response, status) => answered({ status, content: contentOf(response) }))
  }

  /** Nobody will answer there any more. */
  giveUpRinging() {
    this.ringing?.({ status: 480 })
    this.ringing = undefined
  }

  /** Says goodbye in the way that this moment of the call asks for. */
  end() {
    this.forget()
    for (const branch of this.branches) branch.cancel()
    if (this.isAnswered) this.ask('BYE', undefined)
    else if (this.asking) this.answer(this.asking, { status: 480 })
    else this.cancel()
  }

  cancel() {
    if (this.invitation) this.telephone.ask(this.follow(this.invitation, 'CANCEL'), () => undefined)
  }

  forget() {
    this.telephone.legs.delete(this.parties.callId)
    endCall(this.call)
  }

  private request(method: string, content?: Content, number = ++this.sequence): SipMessage {
    const { callId, near, far, target } = this.parties
    return {
      start: `${method} ${target} SIP/2.0`,
      headers: [
        ['Via', `SIP/2.0/WS velora.invalid;branch=z9hG4bK${token()}`],
        ['Max-Forwards', '70'],
        ['From', near],
        ['To', far],
        ['Call-ID', callId],
        ['CSeq', `${number} ${method}`],
        ['Contact', CONTACT],
        ...contentHeaders(content),
      ],
      body: content?.body ?? '',
    }
  }

  /** What belongs to an earlier invitation carries its marks. */
  private follow(invite: SipMessage, method: 'ACK' | 'CANCEL'): SipMessage {
    const number = header(invite, 'CSeq').split(' ')[0]
    const kept = invite.headers.filter(([name]) => !['CSeq', 'Content-Type'].includes(name))
    return {
      start: invite.start.replace('INVITE', method),
      headers: [...kept, ['CSeq', `${number} ${method}`]],
      body: '',
    }
  }
}
