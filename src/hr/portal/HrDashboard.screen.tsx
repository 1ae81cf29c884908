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
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

type Entry = [icon: LucideIcon, title: string, text: string, href: string]

export default function HrDashboard() {
  const entries: Entry[] = [
    [House, 'Noticias', 'Novedades, comunicados y reconocimientos', route('rrhh.noticias.index')],
    [CalendarDays, 'Eventos', 'Reuniones, celebraciones y feriados', route('rrhh.eventos.index')],
    [GraduationCap, 'Cursos', 'Formación del equipo e inscripciones', route('rrhh.cursos.index')],
    [FolderOpen, 'Documentos', 'Reglamentos, políticas y formatos', route('rrhh.documentos.index')],
    [Gift, 'Convenios', 'Descuentos y beneficios', route('rrhh.convenios.index')],
    [LinkIcon, 'Links Útiles', 'Sistemas y recursos de la empresa', route('rrhh.links.index')],
  ]
  return (
    <AppLayout header={<PageHeader title="Recursos Humanos" subtitle="Lo que publica la empresa" />}>
      <Head title="Recursos Humanos" />
      <ul className="grid grid-cols-1 gap-4 phone:grid-cols-2 lg:grid-cols-3">
        {entries.map(([Icon, title, text, href]) => (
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
