/** Hosts whose players may stand in a text. */
const PLAYERS = ['www.youtube-nocookie.com', 'www.youtube.com', 'player.vimeo.com']

const PAGES: [page: RegExp, player: string][] = [
  [
    /^https?:\/\/(?:www\.|m\.)?youtube\.com\/(?:watch\?(?:.*&)?v=|shorts\/|live\/)([\w-]{6,20})/i,
    'https://www.youtube-nocookie.com/embed/',
  ],
  [/^https?:\/\/youtu\.be\/([\w-]{6,20})/i, 'https://www.youtube-nocookie.com/embed/'],
  [/^https?:\/\/(?:www\.)?vimeo\.com\/(?:video\/)?(\d+)/i, 'https://player.vimeo.com/video/'],
]

/** The player of a video, from its own address or that of its page. Other hosts have no place in a text. */
export function videoAddress(written: string | null | undefined): string | null {
  const text = written?.trim() ?? ''
  for (const [page, player] of PAGES) {
    const id = text.match(page)?.[1]
    if (id) return player + id
  }
  try {
    const { protocol, hostname, href } = new URL(text)
    return protocol === 'https:' && PLAYERS.includes(hostname) ? href : null
  } catch {
    return null
  }
}
