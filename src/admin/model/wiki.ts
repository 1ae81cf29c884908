/*
 * Describes wiki articles, categories and changelog entries, names the kinds of change, and builds
 * the links for sharing an article. The editor's kinds and the readers' kinds are two sets of
 * words, joined by the read value in the written list. A share link is made from the article's
 * title, summary and address, shaped to the parameters its target takes.
 */
import { defineVocabulary } from '@/ui/vocabulary'

export type WikiCategory = {
  id: number
  slug: string
  nombre: string
  descripcion?: string | null
  icono?: string | null
  orden?: number
  activo?: boolean
  articulos_count?: number
  articulos?: { titulo: string; slug: string }[]
}
export type WikiArticle = {
  id: number
  slug: string
  titulo: string
  resumen?: string | null
  contenido?: string
  categoria_id?: number
  vistas: number
  destacado: boolean
  activo?: boolean
  orden?: number
  tags?: string[] | null
  updated_at: string
  categoria?: { nombre: string; slug?: string }
  creador?: { nombre: string; apellido?: string } | null
}
export type ChangelogChange = { tipo: string; descripcion: string }
export type ChangelogEntry = {
  id: number
  version: string
  titulo?: string | null
  descripcion?: string | null
  /** A day of the calendar. */
  fecha: string
  destacado?: boolean
  activo?: boolean
  cambios?: ChangelogChange[]
  creador?: { nombre: string; apellido: string } | null
}

/**
 * These keys are the ones that read in WRITTEN_KINDS points to, so renaming one means changing
 * both.
 */
export const changeKinds = defineVocabulary({
  'nueva-funcionalidad': { label: 'Nueva Funcionalidad', tone: 'success' },
  mejora: { label: 'Mejora', tone: 'info' },
  correccion: { label: 'Corrección', tone: 'error' },
  cambio: { label: 'Cambio', tone: 'warning' },
})

/** As the editor writes them, and as readers filter by them. */
export const WRITTEN_KINDS = [
  { value: 'feature', label: '✨ Nueva Funcionalidad', read: 'nueva-funcionalidad' },
  { value: 'improvement', label: '⚡ Mejora', read: 'mejora' },
  { value: 'fix', label: '🐛 Corrección', read: 'correccion' },
  { value: 'breaking', label: '💥 Cambio Importante', read: 'cambio' },
] as const

export const SHARE_TARGETS = {
  whatsapp: 'WhatsApp',
  telegram: 'Telegram',
  twitter: 'X',
  facebook: 'Facebook',
  linkedin: 'LinkedIn',
  email: 'Correo',
  copiar: 'Copiar enlace',
} as const
/**
 * Derived from the keys above, so a new target joins the type by itself, but shareAddress returns
 * undefined for it until it gets a case.
 */
export type ShareTarget = keyof typeof SHARE_TARGETS

type Shared = Pick<WikiArticle, 'titulo' | 'resumen'>

/** Where an article is shared; the clipboard needs none. */
export function shareAddress(
  target: ShareTarget,
  { titulo, resumen }: Shared,
  url: string,
): string | undefined {
  const message = `📚 Te comparto este artículo de la Wiki: ${titulo}`
  // Values are encoded, so an & or # in a title or address can't end the parameter early, and line
  // breaks survive as %0A. Names go in unencoded and must be plain.
  const to = (base: string, query: Record<string, string>) =>
    `${base}?${Object.entries(query)
      .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
      .join('&')}`
  switch (target) {
    case 'whatsapp':
      // There is one text parameter here, so the address has to travel inside the message.
      return to('https://wa.me/', { text: `${message}\n\n${url}` })
    case 'telegram':
      return to('https://t.me/share/url', { url, text: message })
    case 'twitter':
      return to('https://twitter.com/intent/tweet', { text: message, url })
    case 'facebook':
      return to('https://www.facebook.com/sharer/sharer.php', { u: url, quote: message })
    case 'linkedin':
      // Passes the address alone; the message isn't used for this target.
      return to('https://www.linkedin.com/sharing/share-offsite/', { url })
    case 'email':
      // No recipient is set, so the sender picks one. An empty or null summary gives way to the
      // title in the body.
      return to('mailto:', {
        subject: `📚 Wiki: ${titulo}`,
        body: `${message}\n\n${resumen || titulo}\n\nVer artículo completo:\n${url}`,
      })
  }
}
