/*
 * Turns raw company values into badges and flags. Missing values get a fallback instead of an
 * error: a company without a state shows as a lead, one without a size as "Sin definir", and an
 * unusable country code as a globe.
 */
import { capital } from '@/crm/companies/capital'
import { companyStates } from '@/crm/model/companies'
import { Badge, type Tone } from '@/ui/Badge'

const KNOWN = new Set<string>(companyStates.values)

type EstadoEmpresaBadgeProps = {
  estado?: string | null
  /** What the company calls a state of its own. */
  label?: string
}

export function EstadoEmpresaBadge({ estado, label }: EstadoEmpresaBadgeProps) {
  const state = estado || 'lead'
  const { tone, label: usual } = companyStates.term(state)
  const isOwn = !KNOWN.has(state)
  // The label counts only for states outside the known set and for "otro". An own state "vip"
  // without a label reads as capital makes it; a known "lead" ignores any label.
  const words = isOwn || state === 'otro' ? (label ?? (isOwn ? capital(state) : usual)) : usual
  return <Badge tone={tone}>{words}</Badge>
}

/**
 * Keys are in lower case because the size is lowered before the lookup; other sizes turn neutral.
 */
const SIZES: Record<string, Tone> = { mediana: 'primary', grande: 'info' }

export function TamanoEmpresaBadge({ tamaño }: { tamaño?: string | null }) {
  if (!tamaño) return <Badge>Sin definir</Badge>
  const size = tamaño.toLowerCase()
  return <Badge tone={SIZES[size] ?? 'neutral'}>{capital(size)}</Badge>
}

export const HabilitadoBadge = ({ habilitado }: { habilitado: boolean }) => (
  <Badge tone={habilitado ? 'success' : 'neutral'}>{habilitado ? 'Activo' : 'Inactivo'}</Badge>
)

/**
 * Moves a capital letter to its regional indicator symbol: "C" is 67, and 67 + 127397 = 127464,
 * which is 🇨. Two of them in a row are drawn as a flag.
 */
const FROM_LETTER_TO_FLAG = 127397

/** "cl" → 🇨🇱 */
export const countryFlag = (code?: string | null) =>
  code?.length === 2
    ? String.fromCodePoint(
        ...[...code.toUpperCase()].map(letter => letter.charCodeAt(0) + FROM_LETTER_TO_FLAG),
      )
    : '🌍'
