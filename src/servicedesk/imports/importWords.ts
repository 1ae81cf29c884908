/*
 * Puts labels and tones, and for duplicates icons, to the codes of an import. serie_transferida
 * stands in both vocabularies under different words, so a code has to be looked up in the one for
 * its own list.
 */
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * Used both as an entry and as the second argument of defineVocabulary, so the two can't drift
 * apart.
 */
const stored = { label: 'Ya existe en BD', tone: 'error', icon: '⚠️' } as const

/** How a row of merchants clashed with others. */
export const duplicateKinds = defineVocabulary(
  {
    serie_duplicada_excel: { label: 'Duplicada en Excel', tone: 'warning', icon: '📋' },
    serie_existente_bd: stored,
    serie_transferida: { label: 'Transferida entre comercios', tone: 'info', icon: '🔄' },
    serie_cambio_comercio: { label: 'Cambio de comercio', tone: 'primary', icon: '🔄' },
    contacto_duplicado: { label: 'Contacto ya existe', tone: 'warning', icon: '📞' },
  },
  stored,
)

/** What an import does. Servers may know more. */
export const importActions = defineVocabulary({
  comercio_creado: { label: 'Comercio creado', tone: 'success' },
  comercio_actualizado: { label: 'Comercio actualizado', tone: 'info' },
  serie_agregada: { label: 'Serie agregada', tone: 'success' },
  serie_transferida: { label: 'Serie transferida', tone: 'info' },
  contacto_agregado: { label: 'Contacto agregado', tone: 'success' },
  valor_ilegible: { label: 'Valor sin leer', tone: 'warning' },
  fila_omitida: { label: 'Fila omitida', tone: 'warning' },
})
