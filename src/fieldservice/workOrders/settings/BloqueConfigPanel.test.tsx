/*
 * Drives the settings panel through its labels and checks what each edit reports. `open` starts
 * from the default block of a type, lays the test's own settings over it and returns the spy,
 * which receives just the changed properties. Since `Host` merges them back into the block, a
 * second edit in the same test works on the result of the first.
 */
import { fireEvent, render, screen, within } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { crearBloque } from '@/fieldservice/workOrders/bloqueDefaults'
import { BloqueConfigPanel } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import type { BlockType, OtBlock } from '@/fieldservice/workOrders/template'

/**
 * The empty `etiqueta` makes the checkbox fall back on `nombre`, hence the label "causa (text)"
 * below.
 */
const FIELDS = [{ id: 3, etiqueta: '', nombre: 'causa', tipo: 'text' }]

type HostProps = { start: OtBlock; heard: (changes: Partial<OtBlock>) => void }

/** Holds the block, as the designer does. */
function Host({ start, heard }: HostProps) {
  const [bloque, setBloque] = useState(start)
  const change = (changes: Partial<OtBlock>) => {
    heard(changes)
    // Merging into the latest state keeps settings that the change doesn't mention.
    setBloque(now => ({ ...now, ...changes }))
  }
  return <BloqueConfigPanel bloque={bloque} onChange={change} camposDinamicos={FIELDS} />
}

function open(tipo: BlockType, settings: Partial<OtBlock> = {}) {
  const heard = vi.fn()
  render(<Host start={{ ...crearBloque(tipo), ...settings }} heard={heard} />)
  return heard
}
const type = (name: string, value: string) =>
  fireEvent.change(screen.getByLabelText(name), { target: { value } })

test('a number field can be emptied on the way to another number', () => {
  const heard = open('firmas')
  // The block gets the usual 200 while the box itself stays empty; 0 counts as no width either.
  type('Ancho firma (px)', '')
  expect(heard).toHaveBeenLastCalledWith({ ancho_firma: 200 })
  expect(screen.getByLabelText('Ancho firma (px)')).toHaveDisplayValue('')
  type('Ancho firma (px)', '0')
  expect(heard).toHaveBeenLastCalledWith({ ancho_firma: 200 })
  type('Ancho firma (px)', '150')
  expect(heard).toHaveBeenLastCalledWith({ ancho_firma: 150 })
})

test('a separator has no title, and may have no margin', () => {
  const heard = open('separador')
  expect(screen.queryByLabelText('Título del bloque')).toBeNull()
  expect(screen.queryByLabelText('Color de fondo del título')).toBeNull()
  // Unlike the signature width, a margin of 0 is a value of its own and arrives as such.
  type('Margen (px)', '0')
  expect(heard).toHaveBeenLastCalledWith({ margen: 0 })
})

test('named widths show as percent; presets write percent', () => {
  const heard = open('header', { ancho: 'dos_tercios' })
  expect(screen.getByText('67%')).toBeVisible()
  // The preset is matched by rounded percent, so it counts as pressed although its label says 66%
  // and the slider shows 67%.
  expect(screen.getByRole('button', { name: '66%' })).toHaveAttribute('aria-pressed', 'true')
  fireEvent.click(screen.getByRole('button', { name: '33%' }))
  expect(heard).toHaveBeenLastCalledWith({ ancho: 33.33 })
})

test('fields that were deleted since neither count nor stay', () => {
  // No field has id 99, so the selection counts as empty, and the next tick stores `[3]` rather
  // than `[99, 3]`.
  const heard = open('campos_dinamicos', { campos_seleccionados: [99] })
  expect(screen.getByText('Todos')).toBeVisible()
  fireEvent.click(screen.getByLabelText('causa (text)'))
  expect(heard).toHaveBeenLastCalledWith({ campos_seleccionados: [3] })
  expect(screen.getByText('1 seleccionado')).toBeVisible()
})

test('the technician’s data stand in the order in which they were ticked', () => {
  const heard = open('tecnico')
  fireEvent.click(screen.getByLabelText('Nombre'))
  // The first click unticks the name, the second puts it back at the end.
  fireEvent.click(screen.getByLabelText('Nombre'))
  expect(heard).toHaveBeenLastCalledWith({ campos: ['rut', 'telefono', 'email', 'nombre'] })
})

test('rows change one by one, and variables join the text', () => {
  const heard = open('info_grid', { campos: [{ variable: 'otra.cosa', etiqueta: 'Uno', extra: 1 }] })
  const rows = within(screen.getByRole('region', { name: 'Campos' }))
  expect(rows.getByLabelText('Variable')).toHaveDisplayValue('otra.cosa')
  fireEvent.change(rows.getByLabelText('Etiqueta personalizada'), { target: { value: 'Dos' } })
  // `extra` has no control, yet it has to survive the edit of its row.
  expect(heard).toHaveBeenLastCalledWith({ campos: [{ variable: 'otra.cosa', etiqueta: 'Dos', extra: 1 }] })
})
