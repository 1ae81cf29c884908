/*
 * Plays WhatsApp's review of a template: a while after send, the design is approved, or refused if
 * its text begins or ends with a variable. The outcome is written to the record and broadcast to
 * the company, so open screens can follow.
 */
import { templateText } from '@/shell/templates/templates'
import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { outside } from '../../core/outside'
import { templateDesigns } from '../templates'

export const EVENT = 'PlantillaWhatsapp'

/** WhatsApp looks at every new or changed template before it can be sent. */
export const review = outside<{ id: number }, 'APPROVED'>('plantillas-whatsapp', {
  after: 4000,
  answer: () => 'APPROVED',
  refuses: ({ id }) => {
    const design = templateDesigns.find(id)
    // Trimmed, or a space at the end would hide a closing variable. A removed design counts as
    // empty text.
    const text = design ? templateText(design).trim() : ''
    // "Hola {{1}}" is refused, while "Hola {{1}}." passes thanks to its full stop.
    return /^\{\{|\}\}$/.test(text) ? 'El mensaje no puede comenzar ni terminar con una variable.' : undefined
  },
  answered: ({ id }, outcome) => {
    // Drops an answer that comes after the template was removed or has left the pending state.
    if (templateDesigns.find(id)?.estado !== 'PENDING') return
    templateDesigns.update(
      id,
      'refusal' in outcome
        ? { estado: 'REJECTED', motivo_rechazo: outcome.refusal }
        : { estado: outcome.answer },
    )
    broadcast(`empresa.${currentTenant()}`, `.${EVENT}Event`, { id, accion: 'updated' })
  },
})
