/*
 * Shows one contact as a page of cards: how to reach them, the merchant they belong to, and what
 * was noted on their validation. Links are built first, as elements, and then handed to `Facts` as
 * values, so that a missing detail yields an empty or false value in place of a dead link. The
 * merchant and validation cards are drawn only when the record carries them, and the way to the
 * full merchant also needs the user's permission.
 */
import { Head, Link } from '@inertiajs/react'
import { Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDateTime } from '@/lib/format'
import { chatNumber } from '@/lib/phones'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

const LINK = 'text-primary-ink hover:underline'

export default function ContactoShow({ contacto }: { contacto: MerchantContactRecord }) {
  const user = useUser()
  // The record and its field share the word `contacto`, so the field is taken out as `name`;
  // `contacto` below still means the whole record.
  const { id, contacto: name, cargo, telefono, whatsapp, email, comercio, validacion } = contacto
  // An empty or missing number passes through as it is, so no `tel:` link is built for it.
  const phone = telefono && <Reach href={`tel:${telefono}`}>{telefono}</Reach>
  // Built on every render, even without a number, hence the `?? ''` for `chatNumber`. The element
  // is used only where `whatsapp` holds something. The link takes the converted number, while the
  // reader sees it as it was stored.
  const chat = (
    <Reach href={`https://wa.me/${chatNumber(whatsapp ?? '')}`} isOutside>
      {whatsapp}
    </Reach>
  )
  // Without an address this would point to "mailto:null"; the check on `email` in the facts below
  // keeps that element off the page.
  const mail = <Reach href={`mailto:${email}`}>{email}</Reach>
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={cargo}
          actions={[
            backAction(route('qpl.contactos.index'), 'Volver a Contactos'),
            {
              label: 'Editar',
              icon: <Pencil />,
              href: route('qpl.contactos.edit', id),
              className: 'border-transparent bg-warning-fill text-white hover:bg-warning-fill/90',
            },
          ]}
        />
      }
    >
      <Head title={`Contacto ${name} - QPL`} />
      {/* On phones the header has no room for it. */}
      {cargo && <p className="phone:hidden text-muted-foreground">{cargo}</p>}
      <div className="grid max-w-5xl items-start gap-4 phone:grid-cols-2">
        <Card title="Información de Contacto">
          <Facts
            facts={[
              ['Teléfono', phone],
              ['WhatsApp', whatsapp ? chat : false],
              ['Email', email ? mail : false],
              ['Fecha de Registro', formatDateTime(contacto.created_at)],
            ]}
          />
        </Card>
        {comercio && (
          <Card title="Comercio Asociado" className="flex flex-col gap-4">
            <Facts
              facts={[
                ['Nombre', <b key="name">{comercio.nombre_fantasia}</b>],
                ['Código', comercio.codigo_comercio],
                ['Región', comercio.region],
                ['Comuna', comercio.comuna],
              ]}
            />
            {can(user, 'ver comercios') && (
              <Link href={route('qpl.comercios.show', comercio.codigo_comercio)} className={LINK}>
                Ver comercio completo →
              </Link>
            )}
          </Card>
        )}
        {validacion && (
          <div className="col-span-full">
            <Card title="Validación">
              <p className="wrap-anywhere whitespace-pre-line first-letter:uppercase">{validacion}</p>
            </Card>
          </div>
        )}
      </div>
    </AppLayout>
  )
}

type ReachProps = { href: string; isOutside?: boolean; children: ReactNode }

/**
 * Spreading `undefined` adds no attributes, so phone and mail links stay in this tab. Only an
 * outside link opens a new one, and `noopener` keeps that page from reaching back to this window.
 */
function Reach({ href, isOutside, children }: ReachProps) {
  return (
    <a href={href} className={LINK} {...(isOutside && { target: '_blank', rel: 'noopener noreferrer' })}>
      {children}
    </a>
  )
}
