/*
 * Draws a help button and the sheet it opens from the right, filled wholly from the props. One
 * boolean holds whether the sheet is open; the button, the sheet itself and the footer button all
 * set it. Each entry of the sections goes to a helper that draws the parts it was given and leaves
 * out the others, so a caller supplies only what it has to say.
 */
import { CircleHelp, ExternalLink, Lightbulb, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/ui/Button'
import { Sheet } from '@/ui/Sheet'

export type HelpContent = {
  title: string
  /** One line under the title. */
  description: string
  /**
   * Left out, this counts as an empty list: the sheet then shows its heading, its footer and,
   * where docsUrl is given, the link.
   */
  sections?: HelpSection[]
  /** The official documentation. */
  docsUrl?: string
}

/**
 * The parts appear in a fixed order, whatever order the caller writes them in: title, description,
 * steps, tips, warnings.
 */
type HelpSection = {
  title?: string
  description?: string
  /**
   * Numbered by position, so the texts need no numbers of their own. Each text is also its React
   * key, so the steps of one section must differ from each other; the same holds for tips and for
   * warnings.
   */
  steps?: string[]
  tips?: string[]
  warnings?: string[]
}

/** The button "Ayuda" of a WhatsApp page, and what it has to say. */
export function WhatsAppHelpSheet({ title, description, sections = [], docsUrl }: HelpContent) {
  const [open, setOpen] = useState(false)
  return (
    <>
      <Button variant="outline" size="small" onClick={() => setOpen(true)}>
        <CircleHelp />
        <span className="max-phone:sr-only">Ayuda</span>
      </Button>
      <Sheet
        side="right"
        open={open}
        onOpenChange={setOpen}
        className="phone:w-[33.75rem]"
        title={
          <span className="flex items-center gap-2">
            <CircleHelp className="size-5 shrink-0 text-primary-ink" aria-hidden />
            {title}
          </span>
        }
        description={description}
        footer={
          <Button variant="outline" onClick={() => setOpen(false)}>
            Cerrar
          </Button>
        }
      >
        <div className="flex flex-col gap-6">
          {sections.map((section, place) => (
            <Section key={place} {...section} />
          ))}
          {docsUrl && (
            <a
              href={docsUrl}
              target="_blank"
              rel="noopener noreferrer"
              className="flex items-center gap-2 border-border border-t pt-4 text-primary-ink hover:underline"
            >
              <CircleHelp className="size-4" aria-hidden />
              Documentación oficial de Meta
              <ExternalLink className="size-3.5" aria-hidden />
            </a>
          )}
        </div>
      </Sheet>
    </>
  )
}

/**
 * The defaults turn missing lists into empty ones, so the length checks need no test for
 * undefined. An empty list drops its whole block, heading included. Two steps are numbered 1 and
 * 2, from places 0 and 1.
 */
function Section({ title, description, steps = [], tips = [], warnings = [] }: HelpSection) {
  return (
    <section className="flex flex-col gap-3">
      {title && <h3 className="border-border border-b pb-1.5 font-semibold">{title}</h3>}
      {description && <p className="text-muted-foreground">{description}</p>}
      {steps.length > 0 && (
        <ol className="flex flex-col gap-2">
          {steps.map((step, place) => (
            <li key={step} className="flex gap-2.5">
              <span className="flex size-5 shrink-0 items-center justify-center rounded-full bg-primary-soft font-medium text-primary-ink text-xs">
                {place + 1}
              </span>
              {step}
            </li>
          ))}
        </ol>
      )}
      {tips.length > 0 && (
        <div className="rounded-md bg-info-soft p-3 text-info-ink">
          <p className="mb-1 flex items-center gap-1.5 font-medium">
            <Lightbulb className="size-4" aria-hidden /> Consejos
          </p>
          {tips.map(tip => (
            <p key={tip}>• {tip}</p>
          ))}
        </div>
      )}
      {warnings.length > 0 && (
        <div className="rounded-md border border-warning/30 bg-warning-soft p-3 text-warning-ink">
          <p className="mb-1 flex items-center gap-1.5 font-medium">
            <TriangleAlert className="size-4" aria-hidden /> Importante
          </p>
          {warnings.map(warning => (
            <p key={warning}>{warning}</p>
          ))}
        </div>
      )}
    </section>
  )
}
