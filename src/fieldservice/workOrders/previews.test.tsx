/*
 * Renders the two previews and checks the iframe that each puts on the page under the title
 * "Preview OT". The first builds its page itself and takes its size from the paper settings; the
 * second shows HTML it is handed, or a notice when there is none.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { LivePreview } from '@/fieldservice/workOrders/LivePreview'
import { PlantillaPreview } from '@/fieldservice/workOrders/PlantillaPreview'

test('the live preview has the size of a letter page, and runs nothing', () => {
  const { rerender } = render(<LivePreview papel={{ tamano: 'A3' }} />)
  const preview = screen.getByTitle('Preview OT')
  expect(preview).toHaveAttribute('sandbox', 'allow-same-origin')
  // 612 by 792 is 8.5 by 11 inches at 72 to the inch; asking for A3 doesn't change it.
  expect(preview).toHaveStyle({ width: '612px', minHeight: '792px' })
  expect(preview.getAttribute('srcdoc')).toContain('Tu Orden de Trabajo')
  rerender(<LivePreview papel={{ orientacion: 'landscape' }} />)
  expect(preview).toHaveStyle({ width: '792px', minHeight: '612px' })
})

test('the page of the server: none, on its way, there', () => {
  const refresh = vi.fn()
  const { rerender } = render(<PlantillaPreview onRefresh={refresh} />)
  expect(screen.getByText('Sin preview')).toBeVisible()
  fireEvent.click(screen.getByRole('button', { name: 'Actualizar' }))
  expect(refresh).toHaveBeenCalledOnce()
  // Loading wins over HTML that is already there.
  rerender(<PlantillaPreview onRefresh={refresh} loading html="<p>x</p>" />)
  expect(screen.getByRole('button', { name: 'Actualizar' })).toBeDisabled()
  expect(screen.queryByTitle('Preview OT')).toBeNull()
  rerender(<PlantillaPreview onRefresh={refresh} html="<p>x</p>" />)
  expect(screen.getByTitle('Preview OT')).toHaveAttribute('srcdoc', '<p>x</p>')
})
