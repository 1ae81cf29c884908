/*
 * Shows the variables that templates can use, grouped by category, with a search box above and a
 * copy button beside each. The catalogue comes through `useLookup`, and `Looked` hands it to the
 * function that draws the list. The search runs in the browser over what was loaded, so typing
 * changes only the filter and not what the server is asked. Copying belongs to the single entry,
 * which keeps its own state for the check mark.
 */
import { Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import type { TemplateVariable, TemplateVariableCatalogue } from '@/shell/templates/templates'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'
import { Looked } from '@/ui/Looked'

type Reply = { success?: boolean; variables?: TemplateVariableCatalogue }

const matching = (variables: TemplateVariable[], search: string) => {
  // Both sides are lowercased, so `NOMBRE` finds `nombre`. A search of spaces alone counts as
  // empty and keeps the whole list.
  const part = search.toLowerCase()
  return search.trim() === ''
    ? variables
    : variables.filter(({ variable_facebook, descripcion, campo_db }) =>
        [variable_facebook, descripcion, campo_db].some(text => text.toLowerCase().includes(part)),
      )
}

/** What templates can say of a client, and from where the server takes it. */
export function VariableCatalogue() {
  const catalogue = useLookup<Reply>(route('whatsapp.chat-oficial.variables-disponibles'))
  const [search, setSearch] = useState('')
  const { error } = catalogue
  return (
    <div className="flex flex-col gap-4">
      <Input
        placeholder="Buscar variable..."
        aria-label="Buscar variable"
        value={search}
        onChange={event => setSearch(event.target.value)}
      />
      <Looked of={{ ...catalogue, error: error && `Error al cargar variables. ${error}` }}>
        {({ variables = {} }) => {
          // Each category keeps its key and texts and gains `found`, its matching variables. The
          // search looks at the variables' own texts, not at a category's title, and a category
          // without a hit disappears together with its heading.
          const categories = Object.entries(variables)
            .map(([key, category]) => ({ key, ...category, found: matching(category.variables, search) }))
            .filter(({ found }) => found.length > 0)
          // Also reached when the reply carries no variables, since `variables` then falls back to
          // an empty object.
          if (categories.length === 0)
            return <p className="py-6 text-center text-muted-foreground">Ninguna variable coincide.</p>
          return categories.map(({ key, titulo, descripcion, found }) => (
            <section key={key} className="mb-4">
              <header className="mb-1.5 flex flex-wrap items-baseline gap-x-2">
                <h3 className="font-semibold">{titulo}</h3>
                <p className="flex-1 text-muted-foreground">{descripcion}</p>
                <span className="text-muted-foreground text-xs">{counted(found.length, 'variable')}</span>
              </header>
              <ul className="divide-y divide-border rounded-md border border-border">
                {found.map(variable => (
                  <Entry key={variable.variable_facebook} {...variable} />
                ))}
              </ul>
            </section>
          ))
        }}
      </Looked>
    </div>
  )
}

function Entry({ variable_facebook, descripcion, campo_db, ejemplo }: TemplateVariable) {
  const [isCopied, setIsCopied] = useState(false)
  const copy = async () => {
    // Waiting comes first: if the browser refuses the clipboard, the lines below don't run, no
    // check mark appears, and the click handler swallows the rejection.
    await navigator.clipboard.writeText(variable_facebook)
    setIsCopied(true)
    // The third argument is handed to `setIsCopied`, so after two seconds it is called with
    // `false` and the copy icon returns.
    setTimeout(setIsCopied, 2000, false)
  }
  return (
    <li className="flex items-center gap-2 px-3 py-2">
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2">
          <code className="wrap-anywhere font-medium">{variable_facebook}</code>
          <span>{descripcion}</span>
        </p>
        <p className="wrap-anywhere text-muted-foreground text-xs">
          {campo_db}
          {ejemplo && ` · Ej: ${ejemplo}`}
        </p>
      </div>
      <Button
        variant="ghost"
        size="icon"
        title="Copiar"
        aria-label={`Copiar ${variable_facebook}`}
        onClick={() => void copy().catch(() => undefined)}
      >
        {isCopied ? <Check /> : <Copy />}
      </Button>
    </li>
  )
}
