/*
 * Tests how `ownPages` gathers a person's pages and how `PagesCard` shortens a long list.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Circle } from 'lucide-react'
import { expect, test } from 'vitest'
import { entry, menu } from '@/shell/navigation/testMenu'
import { ownPages } from './ownPages'
import { PagesCard } from './PagesCard'

test('what waits in any module stands with the pages of one’s own', () => {
  const chat = entry('Chat Interno', { badge: 0 })
  const [dashboard, ...modules] = menu
  // The first direct link is skipped as the dashboard, so the chat must come after it. It is kept
  // even though its badge is 0.
  const parts = ownPages([dashboard!, chat, ...modules])
  // Chats come first, then module pages with a badge, then the panel's own.
  expect(parts.map(({ name, items }) => [name, ...items.map(item => item.name)])).toEqual([
    ['Personal', 'Chat Interno', 'Facturación', 'Acceder al Portal'],
  ])
})

test('a long module shows its first pages, and the others when asked', async () => {
  const items = ['Uno', 'Dos', 'Tres', 'Cuatro', 'Cinco'].map(name => entry(name))
  const { rerender } = render(<PagesCard name="CRM" icon={<Circle />} items={items} hasNames lines={5} />)
  expect(screen.getAllByRole('link')).toHaveLength(5)

  // Six pages exceed the limit of five: the button takes one line, four links remain.
  rerender(<PagesCard name="CRM" icon={<Circle />} items={[...items, entry('Seis')]} hasNames lines={5} />)
  expect(screen.getAllByRole('link')).toHaveLength(4)
  await userEvent.click(screen.getByRole('button', { name: '2 más' }))
  expect(screen.getByRole('link', { name: 'Seis' })).toBeVisible()
})
