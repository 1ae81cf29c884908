import { Watched } from '@/lib/store'
import { advanced, type CallView, IDLE, isOver } from '@/messaging/calls/callView'
import { startRingtone, stopRingtone } from '@/messaging/calls/ringtone'
import type { InboxCall } from '@/messaging/model/inboxCall'
import { endCall, startCall } from '@/messaging/officialInbox/calls/callRequests'
import { newKey } from '@/offline/connection/writeKeys'

const RINGS_FOR = 60_000
const STAYS_FOR = { ended: 3000, failed: 4000 }

type Start = { to: string; key: string; isHungUp: boolean }

/** The one call that an agent can have: places it, follows it by the server's reports, and ends it. */
export class WhatsAppCall extends Watched {
  private view = IDLE
  private followed: string | undefined
  /** Calls that were on screen: a late report must not make them ring again. */
  private readonly past = new Set<string>()
  private start: Start | undefined
  /** The server may have begun this one although no answer came. */
  private lost: Start | undefined
  /** Reports that came before the answer that names the call. */
  private early: InboxCall[] = []
  private timer: ReturnType<typeof setTimeout> | undefined
  private counting: ReturnType<typeof setInterval> | undefined

  getView = () => this.view

  iniciarLlamada = async (
    to: string,
    conversacionId: number | string | null = null,
    { nombre, avatar }: { nombre?: string; avatar?: string | null } = {},
  ): Promise<void> => {
    if (this.view.estado !== 'idle') return
    const isRepeated = this.lost?.to === to
    const start = { to, key: isRepeated ? this.lost!.key : newKey(), isHungUp: false }
    if (!isRepeated) this.early = []
    this.start = start
    this.lost = undefined
    this.show({
      ...IDLE,
      estado: 'calling',
      llamadaActiva: {
        to,
        direction: 'outbound',
        status: 'calling',
        contactName: nombre || to,
        contactAvatar: avatar ?? null,
      },
    })

    const started = await startCall({ to, conversacion_id: conversacionId }, start.key)
    if (this.start !== start) {
      if (start.isHungUp && 'call_id' in started) endCall(started.call_id)
      return
    }
    this.start = undefined
    if ('error' in started) {
      if (started.isLost) this.lost = start
      this.show({ ...this.view, estado: 'failed', error: started.error })
      return
    }
    this.followed = started.call_id
    const ringing = advanced(this.view, { ...started, direction: 'outbound', status: 'ringing' })
    this.show(this.early.filter(({ call_id }) => call_id === started.call_id).reduce(advanced, ringing))
    this.early = []
  }

  finalizarLlamada = (): void => {
    if (!this.followed || !this.view.llamadaActiva) {
      if (this.start) this.start.isHungUp = true
      this.resetear()
      return
    }
    endCall(this.followed)
    const llamadaActiva = { ...this.view.llamadaActiva, status: 'ended' as const }
    this.show({ ...this.view, estado: 'ended', llamadaActiva })
  }

  resetear = (): void => {
    if (this.followed) this.past.add(this.followed)
    this.followed = undefined
    this.start = undefined
    this.show(IDLE)
  }

  /** The server reports the state of a call, perhaps of another agent's. */
  hear = (call: InboxCall): void => {
    const { call_id, direction, status, from } = call
    if (!call_id || this.past.has(call_id)) return
    if (call_id === this.followed) {
      this.show(advanced(this.view, call))
      return
    }
    if (direction === 'outbound' && (this.start || this.lost)) this.early.push(call)
    const isNew = direction === 'inbound' && (status === 'ringing' || status === 'calling')
    if (!isNew || this.view.estado !== 'idle') return
    this.followed = call_id
    this.show({
      ...IDLE,
      estado: 'ringing',
      llamadaActiva: { ...call, contactName: from ?? '', contactAvatar: null },
    })
  }

  private show(view: CallView): void {
    if (view === this.view) return
    const hasMoved = view.estado !== this.view.estado
    this.view = view
    if (hasMoved) this.enter(view)
    this.tell()
  }

  /** Each state has its sound and its end. */
  private enter({ estado, llamadaActiva }: CallView): void {
    clearTimeout(this.timer)
    clearInterval(this.counting)
    if (estado === 'ringing') {
      startRingtone()
      const isOwn = llamadaActiva?.direction === 'outbound'
      this.timer = setTimeout(isOwn ? this.finalizarLlamada : this.resetear, RINGS_FOR)
    } else stopRingtone()
    if (estado === 'connected') this.count()
    if (estado === 'ended' || estado === 'failed') this.timer = setTimeout(this.resetear, STAYS_FOR[estado])
  }

  /** By the clock: browsers let the timers of hidden pages sleep. */
  private count(): void {
    const since = Date.now()
    this.counting = setInterval(() => {
      if (isOver(this.view)) return
      this.show({ ...this.view, duracion: Math.round((Date.now() - since) / 1000) })
    }, 1000)
  }
}

/** An agent has one, whichever conversation is open. */
export const whatsAppCall = new WhatsAppCall()
