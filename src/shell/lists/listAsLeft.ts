import { router, usePage } from '@inertiajs/react'
import { useEffect } from 'react'
import type { SharedPageProps } from '@/lib/page'

/** By person and path: the next one at this computer begins with the whole list. */
const left = new Map<string, string>()

function useKeyOf(): (path: string) => string {
  const user = usePage<SharedPageProps>().props.auth?.user?.id
  return path => `${user} ${path}`
}

/** For a list: whoever leaves it finds its filters and its page again on the way back from a record. */
export function useKeptPlace(): void {
  const key = useKeyOf()(location.pathname)
  useEffect(() => router.on('start', () => void left.set(key, location.href)), [key])
}

/** For a record's page: the list as it was left. */
export function useListAsLeft(list: string): string {
  return left.get(useKeyOf()(new URL(list, location.href).pathname)) ?? list
}
