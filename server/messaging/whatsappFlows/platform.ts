/*
 * Turns the stored screens of a form into the JSON of WhatsApp Flows, and refuses to publish a
 * form with nothing to fill in. Publishing builds that JSON first and then looks for empty
 * screens: it returns nothing when all is well and throws otherwise.
 */
import { type FlowField, type FlowScreen, hasOptions } from '@/messaging/model/whatsappFlows'
import { refused } from '../../core/refusals'

/**
 * Place 0 gives PANTALLA_A, place 1 PANTALLA_B. The eight screens a form may have end at H.
 */
const screenId = (place: number) => `PANTALLA_${String.fromCharCode(65 + place)}`

/**
 * The place in front keeps the ids of options apart even when titles repeat: 0_Sí and 1_Sí.
 */
const component = ({ nombre, tipo, etiqueta, requerido, opciones }: FlowField) => ({
  type: tipo,
  name: nombre,
  label: etiqueta,
  required: requerido,
  ...(hasOptions(tipo) && {
    'data-source': opciones.map((title, place) => ({ id: `${place}_${title}`, title })),
  }),
})

/** A form as the platform reads it: each screen hands its answers on, the last one sends them. */
export function flowJson(screens: readonly FlowScreen[]) {
  return {
    version: '6.0',
    screens: screens.map(({ titulo, campos }, place) => {
      // A form with a single screen has its last one at place 0, so it completes at once.
      const isLast = place === screens.length - 1
      // The escaped dollar leaves a literal ${form.trato} in the text, for the platform to fill
      // in.
      const own = Object.fromEntries(campos.map(({ nombre }) => [nombre, `\${form.${nombre}}`]))
      const action = isLast
        ? { name: 'complete', payload: own }
        : { name: 'navigate', next: { type: 'screen', name: screenId(place + 1) }, payload: own }
      return {
        id: screenId(place),
        title: titulo,
        ...(isLast && { terminal: true }),
        layout: {
          type: 'SingleColumnLayout',
          children: [
            {
              type: 'Form',
              name: 'formulario',
              children: [
                ...campos.map(component),
                { type: 'Footer', label: isLast ? 'Enviar' : 'Continuar', 'on-click-action': action },
              ],
            },
          ],
        },
      }
    }),
  }
}

/** What the platform looks at before it lets clients have a form. */
export function publishOnPlatform(screens: readonly FlowScreen[]) {
  const { screens: sent } = flowJson(screens)
  // Both checks are needed, since some() is false for a form without screens.
  const isEmpty = sent.length === 0 || screens.some(({ campos }) => campos.length === 0)
  if (isEmpty) throw refused('WhatsApp no publicó el Flow: cada pantalla necesita al menos un campo.')
}
