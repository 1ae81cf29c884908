/*
 * Builds the DOM elements that markers show, and the titles that go with them. People get a drop
 * with a photo or initials, tickets a drop with a sign and a name tag below; the record's type
 * picks between them. Nothing is put on a map here: the caller places what it gets.
 */
import { colorForUser, priorityColour, stateOf, stateSymbol } from '@/fieldservice/maps/colours'
import type { MapLocationRecord, MapState } from '@/fieldservice/maps/mapRecord'
import { userPhotoUrl } from '@/fieldservice/maps/userPhotoUrl'
import { fullName, initials } from '@/lib/people'
import { element } from '@/shell/places/tileMap/element'
import { fillOf } from '@/ui/ink'

/**
 * The 4px corner is at the bottom left and points down after the turn by -45 degrees. Direct
 * children are turned back by 45, so content must be a direct child to stand upright.
 */
const DROP =
  'flex size-11 -rotate-45 items-center justify-center rounded-[50%_50%_50%_4px] border-solid shadow-md [&>*]:rotate-45'

export function markerElement(
  record: MapLocationRecord,
  states: MapState[],
  avatarService?: string | null,
): HTMLElement {
  return record.tipo_ubicacion === 'usuario'
    ? userMarker(record, avatarService)
    : ticketMarker(record, states)
}

function userMarker({ user }: MapLocationRecord, avatarService?: string | null): HTMLElement {
  const { primary, secondary } = colorForUser(user?.id)
  const drop = element(`${DROP} border-2 border-white`, '', {
    background: `linear-gradient(135deg, ${primary}, ${secondary})`,
  })
  const picture = 'size-7 rounded-full border border-white/50'
  const address = userPhotoUrl(user, avatarService)
  if (address) {
    const photo = document.createElement('img')
    photo.className = `${picture} object-cover`
    photo.alt = ''
    photo.src = address
    // A photo that fails to load leaves the bare drop; initials are drawn just when there is no
    // address at all.
    photo.onerror = () => photo.remove()
    drop.append(photo)
  } else {
    const letters = initials(fullName(user)) || 'U'
    drop.append(
      element(`${picture} flex items-center justify-center font-semibold text-white text-xs`, letters),
    )
  }
  return drop
}

function ticketMarker(record: MapLocationRecord, states: MapState[]): HTMLElement {
  const { label, colour } = stateOf(record, states)
  // The state colours the drop, the priority its border.
  const drop = element(`${DROP} border-3`, '', {
    background: `linear-gradient(145deg, ${colour.bg}, ${colour.text})`,
    borderColor: priorityColour(record.prioridad).bg,
  })
  drop.append(element('text-[18px] leading-none', stateSymbol(record.estado)))
  const name = element(
    'relative mt-px max-w-20 truncate rounded-sm px-1 font-bold text-[9px] text-white leading-[11px]',
    record.numero_ticket || label,
    { backgroundColor: fillOf(colour.bg) },
  )
  const marker = element('flex w-11 flex-col items-center')
  marker.append(drop, name)
  return marker
}

/**
 * Missing parts stay empty: a ticket titled "uno" without a number becomes " - uno".
 */
export const markerTitle = (record: MapLocationRecord): string =>
  record.tipo_ubicacion === 'usuario'
    ? `${record.user?.nombre ?? ''} ${record.user?.apellido ?? ''}`
    : `${record.numero_ticket ?? ''} - ${record.titulo ?? ''}`
