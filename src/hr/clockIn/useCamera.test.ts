/*
 * Checks the camera hook in its two surroundings: a plain browser, where the image chooser is
 * mocked, and a phone shell, where a fake camera stands in for the device. The shell has to be set
 * before the hook is rendered, because the hook reads it once on mounting. Both tests also watch
 * the error toast, since silence after a cancelled photo is part of the behaviour.
 */
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useCamera } from '@/hr/clockIn/useCamera'
import { chooseImages } from '@/lib/device/chooseImages'
import { type PhoneShell, pretendShell } from '@/lib/device/shell'
import { appToast } from '@/ui/toast'

vi.mock('@/lib/device/chooseImages', () => ({ chooseImages: vi.fn() }))
/**
 * Replaced so that a complaint is recorded without a toast being shown.
 */
const complain = vi.spyOn(appToast, 'error').mockReturnValue('')

const camera = { photo: vi.fn(), permissions: vi.fn(), requestPermissions: vi.fn() }
/**
 * The cast lets the fake carry a camera and nothing else of the shell.
 */
const inShell = () => pretendShell({ camera } as unknown as PhoneShell)
const use = () => renderHook(useCamera).result.current

// Forgets the calls of the test before, on which the checks for silence depend.
beforeEach(() => vi.clearAllMocks())
afterEach(() => pretendShell())

it('a browser chooses with the rear camera, keeps the file as it is, and asks for no permission', async () => {
  pretendShell(null)
  const files = [new File(['a'], 'IMG_1.heic'), new File(['b'], 'IMG_2.heic')]
  vi.mocked(chooseImages).mockResolvedValue(files)
  const { takePicture, selectFromGallery, requestCameraPermissions, checkCameraPermissions } = use()
  expect(await takePicture()).toBe(files[0])
  expect(chooseImages).toHaveBeenCalledWith({ multiple: false, camera: true })
  expect(await selectFromGallery(true)).toEqual(files)
  expect(await requestCameraPermissions()).toBe(true)
  expect(await checkCameraPermissions()).toEqual({ camera: 'prompt', photos: 'prompt' })
  // An empty choice is how the chooser reports that nothing was picked; it becomes null, without a
  // complaint.
  vi.mocked(chooseImages).mockResolvedValue([])
  expect(await takePicture()).toBeNull()
  expect(complain).not.toHaveBeenCalled()
})

it('a phone gives one photo, is silent about a change of mind, and tells of a failure', async () => {
  inShell()
  camera.photo.mockResolvedValue({ base64: btoa('x'), format: 'png' })
  const { takePicture, selectFromGallery, requestCameraPermissions, checkCameraPermissions } = use()
  // The shell reports png here, yet takePicture names its file .jpg; the gallery below follows the
  // reported format.
  expect((await takePicture())?.name).toMatch(/^foto_\d+\.jpg$/)
  const [chosen] = (await selectFromGallery(true)) as File[]
  expect(chosen).toMatchObject({ type: 'image/png', name: expect.stringMatching(/^foto_\d+\.png$/) })

  // The word "cancelled" in the message is what separates a change of mind from a failure.
  camera.photo.mockRejectedValue(new Error('User cancelled photos app'))
  expect(await takePicture()).toBeNull()
  expect(complain).not.toHaveBeenCalled()
  camera.photo.mockRejectedValue(new Error('Broken'))
  expect(await takePicture()).toBeNull()
  expect(complain).toHaveBeenCalledWith('No se pudo acceder a la cámara')

  // One of two permissions isn't enough, and a check that fails reads as denied for both.
  camera.requestPermissions.mockResolvedValue({ camera: 'granted', photos: 'denied' })
  camera.permissions.mockRejectedValue(new Error('Broken'))
  expect(await requestCameraPermissions()).toBe(false)
  expect(await checkCameraPermissions()).toEqual({ camera: 'denied', photos: 'denied' })
})
