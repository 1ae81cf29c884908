/*
 * Gives each main module its icon, accent colour and short description. The table is searched by
 * the module's key, and one without an entry gets a general look, so a new module can be shown
 * before it has its own.
 */
import { Blocks, Contact, Headset, Landmark, type LucideIcon, MessageCircle, Settings } from 'lucide-react'

type ModuleLook = { icon: LucideIcon; accent: string; description: string }

const LOOKS: Record<string, ModuleLook> = {
  core: {
    icon: Settings,
    accent: 'var(--color-muted-foreground)',
    description: 'Usuarios, roles, permisos y configuraciones del sistema',
  },
  crm: {
    icon: Contact,
    accent: 'hsl(var(--primary))',
    description: 'Empresas clientes, contactos y oportunidades de negocio',
  },
  qpl: {
    icon: Headset,
    accent: 'var(--color-primary-ink)',
    description: 'Incidentes, comercios y series Pavrel',
  },
  finanzas: {
    icon: Landmark,
    accent: 'hsl(var(--success))',
    description: 'Gastos, facturación y reportes financieros',
  },
  whatsapp: {
    icon: MessageCircle,
    accent: 'hsl(var(--info))',
    description: 'Mensajería automatizada, templates y chats',
  },
}
const ANY: ModuleLook = {
  icon: Blocks,
  accent: 'var(--color-muted-foreground)',
  description: 'Módulo adicional del sistema',
}

/**
 * Only the full key counts: `qpl` finds its entry, `qpl.tickets` gets `ANY`. The own-key check
 * shuts out inherited names such as `toString` and is what makes the `!` hold.
 */
export const moduleLook = (slug: string): ModuleLook => (Object.hasOwn(LOOKS, slug) ? LOOKS[slug]! : ANY)
