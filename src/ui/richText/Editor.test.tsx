/*
 * Checks the editor from outside, through its buttons, questions and the HTML it hands to
 * `onChange`, and then the functions that decide which kind of paper a text gets. The first tests
 * render `Editor` and type into it; the later ones call `holds`, `pastedLayout` and
 * `withoutLostGrounds` with plain strings. Those strings matter to the editor because a text that
 * `holds` refuses is opened as a layout instead.
 */
import { act, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createRef, useState } from 'react'
import { expect, test, vi } from 'vitest'
import { Editor, type RichTextHandle, type RichTextProps } from '@/ui/richText/Editor'
import { holds } from '@/ui/richText/holds'
import { pastedLayout, withoutLostGrounds } from '@/ui/richText/pasted'
import type { Tool } from '@/ui/richText/tools'

// The editor measures where its text stands; the tests' browser draws nothing.
Range.prototype.getClientRects = () => document.createElement('p').getClientRects()
Range.prototype.getBoundingClientRect = () => new DOMRect()

const picture = new File(['x'], 'local.png', { type: 'image/png' })

type FormProps = Pick<RichTextProps, 'upload' | 'onUploading'> & { onText: (html: string) => void }

/**
 * Gives each change back as `value`, as a real form does. A paper that started anew with its own
 * text would show up here.
 */
function Form({ onText, ...rest }: FormProps) {
  const [text, setText] = useState('<p>Hola</p>')
  const change = (html: string) => {
    setText(html)
    onText(html)
  }
  return <Editor label="Contenido" value={text} onChange={change} tools={['source']} {...rest} />
}

test('a picture appears once it is stored, where it was asked for, and the form knows that it is on its way', async () => {
  // Gets the `resolve` of the upload, so that the test decides when the picture is stored and can
  // look at the time before.
  let stored: (address: string) => void = () => {}
  const upload = vi.fn(() => new Promise<string>(resolve => (stored = resolve)))
  const onUploading = vi.fn()
  let html = ''
  render(
    <Form
      upload={upload}
      onUploading={onUploading}
      onText={text => {
        html = text
      }}
    />,
  )
  await userEvent.upload(screen.getByLabelText('Elegir imagen'), picture)
  expect(screen.getByRole('status')).toHaveTextContent('Subiendo una imagen…')
  expect(onUploading).toHaveBeenLastCalledWith(true)
  expect(html).not.toContain('<img')
  // Pressed while the upload runs, this must do nothing. The source would be named 'Contenido,
  // código HTML', and a name given as a string has to match whole, so the next line finds only the
  // paper.
  await userEvent.click(screen.getByRole('button', { name: 'Código HTML' }))
  expect(screen.getByRole('textbox', { name: 'Contenido' })).toBeVisible()

  // Only now may the picture enter the text, with the file's name as its `alt`.
  stored('/storage/local.png')
  await waitFor(() => expect(html).toContain('<img src="/storage/local.png" alt="local.png">'))
  await waitFor(() => expect(onUploading).toHaveBeenLastCalledWith(false))
  expect(screen.queryByRole('status')).toBeNull()

  // Only the next upload fails. The form must hear `false` after a failure as well, or it would
  // wait for the picture forever.
  upload.mockRejectedValueOnce(new Error('413'))
  await userEvent.upload(screen.getByLabelText('Elegir imagen'), picture)
  expect(await screen.findByRole('alert')).toHaveTextContent('No se pudo subir local.png')
  await waitFor(() => expect(onUploading).toHaveBeenLastCalledWith(false))
})

test('tools write HTML, a restored draft replaces the text, and a link must lead somewhere', async () => {
  const onChange = vi.fn()
  const { rerender } = render(<Editor label="Contenido" value="<p>Hola</p>" onChange={onChange} />)
  // Nothing is selected: the tool changes the whole block in which the cursor stands.
  await userEvent.click(screen.getByRole('button', { name: 'Título' }))
  expect(onChange).toHaveBeenLastCalledWith('<h2>Hola</h2>')

  // `onChange` is a mock that gives nothing back, so this `value` is neither the last one given
  // nor the `<h2>` last written. The editor has to take it as a new text.
  rerender(<Editor label="Contenido" value="<p>Borrador</p>" onChange={onChange} />)
  expect(screen.getByRole('textbox', { name: 'Contenido' })).toHaveTextContent('Borrador')

  await userEvent.click(screen.getByRole('button', { name: 'Enlace' }))
  const address = screen.getByLabelText('Dirección del enlace')
  // The refused address leaves the question open with its field marked, so it can be put right in
  // the same place.
  await userEvent.type(address, 'javascript:x(){Enter}')
  expect(address).toHaveAttribute('aria-invalid', 'true')
  await userEvent.clear(address)
  await userEvent.type(address, 'www.velora.cl{Enter}')
  expect(onChange.mock.lastCall?.[0]).toContain('href="https://www.velora.cl/"')
})

test('callers choose the tools, and write at the cursor', async () => {
  let html = ''
  // Filled by the editor's `handle`; the test writes through it as a caller's own button would.
  const handle = createRef<RichTextHandle>()
  const tools: Tool[] = ['center', 'color', 'link', 'video', 'anchor']
  render(
    <Editor
      label="Contenido"
      value="<p>Hola</p>"
      tools={tools}
      handle={handle}
      onChange={text => {
        html = text
      }}
    />,
  )
  // Bold is not among `tools`, so its button must be absent.
  expect(screen.queryByRole('button', { name: 'Negrita' })).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Centrar' }))
  // This comes from outside any event of the page, so `act` lets React finish before the HTML is
  // read. The cursor still stands at the start, hence the text before 'Hola'.
  act(() => handle.current!.insert('{{nombre}} '))
  expect(html).toBe('<p style="text-align: center;">{{nombre}} Hola</p>')

  // user-event reads `{` as the start of a key's name and `{{` as one typed brace. So '{{x}}' is
  // sent as '{{{{x}}' and arrives as '{{x}}'; closing braces need no doubling.
  const answer = async (tool: string, field: string, text: string) => {
    await userEvent.click(screen.getByRole('button', { name: tool }))
    await userEvent.type(screen.getByLabelText(field), `${text.replaceAll('{', '{{')}{Enter}`)
  }
  await answer('Enlace', 'Dirección del enlace', '{{link_desuscripcion}}')
  // The variable must come out letter for letter: with its braces encoded, it could no longer be
  // found and filled in.
  expect(html).toContain('href="{{link_desuscripcion}}"')
  await answer('Ancla', 'Nombre del ancla', 'requisitos')
  expect(html).toContain('<a id="requisitos"></a>')
  // A host that is not offered gives an alert that names the known ones, and the question stays
  // open for another try.
  await answer('Video', 'Dirección del video', 'https://evil.cl/x')
  expect(screen.getByRole('alert')).toHaveTextContent('YouTube y Vimeo')
  await userEvent.clear(screen.getByLabelText('Dirección del video'))
  await userEvent.type(screen.getByLabelText('Dirección del video'), 'https://youtu.be/dQw4w9WgXcQ{Enter}')
  // The short address is rewritten to that of the embedded player.
  expect(html).toContain('src="https://www.youtube-nocookie.com/embed/dQw4w9WgXcQ"')
})

test('a list counts as its writer wants', async () => {
  const onChange = vi.fn()
  const tools: Tool[] = ['numbers', 'listStyle']
  render(<Editor label="Contenido" value="<p>Uno</p>" tools={tools} onChange={onChange} />)
  // The choice of style is offered only within a list, so it is absent here and awaited after the
  // list is made.
  expect(screen.queryByLabelText('Estilo de lista')).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Lista numerada' }))
  await userEvent.selectOptions(await screen.findByLabelText('Estilo de lista'), 'a, b, c')
  const html = onChange.mock.lastCall?.[0]
  expect(html).toBe('<ol style="list-style-type: lower-alpha;"><li><p>Uno</p></li></ol>')
  // What the editor writes it must also hold, or the same text would open as a layout the next
  // time.
  expect(holds(html)).toBe(true)
})

// Each row has a name, the HTML and whether the text editor keeps it. `true` for something it
// drops would change the text on opening; `false` only moves it to the layout paper. So a padded
// cell passes, while a table's width or a nested table does not.
test.each([
  [
    'a text of its own',
    '<h2>T</h2><p>Hola <b>a</b> <i>b</i><br>c</p><ul><li>1</li></ul><hr><blockquote>z</blockquote>',
    true,
  ],
  ['a plain table', '<table><tr><th>a</th></tr><tr><td colspan="1">b</td></tr></table>', true],
  ['colours and fonts', '<p><span style="color: #ff0000; font-size: 12px">a</span></p>', true],
  [
    'cells with a look',
    '<table><thead><tr><th>a</th></tr></thead><tr><td style="padding: 9px">b</td></tr></table>',
    true,
  ],
  ['a variable in a link', '<p><a href="{{link_desuscripcion}}">a</a></p>', true],
  ['widths of a table', '<table width="600"><tr><td>a</td></tr></table>', false],
  [
    'a table within another',
    '<table><tr><td><table><tr><td style="padding: 9px">a</td></tr></table></td></tr></table>',
    false,
  ],
  ['a page', '<!DOCTYPE html><html><body>a</body></html>', false],
  ['comments for old mail programs', '<p>a</p><!--[if mso]>b<![endif]-->', false],
])('the editor for texts holds %s', (_what, html, isHeld) => {
  expect(holds(html)).toBe(isHeld)
})

test('in an e-mail, what stands bare in a cell stays bare', () => {
  const mail = '<table><tr><td style="padding: 9px">Hola</td></tr></table>'
  // The second argument stands for the mail look. The same bare 'Hola' in a cell is fine in a
  // text, but sends an e-mail to the layout paper.
  expect([holds(mail), holds(mail, true)]).toEqual([true, false])
})

test('a pasted e-mail on a dark ground stays a layout; in a text its white letters get dark ones', () => {
  const dark =
    '<table bgcolor="#102030"><tr><td style="padding: 8px"><b style="color: #fff">Oferta</b></td></tr></table>'
  // The pattern is tied to the start, so the clipboard's fragment marks must be gone as well.
  expect(pastedLayout(`<!--StartFragment-->${dark}<!--EndFragment-->`)).toMatch(/^<table bgcolor="#102030">/)
  // Without the dark ground, white letters would be unreadable on the page.
  expect(withoutLostGrounds(dark)).not.toContain('#fff')

  const plain =
    '<table style="background-color: rgb(255, 255, 255)"><tr><td style="background: #eee">1</td></tr></table>'
  // White and light grey grounds make no layout: the answer is undefined, and the text below comes
  // back unchanged.
  expect(pastedLayout(plain)).toBeUndefined()
  expect(withoutLostGrounds(plain)).toBe(plain)
})
