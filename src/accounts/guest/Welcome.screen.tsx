/*
 * Draws a front page with a headline, a link to the sign-in page and a list of areas of work. It
 * takes no props: the texts are fixed here, and MapFrame adds the logo, the branding and the map
 * beside them.
 */
import { ClipboardList, MessagesSquare, Route, Wallet } from 'lucide-react'
import { MapFrame } from '@/accounts/guest/MapFrame'
import { APP_NAME } from '@/lib/brand'
import { bare } from '@/shell/frames'
import { ButtonLink } from '@/ui/Button'

/**
 * Shown in this order. The name is both the heading and the React key, so it has to stay unique.
 * The icon is stored as a component and renamed to Icon where the list is drawn, because JSX takes
 * a lower-case tag for an HTML element.
 */
const WORK = [
  { icon: ClipboardList, name: 'Incidentes', text: 'Del aviso del cliente al cierre, con fotos y firma.' },
  { icon: Route, name: 'Terreno', text: 'La ruta del día en el teléfono, también sin señal.' },
  { icon: MessagesSquare, name: 'Conversaciones', text: 'WhatsApp, portal y equipo en una misma bandeja.' },
  { icon: Wallet, name: 'Finanzas', text: 'Cotizaciones, facturas y gastos sobre los mismos datos.' },
]

export default function Welcome() {
  return (
    <MapFrame title="">
      <div className="flex flex-1 flex-col justify-center py-10 max-phone:pt-12 lg:max-w-md">
        <h1 className="text-balance font-semibold text-4xl leading-[1.15] tracking-tight">
          Tu empresa de servicios, al día.
        </h1>
        <p className="mt-4 max-w-md text-pretty text-base text-muted-foreground">
          {APP_NAME} reúne lo que pasa en la oficina y en terreno, para que nadie tenga que preguntar cómo va.
        </p>
        <ButtonLink href={route('login')} className="mt-7 phone:self-start phone:px-6">
          Iniciar sesión
        </ButtonLink>
        <ul className="mt-12 border-border border-t">
          {WORK.map(({ icon: Icon, name, text }) => (
            <li key={name} className="flex items-center gap-4 border-border border-b py-3">
              <Icon className="size-5 shrink-0 text-primary" strokeWidth={1.75} aria-hidden />
              <div>
                <h2 className="font-medium">{name}</h2>
                <p className="text-pretty text-muted-foreground">{text}</p>
              </div>
            </li>
          ))}
        </ul>
      </div>
    </MapFrame>
  )
}

Welcome.layout = bare
