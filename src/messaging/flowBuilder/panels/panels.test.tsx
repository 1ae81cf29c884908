/*
 * Tests the step panels through their labels and buttons and compares the configuration that they
 * would store. `open` mounts a panel and gives access to its config and to variable insertion,
 * while `type` fires a change on a labelled field. Nothing is unmounted within a test, so one that
 * opens two panels has both on the screen and needs labels that tell them apart. The message
 * preview is tested directly as a function.
 */
import { fireEvent, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { buildMessagePreview } from '@/messaging/flowBuilder/panels/messages/messagePreview'
import { open } from '@/messaging/flowBuilder/panels/openPanel'
import { OTHER_NAMES, TIPOS_NODO } from '@/messaging/model/flowCatalogue'

const type = (label: string | RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })

it('every type has a panel but notes, which are written as JSON', () => {
  // The comparison works both ways: a new type without a panel fails, and so does a note type that
  // gets one.
  const without = [...Object.keys(TIPOS_NODO), ...OTHER_NAMES].filter(tipo => !getConfigurator(tipo))
  expect(without).toEqual(['qpl_agregar_nota', 'accion_agregar_nota_incidente'])
})

it.each(Object.keys(TIPOS_NODO).filter(tipo => getConfigurator(tipo)))(
  '%s opens on an empty step and stores nothing by itself',
  tipo => {
    // Defaults may be shown but not stored: a panel that wrote one on mounting would fail here.
    expect(open(tipo).config()).toEqual({})
  },
)

it('edits keep the links that the canvas drew', () => {
  const { config } = open('condicion', { siguiente_nodo_id: 7, nodo_si_falso: 9 })
  type('Variable', 'nota')
  fireEvent.change(screen.getByLabelText('Operador'), { target: { value: 'vacio' } })
  expect(screen.queryByLabelText('Valor')).toBeNull()
  // Compares the whole object: a panel that rebuilt the configuration from its own fields would
  // lose 7 and 9.
  expect(config()).toEqual({ siguiente_nodo_id: 7, nodo_si_falso: 9, variable: 'nota', operador: 'vacio' })
  expect(screen.getByText('❌ Falso → Nodo #9')).toBeInTheDocument()
})

it('a delay stays within an hour, and an emptied name shows its default again', () => {
  const delay = open('delay')
  // Typed text becomes a whole number from 1 to 3600: 0 is raised to 1, 5000 is cut to 3600 and
  // 2.9 loses its fraction.
  for (const [typed, stored] of Object.entries({ '0': 1, '5000': 3600, '2.9': 2 })) {
    type('Segundos de espera', typed)
    expect(delay.config().segundos).toBe(stored)
  }
  const merchant = open('qpl_buscar_comercio', { guardar_en: 'tienda' })
  type('Prefijo de variables', '')
  expect(merchant.config().guardar_en).toBe('')
  // The stored text is still empty; TextKey shows its `usual` in place of an empty value.
  expect(screen.getByLabelText('Prefijo de variables')).toHaveValue('comercio')
})

it('cases move and are numbered anew', () => {
  const rows = ['a', 'b', 'c'].map(valor => ({ valor, etiqueta: '', nodo_destino_id: null }))
  const { config } = open('switch_case', { cases: rows })
  const valuesOf = () => (config().cases as { valor: string }[]).map(({ valor }) => valor).join('')
  fireEvent.click(screen.getAllByRole('button', { name: 'Mover abajo' })[0]!)
  expect(valuesOf()).toBe('bac')
  // After the move the second row is `a`, so removing index 1 leaves `bc`.
  fireEvent.click(screen.getAllByRole('button', { name: 'Eliminar case' })[1]!)
  expect(valuesOf()).toBe('bc')
  expect(screen.queryByText('Case 3')).toBeNull()
})

it('a chosen variable goes to the field that asked for it', () => {
  const contact = open('crm_buscar_contacto', { valor: 'a' })
  // No field was aimed at yet, so the text is appended to the panel's first target: `a` becomes
  // `a{{x}}`.
  contact.insert('{{x}}')
  fireEvent.click(screen.getByRole('button', { name: '+ Variable: 🏢 Filtrar por empresa (opcional)' }))
  contact.insert('{{crm_empresa_id}}')
  expect(contact.config()).toEqual({ valor: 'a{{x}}', empresa_id: '{{crm_empresa_id}}' })
  const incident = open('qpl_actualizar_incidente')
  incident.insert('{{region}}')
  // Focus alone moves the target here, because the panel sets `followsFocus` and its fields set
  // `aims`.
  fireEvent.focus(screen.getByLabelText('Local'))
  incident.insert('{{local}}')
  expect(incident.config()).toEqual({ region_validada: '{{region}}', local_validado: '{{local}}' })
})

it('a message previews examples, defaults and names', () => {
  const catalogue = {
    x: {
      titulo: '',
      variables: [{ variable_facebook: '{{ciudad}}', descripcion: '', ejemplo: 'Valparaíso' }],
    },
  }
  // Single braces match word characters alone, so a name with a space stays as typed, as does a
  // bar without `default:`.
  const cases: [string, string][] = [
    ['', '(sin contenido)'],
    ['Hola {{ ciudad }} y {ciudad}', 'Hola Valparaíso y Valparaíso'],
    ['{{zona|default:Santiago}} {{zona|default:}}', 'Santiago «zona»'],
    ['{nombre completo} {{x|otro}}', '{nombre completo} {{x|otro}}'],
    ['a\\nb', 'a\nb'],
  ]
  for (const [text, shown] of cases) expect(buildMessagePreview(text, catalogue)).toBe(shown)
})
