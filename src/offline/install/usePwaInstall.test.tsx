/*
 * Runs the hook against a faked browser: `matchMedia` and `navigator` are replaced, toasts are
 * spied on and install events are dispatched by hand. The first test follows an offer from its
 * arrival through a refusal to an installation, the second starts in an installed application, and
 * the last gives user-agent texts to `manualHint` alone.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { manualHint } from '@/offline/install/manualHint'
import { usePwaInstall } from '@/offline/install/usePwaInstall'
import { toast } from '@/ui/toast'

beforeEach(() => {
  // Compares with `standalone` when called, so a test can set it before rendering.
  vi.stubGlobal('matchMedia', (query: string) => ({ matches: query === standalone }))
  vi.stubGlobal('navigator', { userAgent: 'Firefox/140', serviceWorker: {} })
  for (const kind of ['info', 'success'] as const) vi.spyOn(toast, kind).mockReset().mockReturnValue(0)
})

let standalone = ''
const offer = (outcome: 'accepted' | 'dismissed') =>
  Object.assign(new Event('beforeinstallprompt', { cancelable: true }), {
    prompt: async () => undefined,
    userChoice: Promise.resolve({ outcome }),
  })

test('the offer of the browser is kept for the button, and is good for one answer', async () => {
  const { result } = renderHook(usePwaInstall)
  expect(result.current).toMatchObject({ canInstall: false, canShowInstall: true })
  const event = offer('dismissed')
  act(() => void window.dispatchEvent(event))
  expect(event.defaultPrevented).toBe(true)
  expect(result.current.canInstall).toBe(true)

  await act(() => result.current.promptInstall())
  expect(toast.info).toHaveBeenCalledWith('Instalación cancelada')
  expect(result.current.canInstall).toBe(false)
  // The offer is used up, so this click leads to the hint for the stubbed Firefox.
  await act(() => result.current.promptInstall())
  expect(toast.info).toHaveBeenLastCalledWith(expect.stringMatching(/^Firefox no soporta/), {
    duration: 6000,
  })

  act(() => void window.dispatchEvent(new Event('appinstalled')))
  expect(result.current).toMatchObject({ isInstalled: true, canShowInstall: false })
  expect(toast.success).toHaveBeenCalledWith('¡App instalada correctamente!')
})

test('an installed application offers nothing', () => {
  standalone = '(display-mode: standalone)'
  const { result } = renderHook(usePwaInstall)
  expect(result.current).toMatchObject({ isInstalled: true, canInstall: false, canShowInstall: false })
})

// Browsers name each other: the first text holds Chrome, Safari and Edg, and gets its answer
// because `manualHint` asks for Chrome before Safari.
test.each([
  [
    'Mozilla/5.0 (Windows NT 10.0) AppleWebKit/537.36 Chrome/140.0 Safari/537.36 Edg/140.0',
    'Haz clic en el ícono',
  ],
  ['Mozilla/5.0 (iPhone) AppleWebKit/605.1.15 Version/17.0 Mobile Safari/604.1', 'En Safari: toca el botón'],
  ['Mozilla/5.0 (X11; Linux) Gecko/20100101 Firefox/140.0', 'Firefox no soporta'],
  ['SomethingElse/1.0', 'Busca la opción "Instalar"'],
])('%s is told how to install by hand', (userAgent, start) => {
  expect(manualHint(userAgent).startsWith(start)).toBe(true)
})
