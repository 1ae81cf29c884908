import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { Editor, type RichTextProps } from '@/ui/richText/Editor'

// The editor measures where its text stands; the tests' browser draws nothing.
Range.prototype.getClientRects = () => document.createElement('p').getClientRects()
Range.prototype.getBoundingClientRect = () => new DOMRect()

const picture = new File(['x'], 'local.png', { type: 'image/png' })

type FormProps = Pick<RichTextProps, 'upload' | 'onUploading'> & { onText: (html: string) => void }

function Form({ onText, ...rest }: FormProps) {
  const [text, setText] = useState('<p>Hola</p>')
  const change = (html: string) => {
    setText(html)
    onText(html)
  }
  return <Editor label="Contenido" value={text} onChange={change} {...rest} />
}

test('a picture appears once it is stored, where it was asked for, and the form knows that it is on its way', async () => {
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

  stored('/storage/local.png')
  await waitFor(() => expect(html).toContain('<img src="/storage/local.png" alt="local.png">'))
  await waitFor(() => expect(onUploading).toHaveBeenLastCalledWith(false))
  expect(screen.queryByRole('status')).toBeNull()

  upload.mockRejectedValueOnce(new Error('413'))
  await userEvent.upload(screen.getByLabelText('Elegir imagen'), picture)
  expect(await screen.findByRole('alert')).toHaveTextContent('No se pudo subir local.png')
  await waitFor(() => expect(onUploading).toHaveBeenLastCalledWith(false))
})

test('tools write HTML, a restored draft replaces the text, and a link must lead somewhere', async () => {
  const onChange = vi.fn()
  const { rerender } = render(<Editor label="Contenido" value="<p>Hola</p>" onChange={onChange} />)
  await userEvent.click(screen.getByRole('button', { name: 'Título' }))
  expect(onChange).toHaveBeenLastCalledWith('<h2>Hola</h2>')

  rerender(<Editor label="Contenido" value="<p>Borrador</p>" onChange={onChange} />)
  expect(screen.getByRole('textbox', { name: 'Contenido' })).toHaveTextContent('Borrador')

  await userEvent.click(screen.getByRole('button', { name: 'Enlace' }))
  const address = screen.getByLabelText('Dirección del enlace')
  await userEvent.type(address, 'javascript:x(){Enter}')
  expect(address).toHaveAttribute('aria-invalid', 'true')
  await userEvent.clear(address)
  await userEvent.type(address, 'www.velora.cl{Enter}')
  expect(onChange.mock.lastCall?.[0]).toContain('href="https://www.velora.cl/"')
})
