/*
 * Shows the company's agreements as a sideways row of cards, each leading to its own detail page.
 * The section wraps CardRow in a PortalCard whose header links to the whole list. A card's
 * coloured top is chosen by category and carries the partner's logo, or the category's icon where
 * there is no logo.
 */
import { Link } from '@inertiajs/react'
import {
  Clapperboard,
  Dumbbell,
  Gift,
  GraduationCap,
  HeartPulse,
  Laptop,
  type LucideIcon,
  PiggyBank,
  Plane,
  Utensils,
} from 'lucide-react'
import { Chip } from '@/hr/ContentCard'
import type { PortalAgreement } from '@/hr/model/portal'
import { CardRow } from '@/hr/portal/CardRow'
import { PortalCard } from '@/hr/portal/PortalCard'
import { storageUrl } from '@/lib/storageUrl'
import { Badge } from '@/ui/Badge'

/**
 * Keyed by the raw category value, not by its label. The gradient classes are written out in full
 * because Tailwind finds class names by scanning the source; names put together from pieces would
 * get no styles.
 */
const LOOKS: Record<string, [icon: LucideIcon, gradient: string]> = {
  salud: [HeartPulse, 'from-rose-500 to-red-600'],
  educacion: [GraduationCap, 'from-blue-500 to-indigo-600'],
  alimentacion: [Utensils, 'from-orange-500 to-amber-600'],
  entretenimiento: [Clapperboard, 'from-purple-500 to-fuchsia-600'],
  deportes: [Dumbbell, 'from-emerald-500 to-green-600'],
  tecnologia: [Laptop, 'from-cyan-500 to-sky-600'],
  viajes: [Plane, 'from-sky-500 to-teal-600'],
  financiero: [PiggyBank, 'from-teal-600 to-emerald-700'],
}

export function PortalAgreementsSection({ items }: { items: PortalAgreement[] }) {
  // With no agreements the whole section goes, heading included, rather than showing an empty
  // message.
  if (!items.length) return null
  // The card drops its own padding because CardRow brings padding for its scrolling list. The
  // items don't shrink; otherwise they would squeeze into the width and leave nothing to scroll.
  return (
    <PortalCard
      title="Convenios y Beneficios"
      description="Descuentos exclusivos para colaboradores"
      href={route('rrhh.convenios.index')}
      className="p-0!"
    >
      <CardRow>
        {items.map(agreement => (
          <li key={agreement.id} className="w-60 shrink-0 snap-start">
            <AgreementLink agreement={agreement} />
          </li>
        ))}
      </CardRow>
    </PortalCard>
  )
}

function AgreementLink({ agreement }: { agreement: PortalAgreement }) {
  const { id, categoria, logo, empresa_convenio, descuento, descripcion } = agreement
  // An unknown category falls back to the gift on grey: "viajes" gives the plane, while a value
  // absent from the table gives the gift.
  const [Icon, gradient] = LOOKS[categoria] ?? [Gift, 'from-slate-500 to-slate-600']
  return (
    <Link
      href={route('rrhh.convenios.show', id)}
      className="flex h-full flex-col overflow-hidden rounded-md border border-border hover:bg-muted/50"
    >
      <span className={`flex h-20 items-center justify-center bg-gradient-to-br text-white ${gradient}`}>
        {logo ? (
          <img src={storageUrl(logo)} alt={empresa_convenio} loading="lazy" className="max-h-14 max-w-40" />
        ) : (
          <Icon className="size-8" aria-hidden />
        )}
      </span>
      <span className="flex flex-1 flex-col gap-1.5 p-3">
        <span className="flex flex-wrap gap-1.5">
          <Chip>{agreement.categoria_label}</Chip>
          {descuento && <Badge tone="success">{descuento}</Badge>}
        </span>
        <span className="truncate font-semibold">{empresa_convenio}</span>
        <span className="wrap-anywhere line-clamp-2 text-muted-foreground">{descripcion}</span>
        <span className="mt-auto text-primary-ink">Ver detalles →</span>
      </span>
    </Link>
  )
}
