/*
 * Holds what the interactive message panels share: the fields for header, body and footer, and a
 * chat bubble that previews them. Both sides meet in the config keys encabezado, texto and pie, so
 * renaming a key means changing the fields and the bubble together.
 */
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/** What stands around the buttons of a message. */
export const BodyKeys = ({ max }: { max: number }) => (
  <>
    <TextKey name="encabezado" label="Encabezado (opcional)" max={60} inserts />
    <TextKey
      name="texto"
      label="📝 Texto del mensaje"
      required
      rows={4}
      max={max}
      placeholder="¿En qué podemos ayudarte?"
      inserts
    />
    <TextKey name="pie" label="Pie (opcional)" max={60} inserts />
  </>
)

/** As the message will stand in the chat. */
export function BubblePreview({
  config,
  children,
}: {
  config: Record<string, unknown>
  children?: React.ReactNode
}) {
  // The names are taken apart by position, so both lists must keep the same order. An empty header
  // or footer drops out of the bubble, while an empty body leaves a placeholder.
  const [encabezado, texto, pie] = ['encabezado', 'texto', 'pie'].map(name => textOf(config[name]))
  return (
    <section aria-label="Vista previa" className="flex flex-col gap-1 rounded-md bg-muted p-3 text-sm">
      {encabezado && <strong>{encabezado}</strong>}
      <p className="whitespace-pre-wrap break-words">{texto || '(sin contenido)'}</p>
      {pie && <small className="text-muted-foreground">{pie}</small>}
      {children}
    </section>
  )
}

/**
 * The child must be one string, which is why callers join icon and caption in a template literal.
 */
export const PreviewButton = ({ children }: { children: string }) => (
  <span className="block truncate rounded-md border border-border bg-card px-3 py-1.5 text-center font-medium text-primary-ink">
    {children}
  </span>
)
