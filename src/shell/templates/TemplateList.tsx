/*
 * Lists the templates of a `TemplateChoice` as one group of radio buttons, with a search box once
 * there are enough of them. The search text lives here, while the chosen template lives in the
 * `choice` that the caller passes in. Picking a row calls `chooseTemplate`, and the row is marked
 * when the new choice comes back through the props.
 */
import clsx from 'clsx'
import { useId, useState } from 'react'
import { plainText } from '@/lib/plainText'
import { templateText, type WhatsAppTemplate } from '@/shell/templates/templates'
import type { TemplateChoice } from '@/shell/templates/useTemplateChoice'
import { Input } from '@/ui/Field'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

export type TemplateListProps = {
  choice: TemplateChoice
  /** Why a template can't be chosen here. */
  obstacle?: (template: WhatsAppTemplate) => string | undefined
  label?: string
}

/** From so many templates on there is a search. */
const MANY = 7

/** The approved templates of the chosen number. */
export function TemplateList({ choice, obstacle = () => undefined, label = 'Template' }: TemplateListProps) {
  const { templates, template: chosen, chooseTemplate, loading } = choice
  const [search, setSearch] = useState('')
  // Radio buttons exclude one another by their shared name, so each list on a page needs its own.
  const group = useId()
  // Search and template go through the same `plainText`, so both are compared in one form. An
  // empty search is part of every text and thus keeps all rows.
  const part = plainText(search)
  // The name and the message are searched as one text; the language and the category are not.
  const found = templates.filter(template =>
    plainText(`${template.name} ${templateText(template)}`).includes(part),
  )

  return (
    <fieldset className="flex min-w-0 flex-col gap-1.5">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">{label}</legend>
      {templates.length >= MANY && (
        <Input
          placeholder="Buscar template..."
          aria-label="Buscar template"
          value={search}
          onChange={event => setSearch(event.target.value)}
        />
      )}
      {loading && <PlaceholderRows />}
      {!loading && !found.length && (
        <p className="py-2 text-muted-foreground">No hay templates aprobados disponibles</p>
      )}
      <div className="flex max-h-52 flex-col overflow-y-auto rounded-md border border-border empty:hidden">
        {found.map(template => (
          <Choice
            key={template.id ?? template.name}
            group={group}
            template={template}
            isChosen={template === chosen}
            obstacle={obstacle(template)}
            onChoose={() => chooseTemplate(template)}
          />
        ))}
      </div>
    </fieldset>
  )
}

type ChoiceProps = {
  group: string
  template: WhatsAppTemplate
  isChosen: boolean
  /**
   * Undefined leaves the template free to choose. A text disables the radio button and takes the
   * place of the category and message under the name.
   */
  obstacle?: string
  onChoose: () => void
}

function Choice({ group, template, isChosen, obstacle, onChoose }: ChoiceProps) {
  // `category` steps in only where `categoria` is undefined; a null or empty one is dropped from
  // the line below the name.
  const { name, language, category, categoria = category } = template
  return (
    <label
      className={clsx(
        'flex items-start gap-2.5 border-border border-b px-3 py-2 last:border-0',
        obstacle ? 'opacity-60' : 'cursor-pointer hover:bg-muted/50',
        isChosen && 'bg-primary-soft',
      )}
    >
      <input
        type="radio"
        name={group}
        className="mt-1 accent-primary"
        checked={isChosen}
        disabled={obstacle !== undefined}
        onChange={onChoose}
      />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2">
          <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
          <span className="rounded-sm bg-muted px-1.5 text-muted-foreground text-xs uppercase">
            {language}
          </span>
        </span>
        <span className="line-clamp-1 text-muted-foreground text-xs">
          {obstacle ?? [categoria, templateText(template)].filter(Boolean).join(' · ')}
        </span>
      </span>
    </label>
  )
}
