/*
 * Builds the bar above the inbox: the title and connection badge of the active channel, the
 * contact directory for WhatsApp, the extra tools and the link to the settings. The channel and
 * the open conversation come from the inbox store, the rights from the props. Three measures of
 * the screen act side by side: `isMobile` picks the titles, a narrow width trades the buttons for
 * a menu, and a wide one adds words to the icons. On a phone the whole bar gives way to an open
 * conversation.
 */
import { Link } from '@inertiajs/react'
import { BookUser, EllipsisVertical, Settings, Tags, Wifi } from 'lucide-react'
import { useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import { useMediaQuery, useWidthClass } from '@/lib/useMediaQuery'
import { ChannelLogo } from '@/messaging/officialInbox/header/ChannelLogo'
import { ConnectionState } from '@/messaging/officialInbox/header/ConnectionState'
import { getChannelConfig } from '@/messaging/officialInbox/header/channels'
import { headerTools } from '@/messaging/officialInbox/header/tools'
import type { InboxRights } from '@/messaging/officialInbox/rights'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Button, ButtonLink } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'
import { onDemand } from '@/ui/onDemand'

/**
 * The import runs inside a function, so the directory's code isn't part of what the header needs
 * at the start.
 */
const DirectorioContactos = onDemand(() =>
  import('@/messaging/officialInbox/directory/DirectorioContactos').then(file => file.DirectorioContactos),
)

/**
 * Everything but `isMobile` is gathered as `rights` and handed on whole to each tool.
 */
type InboxHeaderProps = InboxRights & { isMobile: boolean }

export function InboxHeader({ isMobile, ...rights }: InboxHeaderProps) {
  const canal = useInboxState(state => state.canalActivo)
  // Both are needed: the chat view may be switched on while no conversation is open, and then the
  // header has to stay.
  const showsChat = useInboxState(state => state.mobileShowChat && state.openKey !== null)
  const { title, titleMobile, subtitle, configTitle } = getChannelConfig(canal)
  const width = useWidthClass()
  // On small desks the words of these buttons would push the title away.
  const isWide = useMediaQuery('(width >= 80rem)')
  // Undefined if the user lacks the right or the route isn't known. The button and the menu entry
  // both depend on this one value, so they appear or stay away together.
  const settings = rights.puedeConfigurarWhatsapp
    ? routeIfKnown('whatsapp.chat-oficial.configuracion')
    : undefined
  // The open conversation has a head of its own.
  if (isMobile && showsChat) return null
  // The hooks all stand above the early return, so that opening a conversation on a phone doesn't
  // change their number.
  return (
    <HeaderBar>
      <PageHeader
        className="flex-1"
        title={isMobile ? titleMobile : title}
        subtitle={isMobile ? undefined : subtitle}
        icon={canal === 'whatsapp' ? <Wifi /> : <ChannelLogo canal={canal} />}
        badge={<ConnectionState canal={canal} />}
      />
      {canal === 'whatsapp' && <DirectoryButton isWide={isWide} />}
      {/* A phone has no room for their buttons: there the menu presses them. */}
      <div className={width === 'narrow' ? 'hidden' : 'contents'}>
        {headerTools.map(({ key, Part }) => (
          <Part key={key} {...rights} />
        ))}
        {settings && (
          <ButtonLink
            href={settings}
            variant="outline"
            size={isWide ? 'default' : 'icon'}
            title={configTitle}
            aria-label="Configuración"
          >
            <Settings /> {isWide && 'Configuración'}
          </ButtonLink>
        )}
      </div>
      {width === 'narrow' && <PhoneMenu settings={settings} hasTags={rights.puedeGestionarTags} />}
    </HeaderBar>
  )
}

/**
 * With neither entry to offer, the trigger is left out too, rather than opening an empty menu.
 */
function PhoneMenu({ settings, hasTags }: { settings?: string; hasTags?: boolean }) {
  if (!settings && !hasTags) return null
  // Looks up the tool's button by its data attribute and clicks it. This works because the narrow
  // layout hides the tools with CSS and leaves them mounted; rendering them conditionally would
  // leave nothing to find, and the press would silently do nothing.
  const pressTags = () => document.querySelector<HTMLElement>('[data-tags-crud-button]')?.click()
  return (
    <Menu
      trigger={
        <Button variant="outline" size="icon" aria-label="Más opciones">
          <EllipsisVertical />
        </Button>
      }
    >
      {hasTags && (
        <MenuItem icon={<Tags />} onClick={pressTags}>
          Gestionar Tags
        </MenuItem>
      )}
      {settings && (
        <MenuItem icon={<Settings />} render={<Link href={settings} />}>
          Configuración
        </MenuItem>
      )}
    </Menu>
  )
}

/**
 * Mounts the directory only while it is open, so each opening begins with an empty search on page
 * 1.
 */
function DirectoryButton({ isWide }: { isWide: boolean }) {
  const store = useInboxStore()
  // Turned round for `verTodos`: with the filter for one's own chats on, the rows don't name the
  // agent.
  const seesMine = useInboxState(state => state.filtros.mis_chats)
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button
        variant="outline"
        size={isWide ? 'default' : 'icon'}
        title="Directorio de contactos"
        aria-label="Contactos"
        onClick={() => setOpen(true)}
      >
        <BookUser /> {isWide && 'Contactos'}
      </Button>
      {isOpen && (
        <DirectorioContactos
          verTodos={!seesMine}
          onIniciarChat={id => void store.abrirPorId(id, 'whatsapp')}
          onNuevoChat={(telefono, nombre) => store.iniciarChat({ telefono, nombre })}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  )
}
