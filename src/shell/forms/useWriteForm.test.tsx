import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useWriteForm } from '@/shell/forms/useWriteForm'

const visit = vi.hoisted(() => vi.fn())
vi.mock('@inertiajs/react', () => ({ router: { visit } }))

const company = { telefono: '1', direccion: 'Lira 1', lat: 1, campos: { 3: 'a', 4: 'b' }, alergias: ['Maní'] }

test('a form follows its record where nothing was typed, and an edit says which fields those are', () => {
  const { result, rerender } = renderHook(
    record => useWriteForm(record, { together: [['direccion', 'lat']] }),
    {
      initialProps: company,
    },
  )
  act(() =>
    result.current.change({
      telefono: '2',
      direccion: 'Lira 2',
      campos: { 3: 'x', 4: 'b' },
      alergias: ['Polen'],
    }),
  )
  rerender({
    telefono: '3',
    direccion: 'Lira 1',
    lat: 9,
    campos: { 3: 'a', 4: 'c' },
    alergias: ['Maní', 'Látex'],
  })

  expect(result.current.fields).toEqual({
    telefono: '2',
    direccion: 'Lira 2',
    // The colleague's place has another address.
    lat: 1,
    campos: { 3: 'x', 4: 'c' },
    alergias: ['Látex', 'Polen'],
  })
  expect(result.current.errors).toEqual({ telefono: expect.stringContaining('a «3»') })

  void act(() => void result.current.send('PUT', '/empresas/1'))
  expect(visit.mock.lastCall?.[1].headers['X-Untouched-Fields']).toBe('campos.4')
})
