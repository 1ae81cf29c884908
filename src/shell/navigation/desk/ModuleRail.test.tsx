/*
 * Checks the rail's order, its callbacks, the arrow keys and how little it draws again after a
 * visit. The real tooltip is wrapped in one that counts its renders, and as each rail button sits
 * in a tooltip, that count tells how many buttons were drawn.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type * as TooltipModule from '@/ui/Tooltip'
import { menu } from '../testMenu'
import { ModuleRail } from './ModuleRail'

/**
 * Vitest moves `vi.mock` above the imports, so the counter that its factory uses has to be hoisted
 * with it.
 */
const drawn = vi.hoisted(() => ({ tooltips: 0 }))
vi.mock('@/ui/Tooltip', async original => {
  const { Tooltip } = await original<typeof TooltipModule>()
  return {
    Tooltip(props: Parameters<typeof Tooltip>[0]) {
      drawn.tooltips++
      return <Tooltip {...props} />
    },
  }
})

/**
 * Moves the last entry of the menu to the front, so the rail gets its entries in another order
 * than the menu has.
 */
function show(currentModule: string, panelOpen = true) {
  const onSelectModule = vi.fn()
  const onTogglePanel = vi.fn()
  render(
    <ModuleRail
      navigation={[menu.at(-1)!, ...menu.slice(0, -1)]}
      currentModule={currentModule}
      panelOpen={panelOpen}
      onSelectModule={onSelectModule}
      onTogglePanel={onTogglePanel}
    />,
  )
  return { onSelectModule, onTogglePanel }
}

test('keeps administration at the end, behind a line of its own', () => {
  show('crm')
  const stops = [...screen.getByRole('navigation').querySelectorAll('a, button, hr')]
  // A line and the toggle have no text, so they appear under their tag names.
  expect(stops.map(stop => stop.textContent || stop.tagName)).toEqual([
    'Inicio',
    'HR',
    'CRM',
    'Finanzas99+',
    'Mi Panel4',
    'HR',
    'Admin',
    'BUTTON',
  ])
})

test('selects a module and toggles the panel', () => {
  const { onSelectModule, onTogglePanel } = show('crm')
  const crm = screen.getByText('CRM')
  expect(crm).toHaveAttribute('aria-expanded', 'true')
  fireEvent.click(crm)
  expect(onSelectModule).toHaveBeenCalledWith('crm')
  fireEvent.click(screen.getByLabelText('Ocultar panel'))
  expect(onTogglePanel).toHaveBeenCalledOnce()
})

test('the arrow keys walk through the rail', () => {
  show('crm')
  // `getByText` compares an element's own text, so the badge inside the Finanzas button doesn't
  // get in the way.
  const [crm, finanzas] = [screen.getByText('CRM'), screen.getByText('Finanzas')]
  crm.focus()
  fireEvent.keyDown(crm, { key: 'ArrowDown' })
  expect(finanzas).toHaveFocus()
  fireEvent.keyDown(finanzas, { key: 'ArrowUp' })
  expect(crm).toHaveFocus()
})

test('a visit draws only those buttons again that it changes', () => {
  // Made once, so that the handlers stay the same between renders and can't cause a redraw.
  const handlers = { onSelectModule: () => {}, onTogglePanel: () => {} }
  const rail = (module: string) => (
    <ModuleRail navigation={menuBuiltAnew()} currentModule={module} panelOpen={true} {...handlers} />
  )
  const { rerender } = render(rail('crm'))
  // Drops the draws of the first render, and of earlier tests, from the count.
  drawn.tooltips = 0
  rerender(rail('crm'))
  expect(drawn.tooltips).toBe(0)
  rerender(rail('finanzas'))
  // One for CRM, which stops being active, and one for Finanzas, which becomes it.
  expect(drawn.tooltips).toBe(2)
})

/**
 * Copies each entry, so the objects are new while their values stay equal, and a comparison of the
 * entries by identity would find them all changed.
 */
const menuBuiltAnew = () => menu.map(item => ({ ...item }))
