/*
 * Lets somebody search the contacts and choose one. Typed text goes through `useContactSearch`,
 * which is given `onBuscar`; the parent then hands down new `contactos` and `cargando`. The list
 * area shows one thing at a time: loading comes first, then the empty or failed state, then the
 * rows. Pressing a row hands the whole contact to `onSeleccionar`, and closing the panel
 * afterwards is left to the parent.
 */
import clsx from 'clsx'
import { ArrowLeft, Building2 } from 'lucide-react'
import type { ChatContact } from '@/messaging/model/chat'
import { NoContacts } from '@/messaging/thread/NoContacts'
import { OnlineDot, PersonCircle } from '@/messaging/thread/PersonCircle'
import { useContactSearch } from '@/messaging/thread/useContactSearch'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Loading } from '@/ui/Loading'
import { SearchBox } from '@/ui/SearchBox'

type PickerProps = {
  /**
   * Shown in the order given, without filtering here. Row keys join `tipo`, or `es_portal` where
   * that is missing, with the id, so two contacts numbered 7 stay separate rows if their kinds
   * differ.
   */
  contactos: ChatContact[]
  /**
   * While true, the loading state replaces the list, even if contacts from an earlier search are
   * still there.
   */
  cargando: boolean
  onBuscar: (search: string) => unknown
  onSeleccionar: (contacto: ChatContact) => unknown
  showOnlineIndicator?: boolean
  /** The second line of a row. */
  getSubtitle?: (contacto: ChatContact) => string | null | undefined
}

/**
 * `embedded` decides which other props exist: an embedded picker has no header, so it takes no
 * title and no `onCerrar`, while a panel of its own must be given a way back.
 */
type NewConversationPickerProps = PickerProps &
  (
    | { embedded: true }
    | { embedded?: false; onCerrar: () => void; title?: string; searchPlaceholder?: string }
  )

/** The people somebody can write to: on a panel of its own, or `embedded` in another one. */
export function NewConversationPicker(props: NewConversationPickerProps) {
  // `embedded` is read from `props` further down and not taken out here: testing `props.embedded`
  // is what lets TypeScript reach `onCerrar`, `title` and `searchPlaceholder`.
  const { contactos, cargando, onBuscar, onSeleccionar, showOnlineIndicator = false, getSubtitle } = props
  // `retry` does double duty: when it is set, `NoContacts` ignores the text about an empty result
  // and shows a failure with a retry button, so a failed search isn't taken for one without
  // matches.
  const { text: search, type, retry } = useContactSearch(onBuscar)
  const placeholder = props.embedded
    ? 'Buscar contacto...'
    : (props.searchPlaceholder ?? 'Buscar por nombre, apellido o email...')
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {!props.embedded && (
        <header className="flex h-14 shrink-0 items-center gap-1 border-border border-b px-2">
          <Button variant="ghost" size="icon" aria-label="Volver" onClick={props.onCerrar}>
            <ArrowLeft />
          </Button>
          <h2 className="truncate font-semibold">{props.title ?? 'Nueva conversación'}</h2>
        </header>
      )}
      <div className={clsx('shrink-0', props.embedded ? 'm-2' : 'm-3')}>
        <SearchBox
          autoFocus
          value={search}
          onChange={type}
          placeholder={placeholder}
          className={clsx(props.embedded && 'phone:h-7')}
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto pb-2">
        {cargando ? (
          <Loading />
        ) : contactos.length === 0 ? (
          <NoContacts retry={retry}>
            {search ? 'No se encontraron contactos' : 'Sin contactos disponibles'}
          </NoContacts>
        ) : (
          <ul>
            {contactos.map(contacto => (
              <li key={`${contacto.tipo ?? contacto.es_portal} ${contacto.id}`}>
                <ContactRow
                  contacto={contacto}
                  isOnline={showOnlineIndicator && Boolean(contacto.online)}
                  subtitle={getSubtitle ? getSubtitle(contacto) : contacto.cargo || contacto.email}
                  onPress={() => onSeleccionar(contacto)}
                />
              </li>
            ))}
          </ul>
        )}
      </div>
    </div>
  )
}

type ContactRowProps = {
  contacto: ChatContact
  /**
   * Already combined with `showOnlineIndicator`, so the dot and the words 'En línea' appear or
   * vanish together.
   */
  isOnline: boolean
  /**
   * From `getSubtitle` alone when the parent gives one, with no way back to the defaults;
   * otherwise `cargo`, then `email`. An empty one leaves out the second line.
   */
  subtitle: string | null | undefined
  onPress: () => void
}

function ContactRow({ contacto, isOnline, subtitle, onPress }: ContactRowProps) {
  // The portal flag wins: a contact with both flags gets only the 'Portal' badge. `ContactAvatar`
  // picks its tone in the same order, so change the two together.
  const { nombre, es_portal, es_externo } = contacto
  return (
    <button
      type="button"
      onClick={onPress}
      className="flex w-full items-center gap-3 px-4 py-2 text-left hover:bg-muted"
    >
      <ContactAvatar contacto={contacto} isOnline={isOnline} />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5">
          <span className="truncate font-medium">{nombre}</span>
          {isOnline && <span className="shrink-0 text-success-ink text-xs">En línea</span>}
          {es_portal && (
            <Badge tone="success" icon={null} className="shrink-0">
              Portal
            </Badge>
          )}
          {es_externo && !es_portal && (
            <Badge tone="warning" icon={null} className="shrink-0">
              Externo
            </Badge>
          )}
        </span>
        {subtitle && <span className="block truncate text-muted-foreground text-xs">{subtitle}</span>}
      </span>
    </button>
  )
}

function ContactAvatar({ contacto, isOnline }: { contacto: ChatContact; isOnline: boolean }) {
  const { iniciales, es_portal, es_externo } = contacto
  // Outside contacts get a building in place of initials. Everybody else shows `iniciales`, or '?'
  // when there are none.
  const isOutside = es_portal || es_externo
  return (
    <PersonCircle
      tone={es_portal ? 'success' : es_externo ? 'warning' : 'info'}
      badge={isOnline && <OnlineDot />}
    >
      {isOutside ? <Building2 className="size-4" aria-hidden /> : iniciales || '?'}
    </PersonCircle>
  )
}
