/*
 * Shows the start page of the HR area as a grid of tiles, one for each part the user may open. A
 * fixed table pairs a permission with an icon, texts and an address; it is filtered by the user's
 * permissions and what is left is drawn in table order. A new part needs one more row in that
 * table and nothing else here.
 */
import { Head, Link } from '@inertiajs/react'
import {
  ArrowRight,
  CalendarDays,
  FolderOpen,
  Gift,
  GraduationCap,
  House,
  Link as LinkIcon,
  type LucideIcon,
} from 'lucide-react'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

/**
 * The places in the tuple matter: the filter reads the first one, and the rendering skips it and
 * takes the other four in this order.
 */
type Entry = [permission: string, icon: LucideIcon, title: string, text: string, href: string]

export default function HrDashboard() {
  const user = useUser()
  // Built inside the component, so route runs while rendering and not when the module is loaded.
  // Titles have to differ from one another because they serve as React keys.
  const all: Entry[] = [
    [
      'ver noticias rrhh',
      House,
      'Noticias',
      'Novedades, comunicados y reconocimientos',
      route('rrhh.noticias.index'),
    ],
    [
      'ver eventos rrhh',
      CalendarDays,
      'Eventos',
      'Reuniones, celebraciones y feriados',
      route('rrhh.eventos.index'),
    ],
    [
      'ver cursos rrhh',
      GraduationCap,
      'Cursos',
      'Formación del equipo e inscripciones',
      route('rrhh.cursos.index'),
    ],
    [
      'ver documentos rrhh',
      FolderOpen,
      'Documentos',
      'Reglamentos, políticas y formatos',
      route('rrhh.documentos.index'),
    ],
    ['ver convenios rrhh', Gift, 'Convenios', 'Descuentos y beneficios', route('rrhh.convenios.index')],
    [
      'ver links rrhh',
      LinkIcon,
      'Links Útiles',
      'Sistemas y recursos de la empresa',
      route('rrhh.links.index'),
    ],
  ]
  // A user who holds two of the six permissions gets two tiles; one who holds none gets the header
  // above an empty grid.
  const entries = all.filter(([permission]) => can(user, permission))
  // Icon is capitalised when it is unpacked, because JSX would take a lowercase name for an HTML
  // tag.
  return (
    <AppLayout header={<PageHeader title="Recursos Humanos" subtitle="Lo que publica la empresa" />}>
      <Head title="Recursos Humanos" />
      <ul className="grid grid-cols-1 gap-4 phone:grid-cols-2 lg:grid-cols-3">
        {entries.map(([, Icon, title, text, href]) => (
          <li key={title}>
            <Link href={href} className="card group flex h-full items-center gap-4 p-5 hover:bg-muted/50">
              <span className="rounded-md bg-primary-soft p-3 text-primary-ink">
                <Icon className="size-6" aria-hidden />
              </span>
              <span className="min-w-0 flex-1">
                <span className="block font-semibold text-base">{title}</span>
                <span className="block text-muted-foreground">{text}</span>
              </span>
              <ArrowRight
                className="size-4 text-muted-foreground transition-transform group-hover:translate-x-1"
                aria-hidden
              />
            </Link>
          </li>
        ))}
      </ul>
    </AppLayout>
  )
}
