/*
 * Checks which files complaintAbout accepts, by type, name and size, and the exact words it
 * refuses others with.
 */
import { expect, it } from 'vitest'
import { complaintAbout } from '@/accounts/profile/photoRules'

/**
 * A plain object stands for the file, so a size of many megabytes needs no real content.
 */
const photo = (name: string, type: string, size = 1000) => ({ name, type, size }) as File

it.each([
  ['a picture by its type', photo('foto', 'image/webp'), undefined],
  ['a picture by its name', photo('FOTO.PNG', ''), undefined],
  ['another format', photo('foto.heic', 'image/heic'), 'Solo se permiten imágenes: JPG, PNG, GIF, WEBP'],
  ['exactly 10 MB', photo('foto.png', 'image/png', 10_485_760), undefined],
  [
    'more than that',
    photo('foto.png', 'image/png', 15_728_640),
    'El archivo pesa 15.00MB. El máximo permitido es 10MB',
  ],
])('judges %s', (_, file, description) => {
  // An accepted file gives no complaint, so its description is undefined as well.
  expect(complaintAbout(file)?.description).toBe(description)
})
