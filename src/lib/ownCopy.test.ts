/*
 * Checks that `ownCopy` reaches files inside objects, lists and forms, and that a copied file
 * keeps its name, type, time and content.
 */
import { expect, test } from 'vitest'
import { ownCopy } from '@/lib/ownCopy'

test('files in any place of a value are new ones with the same content, and all else stays as it was', async () => {
  const photo = new File(['frente'], 'frente.jpg', { type: 'image/jpeg', lastModified: 5 })
  const since = new Date(7)
  const form = new FormData()
  form.append('nota', 'Lista')
  form.append('foto', photo)

  const copy = await ownCopy({ since, places: [{ photo, path: undefined }], note: null })
  expect(copy).toEqual({ since, places: [{ photo: expect.any(File), path: undefined }], note: null })
  const sent = (await ownCopy(form)).get('foto') as File
  for (const file of [copy.places[0]!.photo, sent]) {
    // Without this, a file handed through as it was would pass, since its details and content are
    // equal anyway.
    expect(file).not.toBe(photo)
    expect(file).toMatchObject({ name: 'frente.jpg', type: 'image/jpeg', lastModified: 5 })
    expect(await file.text()).toBe('frente')
  }
})
