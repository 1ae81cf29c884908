/*
 * Checks the branding helpers and the upload component: colour conversion, default colours, the
 * variables set on the open page, and the replies to an upload. The upload tests render the real
 * component and replace just the global fetch, so the request helper and the error texts are
 * exercised together. The document root and the fetch stub are shared between tests and are put
 * back after each one.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { AdminPanelPreview } from '@/accounts/branding/AdminPanelPreview'
import { applyThemePreview, endThemePreview } from '@/accounts/branding/applyThemePreview'
import { BrandingImageUpload } from '@/accounts/branding/BrandingImageUpload'
import { hexToHsl } from '@/accounts/branding/hexToHsl'
import { lookOf } from '@/accounts/branding/look'

// The hash is optional and case doesn't matter, but three digits, names and empty text give
// undefined. #FF0001 has a hue of about 359.8, which rounds to 360 and isn't wrapped to 0.
it.each([
  ['#3B82F6', [217, 91, 60]],
  ['3b82f6', [217, 91, 60]],
  ['#FF0001', [360, 100, 50]],
  ['#fff', undefined],
  ['red', undefined],
  ['', undefined],
])('%s converts to %j', (hex, hsl) => {
  expect(hexToHsl(hex)).toEqual(hsl)
})

it('fills what a company left empty, in each appearance', () => {
  const data = { accent_color: '#aa0000', logo_path: '/l.png', body_bg: '#ffffff' }
  // The accent stands in for the active menu text and the button, which were left empty.
  expect(lookOf(data, 'light')).toMatchObject({ activeText: '#aa0000', button: '#aa0000', body: '#ffffff' })
  // The light background isn't borrowed for dark mode, whereas the light logo is.
  expect(lookOf(data, 'dark')).toMatchObject({ activeBackground: '#1e293b', body: '#020617', logo: '/l.png' })
  // A dark logo must not show up in the light appearance.
  expect(lookOf({ ...data, logo_dark_path: '/d.png' }, 'light').logo).toBe('/l.png')
  render(<AdminPanelPreview data={data} />)
  expect(screen.getByText('1,284')).toHaveStyle({ color: '#aa0000' })
})

describe('the preview on the open page', () => {
  const root = document.documentElement
  // The class sits on the shared document and would turn later tests dark.
  afterEach(() => root.classList.remove('dark'))

  it('sets the colours of the appearance in force and ends without a trace', () => {
    root.classList.add('dark')
    // Both backgrounds are given to prove that the dark one wins. The word "azul" is no colour
    // code, so its variables must stay unset, which the DOM reports as an empty string.
    applyThemePreview({ body_bg: '#ffffff', body_bg_dark: '#000000', sidebar_bg_dark: 'azul' })
    expect(root.style.getPropertyValue('--background')).toBe('0 0% 0%')
    expect(root.style.getPropertyValue('--sidebar')).toBe('')
    endThemePreview()
    // Counts the inline declarations left on the root, so a variable forgotten in the clean-up
    // would show here.
    expect(root.style.length).toBe(0)
  })
})

describe('uploading an image', () => {
  const onUploadSuccess = vi.fn()
  const server = vi.fn<typeof fetch>()
  // The reset drops both recorded calls and the answer of the previous test, which the "not
  // called" checks rely on.
  beforeEach(() => {
    vi.stubGlobal('fetch', server)
    server.mockReset()
    onUploadSuccess.mockReset()
  })
  afterEach(() => vi.unstubAllGlobals())

  // Renders the field and picks a file of the given number of bytes; the content is irrelevant, as
  // the component looks only at the size.
  const choose = async (size = 10) => {
    render(
      <BrandingImageUpload label="Logo" type="logo" uploadRoute="/up" onUploadSuccess={onUploadSuccess} />,
    )
    await userEvent.upload(
      screen.getByLabelText('Logo'),
      new File([new Uint8Array(size)], 'l.png', { type: 'image/png' }),
    )
  }
  const json = (body: object, status = 200) => Response.json(body, { status })

  // One row for each step complaintOf can end on. The answers are functions, so that a response or
  // a rejected promise comes into being only when fetch is called.
  it.each([
    [
      'the field',
      () => json({ errors: { image: ['No es una imagen'] }, message: 'x' }, 422),
      'No es una imagen',
    ],
    ['the server', () => json({ message: 'Disco lleno' }, 507), 'Disco lleno'],
    ['the status', () => new Response('', { status: 500 }), 'Error al subir (500)'],
    ['the missing answer', () => Promise.reject(new TypeError()), 'Error al subir (conexión)'],
    ['an unexplained no', () => json({ success: false }), 'Error al subir la imagen'],
  ])('gives the reason of %s', async (_, answer, text) => {
    server.mockImplementation(async () => answer())
    await choose()
    expect(await screen.findByRole('alert')).toHaveTextContent(text)
    // An enabled button shows that busy was lowered after the failure too.
    expect(screen.getByRole('button', { name: 'Subir imagen' })).toBeEnabled()
    expect(onUploadSuccess).not.toHaveBeenCalled()
  })

  it('sends up to 10 MB', async () => {
    server.mockImplementation(async () => json({ success: true, path: '/storage/l.png' }))
    // Exactly 10 × 1024 × 1024 bytes, the largest size let through; the next test adds one byte.
    await choose(10_485_760)
    await vi.waitFor(() => expect(onUploadSuccess).toHaveBeenCalledWith('/storage/l.png'))
  })

  it('sends nothing larger', async () => {
    await choose(10_485_761)
    expect(await screen.findByRole('alert')).toHaveTextContent('La imagen no debe superar los 10MB.')
    expect(server).not.toHaveBeenCalled()
  })
})
