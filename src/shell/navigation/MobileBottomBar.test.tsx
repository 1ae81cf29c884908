/*
 * Renders the bottom bar over the test menu and checks which shortcuts it shows, which one is
 * current and what a press does. The choice passes through `localStorage` under
 * `mobile-favorites`: tests write it before rendering, or save it through the editor and read it
 * back. Storage is emptied before each test, so without a choice of its own a test sees the usual
 * modules.
 */
import { router } from '@inertiajs/react'
import { render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import { readStored, writeStored } from '@/lib/storage'
import { MobileBottomBar } from './MobileBottomBar'
import { menu } from './testMenu'

/**
 * The stub reads this when `usePage` is called, so a test sets it before rendering. Nothing sets
 * it back between tests.
 */
let url = '/contactos'
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => ({ url }) }))

beforeEach(() => localStorage.clear())

const show = (currentModule = 'crm', onSelectModule = vi.fn()) => {
  render(<MobileBottomBar navigation={menu} currentModule={currentModule} onSelectModule={onSelectModule} />)
  return onSelectModule
}
const bar = () => within(screen.getByRole('navigation', { name: 'Accesos rápidos', hidden: true }))
/**
 * Icon, badge and name run together in a button's text, as in "💰99+Finanzas". Buttons without text
 * drop out.
 */
const shortcuts = () =>
  bar()
    .getAllByRole('button', { hidden: true })
    .map(button => button.textContent)
    .filter(Boolean)

test('starts with the usual modules, and others in place of those out of reach', async () => {
  const onSelectModule = show()
  expect(shortcuts()).toEqual(['🏠Inicio', '💼CRM', '💰99+Finanzas', '👤4Mi Panel'])
  expect(bar().getByRole('button', { name: 'CRM' })).toHaveAttribute('aria-current', 'true')
  await userEvent.click(bar().getByRole('button', { name: /Finanzas/ }))
  expect(onSelectModule).toHaveBeenCalledWith('finanzas')
})

test('shows fewer where a chosen module is out of reach', () => {
  // Of the two stored modules only Admin appears, and nothing fills the gap. Inicio is shown
  // without being stored.
  writeStored('mobile-favorites', ['rrhh', 'admin'])
  show()
  expect(shortcuts()).toEqual(['🏠Inicio', '⚙️Admin'])
})

test('a section is current below its address and is visited at once', async () => {
  // The path `/gastos/7` lies below `/gastos`, and the query doesn't keep the section from being
  // current.
  url = '/gastos/7?vista=detalle'
  writeStored('mobile-favorites', [
    { type: 'item', moduleId: 'finanzas', href: 'https://velora.test/gastos', label: 'Gastos' },
  ])
  const visit = vi.spyOn(router, 'visit').mockImplementation(() => {})
  show('finanzas')
  expect(bar().getByRole('button', { name: 'Gastos' })).toHaveAttribute('aria-current', 'true')
  await userEvent.click(bar().getByRole('button', { name: 'Gastos' }))
  expect(visit).toHaveBeenCalledWith('https://velora.test/gastos')
})

test('a saved choice replaces the shortcuts, a cancelled one leaves them', async () => {
  show()
  const edit = () => userEvent.click(screen.getByRole('button', { name: 'Editar favoritos' }))
  const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))

  await edit()
  await press(/^CRM/)
  await press('Cancelar')
  expect(shortcuts()).toEqual(['🏠Inicio', '💼CRM', '💰99+Finanzas', '👤4Mi Panel'])

  await edit()
  expect(screen.getByRole('button', { name: /^Admin Panel/ })).toBeDisabled()
  await press('Secciones de Finanzas')
  await press('Gastos')
  await press(/^CRM/)
  await press('Guardar')
  // CRM was pressed off and Gastos has taken the place of Finanzas, behind Mi Panel. Two are
  // stored for three shown, as Inicio isn't part of the choice.
  expect(shortcuts()).toEqual(['🏠Inicio', '👤4Mi Panel', '💰Gastos'])
  expect(readStored('mobile-favorites')).toHaveLength(2)
})
