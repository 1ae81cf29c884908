import { CircleUser } from 'lucide-react'
import {
  findModule,
  isDirectLink,
  isMenuGroup,
  type MenuSubgroup,
  moduleItems,
  type Navigation,
} from '@/shell/navigation/menu'

/** A person's own panel by its parts, and at its end their chats with what waits there. */
export function ownPages(navigation: Navigation): MenuSubgroup[] {
  const panel = findModule(navigation, 'mipanel')
  const [, ...chats] = navigation.filter(isDirectLink)
  const unread = navigation
    .filter(isMenuGroup)
    .filter(module => module !== panel)
    .flatMap(moduleItems)
    .filter(({ badge }) => badge)
  const personal = {
    name: 'Personal',
    icon: CircleUser,
    items: [...chats, ...unread, ...(panel?.children ?? [])],
  }
  return [...Object.values(panel?.subgroups ?? {}), personal].filter(({ items }) => items.length > 0)
}
