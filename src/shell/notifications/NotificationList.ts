/*
 * Holds a capped list of notifications in memory and mirrors it to browser storage. The
 * constructor loads what was stored, and each mutation builds a new array and hands it to one
 * private method, which replaces the entries, writes them with their owner's id and then tells the
 * subscribers.
 */
import { readStored, removeStored, writeStored } from '@/lib/storage'
import { Watched } from '@/lib/store'
import type { AppNotification } from '@/shell/notifications/notification'

const LIMIT = 50

/** Notifications as the browser keeps them across page loads: newest first, and only for the user they came to. */
export class NotificationList extends Watched {
  private entries: readonly AppNotification[]

  constructor(
    private readonly key: string,
    private readonly userId: number | null,
  ) {
    super()
    const owner = readStored<number>(this.ownerKey)
    const stored = readStored<AppNotification[]>(key)
    const isOwn = owner === undefined || owner === userId
    this.entries = isOwn && Array.isArray(stored) ? stored.filter(Boolean).slice(0, LIMIT) : []
  }

  /**
   * An arrow field, so it can be handed over unbound. It returns the same array until a change, as
   * `useSyncExternalStore` requires of a snapshot.
   */
  readonly read = () => this.entries

  add(entry: AppNotification) {
    this.change([entry, ...this.entries].slice(0, LIMIT))
  }

  markRead(id: number) {
    this.change(this.entries.map(entry => (entry.id === id ? { ...entry, leida: true } : entry)))
  }

  markAllRead() {
    this.change(this.entries.map(entry => ({ ...entry, leida: true })))
  }

  remove(id: number) {
    this.change(this.entries.filter(entry => entry.id !== id))
  }

  clear() {
    this.change([])
    removeStored(this.key)
  }

  /**
   * The entries are replaced before `tell`, since subscribers read them back through `read`.
   */
  private change(entries: readonly AppNotification[]) {
    this.entries = entries
    writeStored(this.key, entries)
    writeStored(this.ownerKey, this.userId)
    this.tell()
  }

  private get ownerKey() {
    return `${this.key}_usuario`
  }
}
