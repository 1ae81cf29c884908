import { useState } from 'react'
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
  file?: HeaderFile
  isUploading?: boolean
}

export const startFilling = (template?: WhatsAppTemplate): Filling => ({
  choice: Symbol(),
  template,
  values: Object.fromEntries(template ? variableNames(template).map(name => [name, '']) : []),
})

export type ChangeFilling = (changes: Partial<Filling> | ((now: Filling) => Partial<Filling>)) => void

export function useFilling(template: WhatsAppTemplate | undefined) {
  const [filling, setFilling] = useState(() => startFilling(template))
  if (filling.template !== template) setFilling(startFilling(template))

  const { choice } = filling
  /** Does nothing once another template was chosen, however late the answer behind it comes. */
  const change: ChangeFilling = changes =>
    setFilling(now => {
      if (now.choice !== choice) return now
      return { ...now, ...(typeof changes === 'function' ? changes(now) : changes) }
    })
  return { filling, change }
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
