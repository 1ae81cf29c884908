/*
 * Checks how picked files are judged and then what three components do with them. `takeFiles` is
 * tested with plain values, the components through the rendered page. Compression and sending are
 * replaced by promises that a test settles by hand, so states that last only a moment can be
 * checked one at a time. The order of steps within a test therefore matters: each answer is given
 * only after the state before it was seen.
 */
import { act, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useEffect, useState } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { comprimirImagen } from '@/lib/device/comprimirImagen'
import { takeFiles } from '@/lib/files'
import { HttpError } from '@/lib/http'
import { Gallery } from '@/shell/files/Gallery'
import { PhotoField } from '@/shell/files/PhotoField'
import { UploadField } from '@/shell/files/UploadField'
import type { SendFile } from '@/shell/files/useUploads'

// Vitest hoists this above the imports, so the components get the replaced function as well. The
// photo test gives it its behaviour.
vi.mock('@/lib/device/comprimirImagen')

/**
 * `size` is the real number of bytes, which the rows about the limit depend on.
 */
const file = (name: string, type = '', size = 10) => new File([new Uint8Array(size)], name, { type })

beforeEach(() => {
  // The address carries the file's name, so an image's `src` tells which file is drawn.
  URL.createObjectURL = blob => `blob:${(blob as File).name}`
  URL.revokeObjectURL = () => {}
})

// With `maxMB: 1` the limit is 1 × 1024 × 1024 = 1,048,576 bytes, and a file of just that size
// still passes. One byte more is refused, though the rounded message then shows 1 MB on both
// sides.
it.each([
  ['by its name', file('LISTA.XLSX'), '.xlsx,.xls', undefined],
  ['by its kind', file('foto', 'image/webp'), 'image/*', undefined],
  ['a photo without a kind', file('IMG.HEIC'), 'image/*', undefined],
  [
    'another kind',
    file('a.pdf', 'application/pdf'),
    '.xlsx,image/*',
    '"a.pdf" no es un archivo permitido (XLSX, imágenes)',
  ],
  ['an empty one', file('a.pdf', '', 0), '.pdf', '"a.pdf" está vacío'],
  ['exactly the limit', file('a.pdf', '', 1_048_576), '', undefined],
  ['one byte more', file('a.pdf', '', 1_048_577), '', '"a.pdf" pesa 1 MB; el máximo es 1 MB'],
])('judges a file: %s', (_, chosen, accept, complaint) => {
  // `toEqual` treats an undefined `complaint` like a missing one, so accepted files need no
  // separate check.
  expect(takeFiles([chosen], { accept, maxMB: 1 })).toEqual({ taken: complaint ? [] : [chosen], complaint })
})

it('takes as many as there is room for', () => {
  const files = [file('1.pdf'), file('2.pdf'), file('3.pdf')]
  // The first two of three files are kept in their order, while the complaint names the whole
  // maximum of 4.
  expect(takeFiles(files, { most: 4 }, 2)).toEqual({
    taken: files.slice(0, 2),
    complaint: 'Máximo 4 archivos',
  })
})

function PhotoForm({ onValue }: { onValue: (value: File | null) => unknown }) {
  const [value, setValue] = useState<File | null>(null)
  // Without a dependency list this runs after each render, so the last recorded value is the
  // current one. `void` keeps the callback's result from being taken for a cleanup function.
  useEffect(() => void onValue(value))
  return <PhotoField label="Foto" value={value} onChange={setValue} />
}

it('a photo is in the form at once, then small, and never returns once taken away', async () => {
  const photo = file('foto.png', 'image/png', 100)
  const small = file('foto.jpg', 'image/jpeg', 20)
  let finish: (result: File) => void = () => {}
  // Each call puts its own `resolve` into `finish`, so the test ends the latest compression when
  // it chooses.
  vi.mocked(comprimirImagen).mockImplementation(() => new Promise(resolve => (finish = resolve)))
  const values: (File | null)[] = []
  render(<PhotoForm onValue={value => values.push(value)} />)
  await userEvent.upload(screen.getByLabelText('Foto'), photo)
  expect(values.at(-1)).toBe(photo)
  await act(async () => finish(small))
  expect(values.at(-1)).toBe(small)
  expect(screen.getByAltText('Vista previa')).toHaveAttribute('src', 'blob:foto.jpg')

  // The second pick starts a new pending compression. The photo is taken away before that ends, so
  // the late result must not bring it back.
  await userEvent.upload(screen.getByLabelText('Foto'), photo)
  await userEvent.click(screen.getByRole('button', { name: 'Quitar la imagen' }))
  await act(async () => finish(small))
  expect(values.at(-1)).toBeNull()
})

it('uploads two at a time, says why one failed, and tries it again', async () => {
  // A Map keeps the order of insertion, so its keys show in which order the files were sent.
  const answers = new Map<string, { resolve: (reply: string) => void; reject: (failure: unknown) => void }>()
  const send: SendFile<string> = ({ name }) =>
    new Promise((resolve, reject) => answers.set(name, { resolve, reject }))
  const onSent = vi.fn()
  render(<UploadField label="Documentos" send={send} onSent={onSent} />)
  await userEvent.upload(screen.getByLabelText('Documentos'), [file('a.pdf'), file('b.pdf'), file('c.pdf')])
  expect([...answers.keys()]).toEqual(['a.pdf', 'b.pdf'])

  answers.get('a.pdf')!.reject(new HttpError(422, { errors: { archivo: ['Está dañado'] } }, 'x'))
  expect(await screen.findByText('Está dañado')).toBeVisible()
  // The failure of a.pdf frees one of the two places, and c.pdf moves up without a click.
  await waitFor(() => expect(answers.has('c.pdf')).toBe(true))
  await userEvent.click(screen.getByRole('button', { name: 'Quitar c.pdf' }))

  answers.get('b.pdf')!.reject(new TypeError('Failed to fetch'))
  expect(await screen.findByText('Sin conexión con el servidor')).toBeVisible()
  // Without this, a.pdf and b.pdf would keep their old positions in the Map and the order of the
  // new tries couldn't be seen.
  answers.clear()
  // Only b.pdf failed without an answer from the server, so only it goes out again by itself. That
  // leaves a.pdf with the single retry button, which `getByRole` needs.
  act(() => void window.dispatchEvent(new Event('online')))
  await userEvent.click(screen.getByRole('button', { name: 'Reintentar' }))
  expect([...answers.keys()]).toEqual(['b.pdf', 'a.pdf'])
  for (const [name, { resolve }] of answers) resolve(`id de ${name}`)
  await waitFor(() => expect(screen.queryAllByRole('listitem')).toHaveLength(0))
  expect(onSent.mock.calls.map(([reply]) => reply)).toEqual(['id de b.pdf', 'id de a.pdf'])
})

it('shows photos in full, from the last on to the first', async () => {
  // The null entry isn't counted: two photos remain, and the second is the full address.
  render(<Gallery photos={['fotos/x.jpg', null, 'https://cdn.example/y.jpg']} />)
  await userEvent.click(screen.getByRole('button', { name: /Foto 2/ }))
  const view = await screen.findByRole('dialog')
  expect(view).toHaveTextContent('2 / 2')
  // Keys go to the focused element, so the arrow is pressed only once focus is inside the dialog.
  await waitFor(() => expect(view).toContainElement(document.activeElement as HTMLElement))
  await userEvent.keyboard('{ArrowRight}')
  expect(view).toHaveTextContent('1 / 2')
  expect(view.querySelector('img')).toHaveAttribute('src', '/storage/fotos/x.jpg')
  await userEvent.click(screen.getByRole('button', { name: 'Cerrar' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
})
