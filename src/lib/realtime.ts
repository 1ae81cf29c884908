import type Echo from 'laravel-echo'
import type { BroadcastConfig } from '@/lib/page'
import { whenIdle } from '@/lib/whenIdle'

type RealtimeHandler<Data = never> = (data: Data) => void
type ConnectionState = 'connecting' | 'connected' | 'unavailable' | 'failed' | 'disconnected'
type ChannelKind = 'public' | 'private'
type EchoChannel = ReturnType<Echo<'pusher'>['private']>

/** A screen that closes and another that opens on the same channel shouldn't cost a new subscription. */
const LEAVE_AFTER = 2000

/**
 * One websocket connection whose channels are counted per user: a screen that leaves a channel
 * never silences the others that listen on it.
 */
export class Realtime {
  private readonly channels = new Map<string, SharedChannel>()
  private readonly client: Promise<Echo<'pusher'>>

  constructor(config: BroadcastConfig) {
    this.client = whenIdle().then(() => createClient(config))
    // Without the kit there is no realtime; screens still work on what each visit brings.
    this.client.catch(() => undefined)
  }

  join(kind: ChannelKind, name: string): Subscription {
    const key = `${kind}:${name}`
    const channel = this.channels.get(key) ?? this.open(key, kind, name)
    return new Subscription(channel)
  }

  /** Reports the present state at once and every change after it. Returns the way to stop. */
  onState(listener: (state: ConnectionState) => void): () => void {
    let stopped = false
    const changed = ({ current }: { current: ConnectionState }) => listener(current)
    const connection = this.client.then(client => client.connector.pusher.connection)
    connection.then(
      connection => {
        if (stopped) return
        connection.bind('state_change', changed)
        listener(connection.state as ConnectionState)
      },
      () => listener('failed'),
    )
    return () => {
      stopped = true
      connection.then(connection => connection.unbind('state_change', changed)).catch(() => undefined)
    }
  }

  /** For a connection of one's own: nobody hears anything on it from now on. */
  end(): void {
    this.client.then(client => client.disconnect()).catch(() => undefined)
  }

  private open(key: string, kind: ChannelKind, name: string): SharedChannel {
    const joined = this.client.then(client =>
      kind === 'private' ? client.private(name) : client.channel(name),
    )
    const channel = new SharedChannel(joined as Promise<EchoChannel>, () => {
      this.channels.delete(key)
      this.client
        .then(client => client.leaveChannel(kind === 'private' ? `private-${name}` : name))
        .catch(() => undefined)
    })
    this.channels.set(key, channel)
    return channel
  }
}

class SharedChannel {
  opened: EchoChannel | undefined
  private users = 0
  private leaving: ReturnType<typeof setTimeout> | undefined

  constructor(
    readonly joined: Promise<EchoChannel>,
    private readonly leave: () => void,
  ) {
    joined.then(
      channel => {
        this.opened = channel
      },
      () => undefined,
    )
  }

  enter(): void {
    clearTimeout(this.leaving)
    this.users++
  }

  exit(): void {
    this.users--
    if (this.users === 0) this.leaving = setTimeout(this.leave, LEAVE_AFTER)
  }
}

/** One user's hold on a channel. `leave` removes its own listeners only. */
export class Subscription {
  private readonly undo: (() => void)[] = []
  private left = false

  constructor(private readonly channel: SharedChannel) {
    channel.enter()
  }

  /** Names with a leading dot are exact; others carry the server's event prefix. */
  listen<Data>(event: string, handler: RealtimeHandler<Data>): this {
    this.withChannel(channel => channel.listen(event, handler))
    this.undo.push(() => this.withChannel(channel => channel.stopListening(event, handler)))
    return this
  }

  onWhisper<Data>(event: string, handler: RealtimeHandler<Data>): this {
    this.withChannel(channel => channel.listenForWhisper(event, handler))
    this.undo.push(() => this.withChannel(channel => channel.stopListeningForWhisper(event, handler)))
    return this
  }

  onError(handler: RealtimeHandler<unknown>): this {
    this.withChannel(channel => channel.error((error: unknown) => this.left || handler(error)))
    return this
  }

  /** Once the server has let this page in. What is whispered to it before is lost. */
  ready(): Promise<void> {
    return new Promise(resolve =>
      this.withChannel(channel => {
        if (channel.subscription.subscribed) resolve()
        else channel.subscribed(resolve)
      }),
    )
  }

  whisper(event: string, data: Record<string, unknown>): void {
    const { opened } = this.channel
    // At once where it can: a page that closes waits for no promise.
    if (opened) opened.whisper(event, data)
    else this.withChannel(channel => channel.whisper(event, data))
  }

  leave(): void {
    if (this.left) return
    this.left = true
    for (const undo of this.undo) undo()
    this.channel.exit()
  }

  private withChannel(use: (channel: EchoChannel) => unknown): void {
    this.channel.joined.then(use).catch(() => undefined)
  }
}

const connections = new Map<string, Realtime>()

/** The connection for these settings; every caller with the same settings shares it. */
export function connect(config: BroadcastConfig): Realtime {
  const key = JSON.stringify([config.key, config.wsHost, config.wsPort, config.authEndpoint])
  const known = connections.get(key)
  if (known) return known
  const connection = new Realtime(config)
  connections.set(key, connection)
  return connection
}

async function createClient(config: BroadcastConfig): Promise<Echo<'pusher'>> {
  const [{ default: Echo }, { default: Pusher }, { call }] = await Promise.all([
    import('laravel-echo'),
    import('pusher-js'),
    import('@/lib/http'),
  ])
  return new Echo({
    broadcaster: 'pusher',
    Pusher,
    key: config.key,
    cluster: '',
    wsHost: config.wsHost,
    wsPort: config.wsPort,
    wssPort: config.wsPort,
    forceTLS: config.forceTLS,
    enabledTransports: ['ws', 'wss'],
    disableStats: true,
    channelAuthorization: {
      transport: 'ajax',
      endpoint: config.authEndpoint,
      customHandler: ({ socketId, channelName }, done) => {
        const body = { socket_id: socketId, channel_name: channelName }
        call<{ auth: string }>('POST', config.authEndpoint, { body }).then(
          admission => done(null, admission),
          (error: Error) => done(error, null),
        )
      },
    },
  })
}
