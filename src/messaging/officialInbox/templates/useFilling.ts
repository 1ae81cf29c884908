import { useEffect, useEffectEvent, useState } from 'react'
import { keptInput } from '@/offline/typed/keptInput'
import {
  type MediaHeader,
  mediaHeader,
  type TemplateValues,
  variableNames,
  type WhatsAppTemplate,
} from '@/shell/templates/templates'

export type HeaderFile = {
  url: string
  name: string
  /** The server keeps it with the template. */
  isSaved?: boolean
}

/** What was filled in for the chosen template. Another choice begins anew. */
export type Filling = {
  /** One choice of a template: what was asked for another one is of no use here. */
  choice: symbol
  template?: WhatsAppTemplate
  /** One for each variable, by its name. */
  values: TemplateValues
  /** Those among them that somebody has written himself. */
  typed?: TemplateValues
  file?: HeaderFile
  isUploading?: boolean
}

type Typed = Pick<Filling, 'typed' | 'file'>
const NOTHING: Typed = {}
const drafts = keptInput('plantilla', NOTHING)

export const startFilling = (template?: WhatsAppTemplate, { typed, file }: Typed = NOTHING): Filling => ({
  choice: Symbol(),
  template,
  values: {
    ...Object.fromEntries(template ? variableNames(template).map(name => [name, '']) : []),
    ...typed,
  },
  typed,
  file,
})

export type ChangeFilling = (changes: Partial<Filling> | ((now: Filling) => Partial<Filling>)) => void

/** `of`: for whom. What was typed for them stands there again, whenever the same template is chosen. */
export function useFilling(template: WhatsAppTemplate | undefined, of: string) {
  const key = `${of} ${template?.id}`
  const [filling, setFilling] = useState(() => startFilling(template, drafts.read(key)))
  if (filling.template !== template) setFilling(startFilling(template, drafts.read(key)))

  const { choice, typed, file } = filling
  /** Does nothing once another template was chosen, however late the answer behind it comes. */
  const change: ChangeFilling = changes =>
    setFilling(now => {
      if (now.choice !== choice) return now
      return { ...now, ...(typeof changes === 'function' ? changes(now) : changes) }
    })
  const takeUp = useEffectEvent(() => {
    const earlier = drafts.read(key)
    if (earlier !== NOTHING) change(now => ({ ...earlier, values: { ...now.values, ...earlier.typed } }))
  })
  useEffect(() => {
    if (template) void drafts.restore(key).then(takeUp)
  }, [template, key])
  useEffect(() => {
    if (template) drafts.change(key, typed || file ? { typed, file } : NOTHING)
  }, [template, key, typed, file])
  /** It was sent. */
  const forget = () => drafts.change(key, NOTHING)
  return { filling, change, forget }
}

const FILE_WORDS: Record<MediaHeader, string> = {
  IMAGE: 'una imagen',
  VIDEO: 'un video',
  DOCUMENT: 'un documento',
}

/** Why this can't be sent yet. */
export function obstacleTo({ template, values, file }: Filling, number: string): string | undefined {
  if (!template) return 'Por favor selecciona un template'
  if (!number) return 'Por favor selecciona un número de WhatsApp'
  const media = mediaHeader(template)
  if (media && !file) return `Por favor proporciona ${FILE_WORDS[media]} para el header del template`
  const isWhole = variableNames(template).every(name => values[name]?.trim())
  return isWhole ? undefined : 'Por favor completa todas las variables requeridas'
}

/** Values found for the client, where nobody typed one meanwhile. */
export function withFound(now: TemplateValues, found: TemplateValues): TemplateValues {
  const taken = Object.entries(found).filter(([name]) => now[name] === '')
  return { ...now, ...Object.fromEntries(taken) }
}
