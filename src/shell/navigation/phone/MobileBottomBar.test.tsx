/*
 * Checks the bottom bar together with the stored favorites and the real sheet. Each test sets the
 * stored value or the page address before show() renders the bar, then reads the texts of its
 * buttons. Storage is cleared before each test, so a test that writes nothing starts with the
 * usual shortcuts.
 */
import { router } from '@inertiajs/react'
import { fireEvent, render, screen, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { readStored, writeStored } from '@/lib/storage'
import { menu } from '../testMenu'
import { MobileBottomBar } from './MobileBottomBar'

/**
 * The mocked usePage reads this variable when it is called, so a test can change the address
 * before rendering. The rest of the Inertia module stays real.
 */
let url = '/contactos'
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => ({ url }) }))

beforeEach(() => localStorage.clear())

function show(currentModule = 'crm') {
  const onSelectModule = vi.fn()
  render(<MobileBottomBar navigation={menu} currentModule={currentModule} onSelectModule={onSelectModule} />)
  return onSelectModule
}
const bar = () => screen.getByLabelText('Accesos rápidos')
/**
 * The edit button holds just an icon; its empty text is filtered out, which leaves home and the
 * shortcuts.
 */
const shortcuts = () =>
  [...bar().querySelectorAll('button')].map(button => button.textContent).filter(Boolean)
const shortcut = (label: string) => within(bar()).getByText(label)
const current = () => bar().querySelector('[aria-current]')?.textContent

// With whatsapp out of reach, the third place falls to mipanel, the next module not shown yet.
test('starts with the usual modules, and others in place of those out of reach', () => {
  const onSelectModule = show()
  expect(shortcuts()).toEqual(['🏠Inicio', '💼CRM', '💰99+Finanzas', '👤4Mi Panel'])
  expect(current()).toBe('💼CRM')
  fireEvent.click(shortcut('Finanzas'))
  expect(onSelectModule).toHaveBeenCalledWith('finanzas')
})

// The stored ids are in the earlier form. As a choice exists, the place of rrhh stays empty
// instead of being filled with a usual module.
test('shows fewer where a chosen module is out of reach', () => {
  writeStored('mobile-favorites', ['rrhh', 'admin'])
  show()
  expect(shortcuts()).toEqual(['🏠Inicio', '⚙️Admin'])
})

// The path of the page, /gastos/7, begins with the path of the stored entry, /gastos; the query
// plays no part.
test('a section is current below its address and is visited at once', () => {
  url = '/gastos/7?vista=detalle'
  const href = 'https://velora.test/gastos'
  writeStored('mobile-favorites', [{ type: 'item', moduleId: 'finanzas', href, label: 'Gastos' }])
  const visit = vi.spyOn(router, 'visit').mockImplementation(() => {})
  show('finanzas')
  expect(current()).toBe('💰Gastos')
  fireEvent.click(shortcut('Gastos'))
  expect(visit).toHaveBeenCalledWith(href)
})

test('a saved choice replaces the shortcuts, a cancelled one leaves them', async () => {
  show()
  const edit = async () => {
    fireEvent.click(screen.getByLabelText('Editar favoritos'))
    await screen.findByRole('dialog')
  }
  // Labels such as "CRM" stand both in the bar and in the sheet, so presses are looked up within
  // the dialog.
  const sheet = () => document.querySelector<HTMLElement>('[role=dialog]')!
  const press = (text: string) => fireEvent.click(within(sheet()).getByText(text))

  await edit()
  press('CRM')
  press('Cancelar')
  expect(shortcuts()).toEqual(['🏠Inicio', '💼CRM', '💰99+Finanzas', '👤4Mi Panel'])

  // The sheet opens with three modules, so Admin is disabled. Gastos replaces Finanzas and goes to
  // the end, then CRM is taken out, which leaves Mi Panel and Gastos.
  await edit()
  expect(screen.getByText('Admin Panel').closest('button')).toBeDisabled()
  fireEvent.click(screen.getByLabelText('Secciones de Finanzas'))
  press('Gastos')
  press('CRM')
  press('Guardar')
  expect(shortcuts()).toEqual(['🏠Inicio', '👤4Mi Panel', '💰Gastos'])
  expect(readStored('mobile-favorites')).toHaveLength(2)
})
