import { ArrowLeft, BookUser, Settings, Wifi } from 'lucide-react'
import { useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import { useWidthClass } from '@/lib/useMediaQuery'
import { ChannelLogo } from '@/messaging/officialInbox/header/ChannelLogo'
import { ConnectionState } from '@/messaging/officialInbox/header/ConnectionState'
import { getChannelConfig } from '@/messaging/officialInbox/header/channels'
import { headerTools } from '@/messaging/officialInbox/header/tools'
import type { InboxRights } from '@/messaging/officialInbox/rights'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { HeaderBar } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Button, ButtonLink } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

const DirectorioContactos = onDemand(() =>
  import('@/messaging/officialInbox/directory/DirectorioContactos').then(file => file.DirectorioContactos),
)

type InboxHeaderProps = InboxRights & { isMobile: boolean }

export function InboxHeader({ isMobile, ...rights }: InboxHeaderProps) {
  const store = useInboxStore()
  const canal = useInboxState(state => state.canalActivo)
  const showsChat = useInboxState(state => state.mobileShowChat && state.openKey !== null)
  const { title, titleMobile, subtitle, configTitle } = getChannelConfig(canal)
  const isWide = useWidthClass() === 'wide'
  const settings = rights.puedeConfigurarWhatsapp && routeIfKnown('whatsapp.chat-oficial.configuracion')
  return (
    <HeaderBar>
      {isMobile && showsChat && (
        <Button
          variant="ghost"
          size="icon"
          className="-mx-2"
          aria-label="Volver a conversaciones"
          title="Volver a conversaciones"
          onClick={store.volverALista}
        >
          <ArrowLeft />
        </Button>
      )}
      <PageHeader
        className="flex-1"
        title={isMobile ? titleMobile : title}
        subtitle={isMobile ? undefined : subtitle}
        icon={canal === 'whatsapp' ? <Wifi /> : <ChannelLogo canal={canal} />}
        badge={<ConnectionState canal={canal} />}
      />
      {canal === 'whatsapp' && <DirectoryButton isWide={isWide} />}
      {headerTools.map(({ key, Part }) => (
        <Part key={key} {...rights} />
      ))}
      {settings && (
        <ButtonLink
          href={settings}
          variant="outline"
          size={isWide ? 'default' : 'icon'}
          title={isMobile ? 'Configuración' : configTitle}
          aria-label="Configuración"
        >
          <Settings /> {isWide && 'Configuración'}
        </ButtonLink>
      )}
    </HeaderBar>
  )
}

function DirectoryButton({ isWide }: { isWide: boolean }) {
  const store = useInboxStore()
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
