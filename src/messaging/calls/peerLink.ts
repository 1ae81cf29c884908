export type Description = RTCSessionDescriptionInit

type PeerLinkOptions = {
  iceServers: RTCIceServer[]
  media: MediaStream
  /** The side that called. Where both sides offer at once, its offer holds. */
  isCaller: boolean
  send: (whisper: 'webrtc-offer' | 'webrtc-answer' | 'webrtc-ice', data: Record<string, unknown>) => void
  heard: (remote: { stream: MediaStream; hasPicture: boolean }) => void
  changed: (state: RTCPeerConnectionState) => void
  /** The other side's page is gone, perhaps without a word. */
  left: () => void
  /** The call can't go on where `isFatal`. */
  failed: (reason: string, isFatal: boolean) => void
}

/** The way between the two browsers of a call. Whatever either side adds to it later is offered anew. */
export class PeerLink {
  private readonly peer: RTCPeerConnection
  /** Candidates that overtook the description that they belong to. */
  private waiting: RTCIceCandidateInit[] = []
  private isAdding = false
  private isOffering = false
  private isOver = false
  /** Descriptions are worked off one after the other. */
  private last: Promise<void> = Promise.resolve()

  constructor(private readonly options: PeerLinkOptions) {
    const peer = new RTCPeerConnection({ iceServers: options.iceServers })
    this.peer = peer
    peer.onicecandidate = ({ candidate }) => {
      if (candidate) options.send('webrtc-ice', { candidate: candidate.toJSON() })
    }
    peer.ontrack = ({ track }) => {
      track.onmute = track.onunmute = this.tellRemote
      this.tellRemote()
    }
    peer.onconnectionstatechange = () => {
      if (this.isOver) return
      if (peer.connectionState === 'failed' && options.isCaller) peer.restartIce()
      options.changed(peer.connectionState)
    }
    // The side that was called waits for the first offer.
    peer.onnegotiationneeded = () => {
      if (options.isCaller || peer.remoteDescription) void this.offer()
    }
    // Nobody writes on it: it only tells at once when the other end closes.
    peer.createDataChannel('presence', { negotiated: true, id: 0 }).onclose = () => {
      if (!this.isOver) options.left()
    }
    for (const track of options.media.getTracks()) peer.addTrack(track, options.media)
  }

  offered = (sdp: Description): Promise<void> =>
    this.next(async () => {
      const collides = this.isOffering || this.peer.signalingState !== 'stable'
      if (collides && this.options.isCaller) return
      try {
        await this.peer.setRemoteDescription(sdp)
        await this.addWaiting()
        await this.peer.setLocalDescription(await this.peer.createAnswer())
        this.options.send('webrtc-answer', { sdp: this.peer.localDescription?.toJSON() })
      } catch {
        this.fail('Error al negociar la conexión', true)
      }
    })

  answered = (sdp: Description): Promise<void> =>
    this.next(async () => {
      try {
        await this.peer.setRemoteDescription(sdp)
        await this.addWaiting()
      } catch {
        this.fail('Error al procesar la respuesta', false)
      }
    })

  reached = async (candidate: RTCIceCandidateInit): Promise<void> => {
    if (this.isOver) return
    this.waiting.push(candidate)
    if (this.peer.remoteDescription) await this.addWaiting()
  }

  /** What the other side sees from now on; nothing ends the picture. */
  async showPicture(track: MediaStreamTrack | null): Promise<void> {
    const known = this.peer.getTransceivers().find(({ receiver }) => receiver.track.kind === 'video')
    if (!known && !track) return
    const way = known ?? this.peer.addTransceiver('video', { streams: [this.options.media] })
    way.direction = track ? 'sendrecv' : 'recvonly'
    await way.sender.replaceTrack(track)
  }

  end(): void {
    this.isOver = true
    this.waiting = []
    this.peer.close()
  }

  private next(step: () => Promise<void>): Promise<void> {
    this.last = this.last.then(() => (this.isOver ? undefined : step()))
    return this.last
  }

  private async offer(): Promise<void> {
    this.isOffering = true
    try {
      await this.peer.setLocalDescription()
      if (!this.isOver) this.options.send('webrtc-offer', { sdp: this.peer.localDescription?.toJSON() })
    } catch {
      this.fail('Error al negociar la conexión', true)
    } finally {
      this.isOffering = false
    }
  }

  /** In the order in which they came. One that doesn't fit is no loss: there are others. */
  private async addWaiting(): Promise<void> {
    if (this.isAdding) return
    this.isAdding = true
    for (let candidate = this.waiting.shift(); candidate; candidate = this.waiting.shift())
      await this.peer.addIceCandidate(candidate).catch(() => undefined)
    this.isAdding = false
  }

  private fail(reason: string, isFatal: boolean): void {
    if (!this.isOver) this.options.failed(reason, isFatal)
  }

  private tellRemote = (): void => {
    if (this.isOver) return
    const tracks = this.peer.getReceivers().map(({ track }) => track)
    this.options.heard({
      stream: new MediaStream(tracks),
      hasPicture: tracks.some(({ kind, muted }) => kind === 'video' && !muted),
    })
  }
}
