/**
 * Holds caches as a map of maps: cache name, then absolute address, then response. Each `open` of
 * a name returns a new object over the same inner map, so whatever one caller puts another finds.
 * Relative and full addresses on localhost meet in one key.
 */
type Key = string | Request

const pathOf = (key: Key) => new URL(typeof key === 'string' ? key : key.url, 'http://localhost').href

/** The browser's caches in memory, for tests; pages come from `fetch`. */
export class FakeCaches {
  private readonly stores = new Map<string, Map<string, Response>>()

  open = async (name: string) => {
    const store = this.stores.get(name) ?? new Map<string, Response>()
    this.stores.set(name, store)
    const put = async (key: Key, response: Response) => {
      // Setting a key again would leave it in its old place in the map; `trim` drops from the
      // front and `findLastPage` takes the end.
      store.delete(pathOf(key))
      store.set(pathOf(key), response)
    }
    return {
      put,
      add: async (key: Key) => put(key, await fetch(key)),
      keys: async () => [...store.keys()].map(url => ({ url })),
      delete: async (key: Key) => store.delete(pathOf(key)),
      // A body can be read only once, so the stored response stays unread.
      match: async (key: Key) => store.get(pathOf(key))?.clone(),
      matchAll: async (key: Key) =>
        [...store]
          .filter(([url]) => url.split('?')[0] === pathOf(key).split('?')[0])
          .map(([, found]) => found.clone()),
    }
  }
  keys = async () => [...this.stores.keys()]
  has = async (name: string) => this.stores.has(name)
  delete = async (name: string) => this.stores.delete(name)
  match = async (key: Key, { cacheName }: { cacheName: string }) => (await this.open(cacheName)).match(key)

  async paths(name: string): Promise<string[]> {
    return (await (await this.open(name)).keys()).map(({ url }) => new URL(url).pathname).sort()
  }
}
