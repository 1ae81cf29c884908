/*
 * Shows the guide as a list of contents and one open section, with buttons to the section before
 * and after. What is remembered is the open section's id; its position and content are looked up
 * in the list on each render. The list of contents calls choose directly, while the buttons go
 * through go, which turns a position into an id first. Both paths also decide where the window
 * scrolls, depending on whether the layout has one column.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { BookOpen, ChevronLeft, ChevronRight, CircleQuestionMark, Settings } from 'lucide-react'
import { useRef, useState } from 'react'
import { SectionIcon } from '@/admin/guide/sectionIcons'
import type { DocSection } from '@/admin/model/guide'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

/**
 * The id is declared here as text and not picked from DocSection, since it is compared with the
 * fixed word the guide opens with.
 */
type Section = Pick<DocSection, 'titulo' | 'descripcion' | 'icono' | 'contenido'> & { id: string }
type DocumentacionIndexProps = { secciones?: Section[]; puedeEditar?: boolean; correoSoporte?: string }

export default function DocumentacionIndex({
  secciones = [],
  puedeEditar = false,
  correoSoporte,
}: DocumentacionIndexProps) {
  // A section with this id has to be in the list for the guide to open on it; otherwise the
  // article stays without text until somebody chooses one.
  const [id, setId] = useState('introduccion')
  // This is -1 when the id is not in the list. Then section is undefined, Anterior is disabled,
  // and Siguiente leads to position 0, the first section.
  const at = secciones.findIndex(section => section.id === id)
  const section = secciones[at]
  const article = useRef<HTMLElement>(null)
  // The same width at which Tailwind's lg classes below switch to four columns; change the two
  // together.
  const isOneColumn = useMediaQuery('(width < 64rem)')
  const choose = (next: string) => {
    // The scroll is asked for before the new section is drawn. That works because the article
    // element stays mounted and only its content changes.
    setId(next)
    // There the text stands below its contents, out of sight.
    if (isOneColumn) article.current?.scrollIntoView({ behavior: 'smooth' })
  }
  const go = (to: number) => {
    const next = secciones[to]
    // A position outside the list, such as -1 or its length, finds nothing and leaves the page as
    // it is. The buttons are disabled at the same two ends.
    if (!next) return
    choose(next.id)
    // The buttons stand at the foot of the article, so after a long section the next one would
    // otherwise open at its end. With one column choose has already started a scroll to the
    // article, and a second one would compete with it.
    if (!isOneColumn) window.scrollTo({ top: 0, behavior: 'smooth' })
  }
  // The number beside a subtitle is the block's place and not a count of subtitles: if the first
  // block has none, the second still shows 2. Blocks and list items have no id and hold no state,
  // so their place serves as the key. Line breaks written in a block's text are kept by
  // whitespace-pre-line.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Documentación"
          subtitle="Guía completa del sistema KVR Technology"
          icon={<BookOpen />}
          actions={
            puedeEditar
              ? [{ label: 'Editar Documentación', icon: <Settings />, href: '/documentacion/admin' }]
              : []
          }
        />
      }
    >
      <Head title="Documentación" />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-4">
        <div className="top-4 flex flex-col gap-4 lg:sticky">
          <Card title="Contenido" className="p-2!">
            <nav aria-label="Contenido" className="flex flex-col">
              {secciones.map(one => (
                <button
                  key={one.id}
                  type="button"
                  aria-current={one.id === id ? 'page' : undefined}
                  onClick={() => choose(one.id)}
                  className={clsx(
                    'flex min-h-10 items-center gap-2.5 rounded-md px-3 py-2 text-left',
                    one.id === id ? 'bg-primary-soft font-medium text-primary-ink' : 'hover:bg-muted',
                  )}
                >
                  <SectionIcon name={one.icono} className="size-4 shrink-0" />
                  <span className="min-w-0 flex-1">{one.titulo}</span>
                  {one.id === id && <ChevronRight className="size-4" aria-hidden />}
                </button>
              ))}
            </nav>
          </Card>
          {correoSoporte && (
            <aside className="rounded-md bg-info-soft p-4 text-info-ink">
              <p className="flex items-center gap-2 font-semibold">
                <CircleQuestionMark className="size-4" aria-hidden /> ¿Necesitas ayuda?
              </p>
              <p className="mt-1">
                Contacta a soporte técnico en{' '}
                <a href={`mailto:${correoSoporte}`} className="break-all underline">
                  {correoSoporte}
                </a>
              </p>
            </aside>
          )}
        </div>
        <article
          ref={article}
          className="card flex scroll-mt-32 flex-col gap-6 p-6 max-phone:p-4 lg:col-span-3"
        >
          <header className="flex items-start gap-4">
            <span className="flex size-12 shrink-0 items-center justify-center rounded-lg bg-primary-soft text-primary-ink">
              <SectionIcon name={section?.icono} className="size-6" />
            </span>
            {section && (
              <div>
                <h1 className="font-semibold text-2xl">{section.titulo}</h1>
                <p className="mt-1 text-muted-foreground">{section.descripcion}</p>
              </div>
            )}
          </header>
          {section?.contenido.map(({ subtitulo, texto, lista }, place) => (
            <section key={place} className="flex max-w-prose flex-col gap-2">
              {subtitulo && (
                <h2 className="flex items-center gap-2.5 font-semibold text-lg">
                  <span className="flex size-6 shrink-0 items-center justify-center rounded-full bg-primary-soft text-primary-ink text-xs">
                    {place + 1}
                  </span>
                  {subtitulo}
                </h2>
              )}
              {texto && <p className="whitespace-pre-line leading-relaxed">{texto}</p>}
              {lista && (
                <ul className="list-disc pl-6 leading-relaxed">
                  {lista.map((item, at) => (
                    <li key={at}>{item}</li>
                  ))}
                </ul>
              )}
            </section>
          ))}
          <footer className="flex justify-between border-border border-t pt-4">
            <Button variant="outline" disabled={at <= 0} onClick={() => go(at - 1)}>
              <ChevronLeft /> Anterior
            </Button>
            <Button variant="outline" disabled={at >= secciones.length - 1} onClick={() => go(at + 1)}>
              Siguiente <ChevronRight />
            </Button>
          </footer>
        </article>
      </div>
    </AppLayout>
  )
}
