import { C, NameAddrHeader, UA, URI } from 'jssip'
import type { EndEvent, RTCSession } from 'jssip/lib/RTCSession'
import type { RTCSessionEvent } from 'jssip/lib/UA'
import { LastingSocket } from '@/callcentre/softphone/lastingSocket'
import {
  changeHold,
  endIfGone,
  forgetRegistration,
  promised,
  refuseForGood,
  whenSilent,
  whenTakenOver,
} from '@/callcentre/softphone/libraryFaults'
import type { SipAccount, SipKit, SipLineEvents, SipParty, SipSession } from '@/callcentre/softphone/sipKit'

const CONNECTION_TIMEOUT_MS = 10_000
const TRANSFER_PATIENCE_MS = 60_000
/** The softphone reconnects by its own rules, so the library's have to sleep. */
const NO_RECOVERY_S = 86_400

export const jssipKit: SipKit = {
  addressOf(user, realm) {
    // Numbers are often copied the way people write them: +56 9 8123-4410.
    const isNumber = /^\+?[\d\s().-]+$/.test(user)
    const address = `sip:${isNumber ? user.replace(/[\s().-]/g, '') : user}@${realm}`
    return URI.parse(address) ? address : undefined
  },

  async connect(account, events) {
    const calls = new Set<RTCSession>()
    const hasCalls = () => calls.size > 0
    const socket = new LastingSocket(account.server, hasCalls, () => {
      forgetRegistration(agent)
      events.connectionLost(true)
    })
    const agent = agentOf(account, socket)
    await opened(agent)
    follow(agent, events, calls, socket)
    return {
      register: () => agent.register(),
      async resume() {
        await socket.reopen()
        agent.register()
      },
      call(address) {
        const microphone = openMicrophone()
        const session = agent.call(address, { mediaStream: promised(microphone) })
        return sessionOf(session, microphone)
      },
      stop() {
        agent.removeAllListeners()
        agent.stop()
      },
    }
  },
}

const AUDIO_ONLY = { audio: true, video: false }

/** Browsers hide it from pages that came over an open connection. */
function openMicrophone(): Promise<MediaStream> {
  if (!navigator.mediaDevices) throw new Error('El micrófono solo está disponible en una conexión segura.')
  return navigator.mediaDevices.getUserMedia(AUDIO_ONLY)
}

const complaintOfMicrophone = (error: unknown) =>
  error instanceof DOMException && error.name === 'NotFoundError'
    ? 'No hay ningún micrófono conectado.'
    : 'No se pudo acceder al micrófono. Permítelo en el navegador e inténtalo de nuevo.'

const agentOf = ({ address, user, password, displayName }: SipAccount, sockets: LastingSocket) =>
  new UA({
    sockets,
    uri: address,
    authorization_user: user,
    password,
    display_name: displayName,
    register: false,
    connection_recovery_min_interval: NO_RECOVERY_S,
    connection_recovery_max_interval: NO_RECOVERY_S,
  })

function opened(agent: UA): Promise<void> {
  return new Promise((resolve, reject) => {
    const giveUp = () => {
      clearTimeout(timer)
      agent.removeAllListeners()
      agent.stop()
      reject(new Error('No se pudo conectar con el servidor de la central telefónica.'))
    }
    const timer = setTimeout(giveUp, CONNECTION_TIMEOUT_MS)
    agent.on('disconnected', giveUp)
    agent.on('connected', () => {
      clearTimeout(timer)
      agent.removeAllListeners()
      resolve()
    })
    agent.start()
  })
}

function follow(agent: UA, events: SipLineEvents, calls: Set<RTCSession>, socket: LastingSocket) {
  agent.on('disconnected', () => events.connectionLost())
  agent.on('registered', () => {
    const wasAway = socket.settle()
    events.registration('registered')
    if (wasAway) for (const call of calls) endIfGone(call)
  })
  // With a cause it repeats what a failed registration has told.
  agent.on('unregistered', ({ cause }) => {
    if (!cause) events.registration('unregistered')
  })
  agent.on('registrationFailed', ({ cause, response }) => {
    // Whoever loses the connection hears of that instead.
    if (cause === C.causes.CONNECTION_ERROR) return
    if (cause === C.causes.AUTHENTICATION_ERROR) return events.registration('unauthorized')
    if (cause === C.causes.REQUEST_TIMEOUT && calls.size) return socket.giveUp()
    const isForNow = cause === C.causes.REQUEST_TIMEOUT || (response?.status_code ?? 0) >= 500
    events.registration(isForNow ? 'unavailable' : 'unregistered')
  })
  agent.on('newRTCSession', ({ originator, session }: RTCSessionEvent) => {
    calls.add(session)
    session.on('confirmed', () => whenSilent(session, () => socket.doubt()))
    for (const end of ['ended', 'failed'] as const) session.on(end, () => calls.delete(session))
    if (originator === 'remote') events.incoming(sessionOf(session))
  })
}

function sessionOf(session: RTCSession, microphone?: Promise<MediaStream>): SipSession {
  const { uri, display_name } = session.remote_identity
  let failure: Error | undefined

  /** The library leaves it on when it is granted after the call has ended. */
  const lend = async (asked: Promise<MediaStream>) => {
    try {
      const stream = await asked
      const close = () => {
        for (const track of stream.getTracks()) track.stop()
      }
      if (session.isEnded()) return close()
      session.on('ended', close)
      session.on('failed', close)
    } catch (error) {
      if (session.isEnded()) return
      failure = new Error(complaintOfMicrophone(error))
      session.terminate({ status_code: 480 })
    }
  }
  if (microphone) void lend(microphone)

  return {
    remoteUser: uri.user ?? '',
    remoteName: display_name ?? '',

    watch({ audible, established, identified, ended }) {
      const failed = (error: unknown) => {
        failure = error instanceof Error ? error : new Error(String(error))
      }
      if (session.direction === 'outgoing') session.on('progress', audible)
      session.on('peerconnection:createofferfailed', failed)
      session.on('peerconnection:createanswerfailed', failed)
      session.on('peerconnection:setlocaldescriptionfailed', failed)
      session.on('peerconnection:setremotedescriptionfailed', failed)
      session.on('confirmed', () => {
        refuseForGood(session)
        whenTakenOver(session, audible)
        established()
      })
      const identify = ({ request }: { request: { getHeader(name: string): string | undefined } }) => {
        const party = partyIn(request.getHeader('P-Asserted-Identity'))
        if (party) identified(party)
      }
      session.on('reinvite', identify)
      session.on('update', identify)
      // The library tells of the end first and of its reason right after.
      const end = () => queueMicrotask(() => ended(failure))
      session.on('ended', end)
      // Exchanges pass calls on by themselves. Where there is none between two telephones, nobody else dials from this one.
      session.on('refer', ({ reject }) => reject())
      session.on('replaces', ({ reject }) => reject())
      session.on('failed', (event: EndEvent) => {
        if (session.direction === 'outgoing') failure ??= new Error(whyUnanswered(event))
        end()
      })
    },

    // An invitation may come without an offer; then this side makes one.
    accept() {
      // A second press, while the browser asks for the microphone or the far end hears of the first one.
      if (!session.isInProgress()) return
      const asked = openMicrophone()
      void lend(asked)
      const rtcOfferConstraints = { offerToReceiveAudio: true }
      session.answer({ mediaStream: promised(asked), rtcOfferConstraints })
    },

    end(isBusy = false) {
      const isWaiting = session.direction === 'incoming' && session.isInProgress()
      session.terminate(isWaiting ? { status_code: isBusy ? 486 : 603 } : undefined)
    },

    farTracks: () => session.connection?.getReceivers().map(({ track }) => track) ?? [],

    // The library keeps the microphone off through holding and resuming.
    setMuted(muted) {
      if (!session.connection) return false
      if (muted) session.mute(AUDIO_ONLY)
      else session.unmute(AUDIO_ONLY)
      return true
    },

    setHeld: held => changeHold(session, held),

    sendTone(tone) {
      const canInsert = session.connection?.getSenders().some(({ dtmf }) => dtmf?.canInsertDTMF)
      const transportType = canInsert ? C.DTMF_TRANSPORT.RFC2833 : C.DTMF_TRANSPORT.INFO
      session.sendDTMF(tone, { transportType, ...QUICK_TONES })
    },

    refer: address =>
      new Promise((resolve, reject) => {
        const refused = () => reject(new Error('La central no aceptó la transferencia.'))
        const declined = () => reject(new Error('Nadie tomó la transferencia: la llamada sigue contigo.'))
        // Some never say what came of it.
        setTimeout(declined, TRANSFER_PATIENCE_MS)
        // Some call centres hang up by themselves once it is done.
        session.on('ended', () => resolve())
        // That they will try is all that an answer to the request says; the outcome comes later.
        session.refer(address, {
          eventHandlers: { accepted: resolve, failed: declined, requestFailed: refused },
        })
      }),
  }
}

function partyIn(identity = ''): SipParty | undefined {
  // It promises another type than it gives.
  const party = NameAddrHeader.parse(identity) as unknown as NameAddrHeader | undefined
  return party && { remoteUser: party.uri.user ?? '', remoteName: party.display_name ?? '' }
}

/** In ms. Machines that answer take them; the library's own pause makes twelve digits last 13 seconds. */
const QUICK_TONES = { duration: 100, interToneGap: 70 }

/** Why nobody took a call. */
function whyUnanswered({ cause, message }: EndEvent): string {
  const status = message && 'status_code' in message ? message.status_code : undefined
  return (status && BY_STATUS[status]) || BY_CAUSE[cause] || 'La central no pudo hacer la llamada.'
}

const BY_STATUS: Record<number, string | undefined> = {
  482: 'Ese es tu propio número.',
  503: 'Todas las líneas están ocupadas. Inténtalo en un momento.',
}
const BY_CAUSE: Record<string, string | undefined> = {
  [C.causes.BUSY]: 'La línea está ocupada.',
  [C.causes.REJECTED]: 'Rechazaron la llamada.',
  [C.causes.UNAVAILABLE]: 'Nadie contestó.',
  [C.causes.NO_ANSWER]: 'Nadie contestó.',
  [C.causes.NOT_FOUND]: 'Ese número no existe.',
  [C.causes.ADDRESS_INCOMPLETE]: 'Ese número no existe.',
  [C.causes.INCOMPATIBLE_SDP]: 'Ese teléfono no admite llamadas desde el navegador.',
  // What the agent cancels has left the screen by then: the exchange said nothing.
  [C.causes.CANCELED]: 'La central no respondió.',
}
