/*
 * Replaces the SIP kit in tests with one that needs no network and records what it is asked.
 * Connecting notes the account, waits for reach and yields a line; calling on that line yields a
 * fake session. A test finds these in accounts, lines and sessions and plays the other side by
 * firing their events.
 */
import { type Mock, vi } from 'vitest'
import type {
  SipAccount,
  SipKit,
  SipLine,
  SipLineEvents,
  SipParty,
  SipSession,
  SipSessionEvents,
} from '@/callcentre/softphone/sipKit'

/** A call whose far end the test plays. */
export function fakeSession(party: Partial<Pick<SipSession, 'remoteUser' | 'remoteName'>> = {}) {
  // Set by watch. The event methods below rely on it, so playing one before the session is watched
  // throws.
  let events: SipSessionEvents | undefined
  return {
    remoteUser: '',
    remoteName: '',
    ...party,
    watch: (given: SipSessionEvents) => {
      events = given
    },
    accept: vi.fn<SipSession['accept']>(),
    end: vi.fn<SipSession['end']>(),
    farTracks: () => [],
    setMuted: vi.fn<SipSession['setMuted']>(() => true),
    setHeld: vi.fn<SipSession['setHeld']>(async () => undefined),
    sendTone: vi.fn<SipSession['sendTone']>(),
    refer: vi.fn<SipSession['refer']>(async () => undefined),
    audible: () => events!.audible(),
    established: () => events!.established(),
    identified: (party: SipParty) => events!.identified(party),
    ended: (failure?: Error) => events!.ended(failure),
  } satisfies SipSession & SipSessionEvents
}
type FakeSession = ReturnType<typeof fakeSession>

/** A call centre that registers everyone, until a test says otherwise. */
export function fakeCallCentre() {
  const accounts: SipAccount[] = []
  const lines: (SipLine & { events: SipLineEvents; resume: Mock<SipLine['resume']> })[] = []
  const sessions: FakeSession[] = []
  const centre = {
    accounts,
    lines,
    sessions,
    /** What happens to a connection before it stands. */
    reach: async () => undefined as unknown,
    // The kit looks up reach and onRegister at the moment of use, so a test can replace them after
    // the call centre was made.
    onRegister: (events: SipLineEvents) => events.registration('registered'),
  }
  const kit: SipKit = {
    addressOf: (user, realm) => (/^[\w+*]+$/.test(user) ? `sip:${user}@${realm}` : undefined),
    async connect(account, events) {
      // Noted before the wait, so an attempt whose reach rejects still appears in accounts but
      // leaves no line.
      accounts.push(account)
      await centre.reach()
      const line = {
        events,
        register: () => centre.onRegister(events),
        call: vi.fn(() => {
          const session = fakeSession()
          sessions.push(session)
          return session
        }),
        resume: vi.fn<SipLine['resume']>(async () => centre.onRegister(events)),
        stop: vi.fn(),
      }
      lines.push(line)
      return line
    },
  }
  // Adds kit to centre itself. Replacements for reach or onRegister must be set on this object,
  // since the kit does not see those set on a copy.
  return Object.assign(centre, { kit })
}
