/*
 * Runs the scanner hook against a pretended phone shell or a stubbed browser and checks the state
 * it shows, the codes it reports and what it leaves behind. Reading a photo is mocked, so no
 * picture is really decoded. Before each test a new shell is put in place with a camera that
 * yields a photo; a test then replaces the members it is about, mounts the hook and starts a scan.
 * The browser tests put null in place of that shell and stub the globals they need.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { readByConsensus } from '@/lib/device/barcode/consensus'
import { fakeShell } from '@/lib/device/fakeShell'
import { type ModuleProgress, pretendShell } from '@/lib/device/shell'
import { useBarcodeScanner } from '@/lib/device/useBarcodeScanner'

vi.mock('@/lib/device/barcode/consensus')
vi.mock('@/lib/device/barcode/codeReader')

const photoRead = { barcode: 'SN-1', series: ['SN-1'], modelo: null, confianza: 'MUY_ALTA' }
const onDetected = vi.fn()
/**
 * Tests change this object after it was handed to `pretendShell`. That works because the same
 * object is given out, and a new one for each test keeps the changes from spreading.
 */
let shell = fakeShell()

beforeEach(() => {
  onDetected.mockReset()
  vi.mocked(readByConsensus).mockReset().mockResolvedValue(photoRead)
  shell = fakeShell()
  shell.camera.photo = async () => ({ base64: 'QUJD', format: 'jpeg' })
  pretendShell(shell)
})
afterEach(() => {
  // Without an argument the real surroundings count again; null would leave later code pretending
  // to be in a browser.
  pretendShell()
  vi.useRealTimers()
})

const mounted = async () => {
  const { result } = renderHook(useBarcodeScanner)
  // The scanner's status comes from promises started on mounting. The empty act lets them settle,
  // so that tests read the final state.
  await act(async () => {})
  return result
}

describe('in the phone shell', () => {
  // The columns after the platform are support and module. A missing module matters on Android
  // only, so iOS is ready without one, and a device without support stays unavailable even if the
  // module is there.
  it.each([
    ['ready', 'ios', true, false],
    ['ready', 'android', true, true],
    ['needs-install', 'android', true, false],
    ['unavailable', 'android', false, true],
  ] as const)('the scanner is %s on %s', async (status, platform, supported, hasModule) => {
    shell.platform = platform
    shell.codeScanner.isSupported = async () => supported
    shell.codeScanner.hasModule = async () => hasModule
    expect((await mounted()).current.mlKitStatus).toBe(status)
  })

  it('reports a code in capitals', async () => {
    shell.codeScanner.scan = async () => ({ outcome: 'read', value: 'sn-9' })
    const scanner = await mounted()
    await act(async () => expect(await scanner.current.startShellMLKitScanning(onDetected)).toBe(true))
    // The nulls stand where a photo would be: a live scan has no file to hand on, unlike the photo
    // test below.
    expect(onDetected).toHaveBeenCalledExactlyOnceWith('SN-9', null, null, 'ALTA', ['SN-9'])
    expect(scanner.current).toMatchObject({ isScanning: false, scanMode: null, error: null })
  })

  it('stays silent when the person closes the scanner', async () => {
    // Nothing is replaced here, because the fake shell's scan already answers that it was
    // cancelled.
    const scanner = await mounted()
    await act(async () => expect(await scanner.current.startShellScanning(onDetected)).toBe(false))
    expect(scanner.current.error).toBeNull()
  })

  it('takes a photo where there is no scanner', async () => {
    shell.codeScanner.scan = async () => ({ outcome: 'unavailable' })
    const scanner = await mounted()
    // The answer is false although a code gets reported: it came from the photo and not from the
    // scanner.
    await act(async () => expect(await scanner.current.startShellScanning(onDetected)).toBe(false))
    expect(onDetected).toHaveBeenCalledWith('SN-1', expect.any(File), null, 'MUY_ALTA', ['SN-1'])
  })

  it('says where to allow the camera', async () => {
    shell.codeScanner.requestPermission = async () => 'denied'
    const scanner = await mounted()
    await act(async () => void (await scanner.current.startShellScanning(onDetected)))
    expect(scanner.current.error).toBe(
      'Permiso de cámara denegado. Ve a Configuración → Apps → KVR → Permisos → Cámara.',
    )
  })

  describe('without its module', () => {
    // Holds the listener that the hook hands to `installModule`, so that each case can play the
    // progress itself.
    let tell: (progress: ModuleProgress) => void
    const stopListening = vi.fn()

    beforeEach(() => {
      // The clock has to be faked before the hook starts its wait, or the case of 90 seconds could
      // not skip ahead.
      vi.useFakeTimers()
      stopListening.mockReset()
      shell.codeScanner.hasModule = async () => false
      shell.codeScanner.installModule = async listener => {
        tell = listener
        return stopListening
      }
      shell.codeScanner.scan = async () => ({ outcome: 'read', value: 'SN-9' })
    })

    // The last column counts the reported codes. Once the module arrives the scan goes on by
    // itself and reads one; after a failure or the time limit it reads none.
    it.each([
      ['the module arrives', () => tell('installed'), 'ready', null, 1],
      ['the installation fails', () => tell('failed'), 'unavailable', 'MLKIT_INSTALL_FAILED', 0],
      [
        'nothing happens for 90 s',
        () => vi.advanceTimersByTime(90_000),
        'unavailable',
        'MLKIT_INSTALL_FAILED',
        0,
      ],
    ])('ends the wait when %s', async (_case, event, mlKitStatus, error, reads) => {
      const scanner = await mounted()
      // Not awaited, since the scan stays pending until the event below ends the wait.
      await act(async () => void scanner.current.startShellScanning(onDetected))
      expect(scanner.current).toMatchObject({
        mlKitStatus: 'installing',
        mlKitInstallingMsg: 'Descargando módulo de escaneo desde Google Play…',
      })
      await act(async () => void event())
      expect(scanner.current).toMatchObject({
        mlKitStatus,
        error,
        mlKitInstallingMsg: null,
        isScanning: false,
      })
      expect(onDetected).toHaveBeenCalledTimes(reads)
      // Each of the three endings has to release the install listener, and only once.
      expect(stopListening).toHaveBeenCalledOnce()
    })
  })

  it('marks the time while the camera is open, and forgets it with the photo', async () => {
    let marked: string | null = null
    shell.camera.photo = async () => {
      // The mark is read while the camera is open, the one moment at which it should exist.
      marked = sessionStorage.getItem('barcode_scanner_pending')
      return null
    }
    const scanner = await mounted()
    await act(async () => expect(await scanner.current.scanWithPhoto(onDetected)).toBe(false))
    // Without a mark the empty object fails this match, instead of the parsing failing on null.
    expect(JSON.parse(marked ?? '{}')).toMatchObject({ pending: true })
    expect(sessionStorage.getItem('barcode_scanner_pending')).toBeNull()
    expect(scanner.current).toMatchObject({ error: null, isProcessing: false, scanMode: 'photo' })
  })

  it('advises to come closer when the photo holds no code', async () => {
    vi.mocked(readByConsensus).mockResolvedValue(null)
    const scanner = await mounted()
    await act(async () => void (await scanner.current.scanWithPhoto(onDetected)))
    expect(scanner.current.error).toBe(
      'No se detectó código de barras. Intenta acercar más la cámara al código.',
    )
  })
})

describe('in a browser', () => {
  // Runs after the outer `beforeEach`, so null replaces the shell set there.
  beforeEach(() => pretendShell(null))

  it('gives every field of a page a view of its own', () => {
    const ids = Array.from({ length: 5 }, () => renderHook(useBarcodeScanner).result.current.containerId)
    expect(new Set(ids).size).toBe(5)
  })

  it('says when a stored photo can’t be loaded', async () => {
    // `fetch` resolves on a 404 too, so the failure arrives as a response and not as a rejection.
    vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
    const scanner = await mounted()
    await act(async () =>
      expect(await scanner.current.scanExistingPhoto('/storage/a.jpg', onDetected)).toBe(false),
    )
    expect(scanner.current.error).toBe('No se pudo cargar la imagen')
    vi.unstubAllGlobals()
  })

  it.each([
    ['NotAllowedError', 'Permiso de cámara denegado. Permite el acceso en tu navegador.'],
    ['NotFoundError', 'No se encontró cámara trasera. Usa captura de foto.'],
  ])('explains a camera that answers %s', async (name, text) => {
    const getUserMedia = () => Promise.reject(new DOMException('', name))
    vi.stubGlobal('navigator', { userAgent: '', mediaDevices: { getUserMedia } })
    const scanner = await mounted()
    // The scan is given no element. The view has to be in the document under the hook's own id
    // before the camera starts.
    const view = document.createElement('div')
    view.id = scanner.current.containerId
    document.body.append(view)
    await act(async () => expect(await scanner.current.startStreamScanning(onDetected)).toBe(false))
    expect(scanner.current).toMatchObject({ error: text, isScanning: false, scanMode: null })
    // A refused camera must leave nothing behind in the view.
    expect(view.childElementCount).toBe(0)
    vi.unstubAllGlobals()
  })

  it('closes a camera that opens after the view was left', async () => {
    const stop = vi.fn()
    // Replaced by the promise's `resolve` as soon as the hook asks for the camera, which lets the
    // test choose when it opens.
    let open = (_stream: unknown) => {}
    const getUserMedia = () => new Promise(resolve => (open = resolve))
    vi.stubGlobal('navigator', { userAgent: '', mediaDevices: { getUserMedia } })
    const { result, unmount } = renderHook(useBarcodeScanner)
    const view = document.createElement('div')
    view.id = result.current.containerId
    document.body.append(view)
    act(() => void result.current.startStreamScanning(onDetected))
    // Leaving comes before the stream arrives, so the hook has no track to stop yet. It must stop
    // the late one on arrival, or the camera would stay on with no view.
    unmount()
    await act(async () => open({ getTracks: () => [{ stop }] }))
    expect(stop).toHaveBeenCalledOnce()
    vi.unstubAllGlobals()
  })
})
