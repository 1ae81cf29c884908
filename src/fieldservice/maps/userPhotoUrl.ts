import { usePage } from '@inertiajs/react'
import type { MapPerson } from '@/fieldservice/maps/mapRecord'

/** Draws the initials of people without a photo. No name leaves the company unless its server names one. */
export const useAvatarService = (): string | null =>
  usePage<{ avatarServiceUrl?: string | null }>().props.avatarServiceUrl ?? null

export function userPhotoUrl(
  person: MapPerson | null | undefined,
  avatarService?: string | null,
): string | undefined {
  if (person?.foto_perfil_url) return person.foto_perfil_url
  if (!avatarService) return undefined
  const name = `${person?.nombre || 'U'} ${person?.apellido ?? ''}`
  const look = 'size=32&background=random&color=fff&bold=true'
  return `${avatarService.replace(/\/$/, '')}/api/?name=${encodeURIComponent(name)}&${look}`
}
