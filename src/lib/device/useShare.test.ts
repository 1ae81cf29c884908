/*
 * Follows content through the ways of sharing: the phone shell first, then the browser's share
 * function, then the clipboard. The stubbed `navigator` decides which way is open, and the spied
 * toasts show what the person is told. By default there is only a clipboard, so tests that need
 * sharing replace the whole `navigator`.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { fakeShell } from '@/lib/device/fakeShell'
import { pretendShell } from '@/lib/device/shell'
import { useShare } from '@/lib/device/useShare'
import { toast } from '@/ui/toast'

const visit = { title: 'Visita 42', text: 'Comercial Andes', url: 'https://velora.test/visitas/42' }
const writeText = vi.fn()
const share = (content: Parameters<ReturnType<typeof useShare>['share']>[0]) =>
  renderHook(useShare).result.current.share(content)

beforeEach(() => {
  // The reset drops calls and behaviour from the test before; copying then succeeds unless a test
  // says otherwise.
  writeText.mockReset().mockResolvedValue(undefined)
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  for (const kind of ['success', 'info', 'error'] as const) vi.spyOn(toast, kind).mockReturnValue(1)
})
afterEach(() => {
  pretendShell()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

describe('share', () => {
  it('opens the phone’s share sheet without empty fields', async () => {
    const shell = fakeShell()
    const opened = vi.spyOn(shell, 'share')
    pretendShell(shell)
    // The empty text must be missing from the call altogether, not passed as an empty string,
    // while the default dialog title is added.
    expect(await share({ title: 'Visita 42', text: '' })).toBe(true)
    expect(opened).toHaveBeenCalledWith({ title: 'Visita 42', dialogTitle: 'Compartir' })
  })

  it('sends files only where the browser takes them', async () => {
    const native = vi.fn()
    const files = [new File(['x'], 'foto.jpg')]
    // With `canShare` answering false the files are dropped, but title, text and link still go
    // out.
    vi.stubGlobal('navigator', { share: native, canShare: () => false })
    await share({ ...visit, files })
    expect(native).toHaveBeenLastCalledWith(visit)
    vi.stubGlobal('navigator', { share: native, canShare: () => true })
    await share({ ...visit, files })
    expect(native).toHaveBeenLastCalledWith({ ...visit, files })
  })

  it('copies title, text and link where nothing can be shared', async () => {
    expect(await share(visit)).toBe(true)
    // Parts are joined with line breaks in a fixed order: title, text, link.
    expect(writeText).toHaveBeenCalledWith('Visita 42\nComercial Andes\nhttps://velora.test/visitas/42')
    expect(toast.success).toHaveBeenCalledWith('Enlace copiado al portapapeles')
  })

  // The first is known by its name, the second by the word "cancel" in its message, whatever its
  // case. Neither may fall back to the clipboard.
  it.each([new DOMException('Abort', 'AbortError'), new Error('Share canceled')])(
    'stays silent when the person changes their mind: %s',
    async failure => {
      vi.stubGlobal('navigator', { share: () => Promise.reject(failure), clipboard: { writeText } })
      expect(await share(visit)).toBe(false)
      expect(writeText).not.toHaveBeenCalled()
      expect(toast.error).not.toHaveBeenCalled()
    },
  )

  it('copies the link alone when sharing fails, and says so when that fails too', async () => {
    const broken = () => Promise.reject(new Error('No target'))
    vi.stubGlobal('navigator', { share: broken, clipboard: { writeText } })
    expect(await share(visit)).toBe(true)
    expect(writeText).toHaveBeenCalledWith(visit.url)
    expect(toast.info).toHaveBeenCalledWith('Enlace copiado al portapapeles como alternativa')

    // Sharing is still broken here and there is no link to fall back on, so the error toast
    // appears although the clipboard works.
    expect(await share({ text: 'sin enlace' })).toBe(false)
    expect(toast.error).toHaveBeenCalledWith('No se pudo compartir el contenido')
  })
})
