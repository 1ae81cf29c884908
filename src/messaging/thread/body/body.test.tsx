/*
 * Checks how message text and attachments come out as markup, by rendering the two render
 * functions and reading the DOM. One helper turns text and mention names into bare HTML for the
 * marking cases, another mounts a whole message from a partial one. A growth measurement guards
 * the cost of long texts, and the last test counts links to see which addresses become one.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { ChatMessage } from '@/messaging/model/chat'
import { renderFormattedText } from '@/messaging/thread/body/formattedText'
import { renderMessageContent } from '@/messaging/thread/body/messageContent'
import { growth, IN_PROPORTION } from '@/test/growth'

const html = (text: string, names: string[] = []) => {
  const { container } = render(
    renderFormattedText(
      text,
      names.map(nombre => ({ nombre })),
    ),
  )
  // Classes and titles are cut out, so a change of styling leaves the expected strings valid.
  return container.innerHTML.replace(/ (class|title)="[^"]*"/g, '')
}

it.each([
  ['**uno** *dos* `tres` * cuatro', [], '<strong>uno</strong> <em>dos</em> <code>tres</code> * cuatro'],
  ['```\n a\n b ```', [], '<code>a\n b</code>'],
  ['**a\nb** <b>', [], '**a\nb** &lt;b&gt;'],
  ['**@Ana**', ['Ana'], '**<strong>@Ana</strong>**'],
  ['@Luis y @Ana', ['Ana', 'Luis'], '@Luis y <strong>@Ana</strong>'],
  ['@Ana y @Ana', ['Ana', 'Eva', 'Ana'], '<strong>@Ana</strong> y <strong>@Ana</strong>'],
])('marks %j', (text, names, expected) => expect(html(text, names)).toBe(expected))

it.each(['*', '@a ', '`', '``` ', '**\n'])('takes its time in proportion to a text of %j', unit => {
  const names = (text: string) =>
    Array.from({ length: text.length / 3 }, (_, place) => ({ nombre: place % 2 ? 'a' : 'nadie' }))
  expect(growth(text => renderFormattedText(text, names(text)), unit)).toBeLessThan(IN_PROPORTION)
})

const show = (mensaje: Partial<ChatMessage>) =>
  render(renderMessageContent({ id: 1, conversacion_id: 1, ...mensaje } as ChatMessage)).container

it('draws what there is of odd messages', () => {
  expect(show({ tipo_mensaje: 'baile' })).toHaveTextContent('(sin contenido)')
  expect(show({ tipo_mensaje: 'imagen', contenido: 'Sin fotos' })).toHaveTextContent('Sin fotos')
  const metadata = { latitud: 0, longitud: -70.6 }
  // Anchored at both ends: anything drawn besides this one word fails.
  expect(show({ tipo_mensaje: 'ubicacion', metadata })).toHaveTextContent(/^Ubicación$/)
})

it('leads only to web addresses', () => {
  const file = { nombre_original: 'acta.pdf' }
  const adjuntos = [
    { ...file, id: 1, url: 'javascript:alert(1)' },
    { ...file, id: 2, url: '/storage/acta.pdf' },
  ]
  show({ tipo_mensaje: 'archivo', adjuntos })
  // Both names must be shown, though only the second file may be a link.
  expect(screen.getAllByText('acta.pdf')).toHaveLength(2)
  const [link, ...others] = screen.getAllByRole('link')
  expect(link).toHaveAttribute('href', `${location.origin}/storage/acta.pdf`)
  expect(others).toEqual([])
})
