import { router, usePage } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { useKeptPlace } from '@/shell/lists/listAsLeft'

/** Values by their names in the address; what is empty isn't named there. */
type Named = Record<string, string>

/**
 * Keeps in the address what a page shows, so that a reload, "Compartir", the way back and a write's redirect lead to the
 * same. For values that are state already; `useInAddress` is state and address in one.
 */
export function useAddressFor(values: Named): void {
  const { url } = usePage()
  useKeptPlace()
  const [path = '', hash] = url.split('#')
  const query = new URLSearchParams(path.split('?')[1])
  const isNamed = Object.entries(values).every(([name, value]) => (query.get(name) ?? '') === value)
  for (const [name, value] of Object.entries(values)) {
    if (value) query.set(name, value)
    else query.delete(name)
  }
  const address = path.split('?')[0] + (query.size ? `?${query}` : '') + (hash ? `#${hash}` : '')
  useEffect(() => {
    if (isNamed) return
    // The router forgets what it is told while it is still writing down a page that has just arrived.
    const write = () => router.replace({ url: address, preserveState: true, preserveScroll: true })
    const soon = setTimeout(write)
    return () => clearTimeout(soon)
  }, [isNamed, address])
}

/**
 * What somebody chose to see, such as a period or a tab, as state that stands in the address:
 * `const [{ dias, vista }, choose] = useInAddress({ dias: '7', vista: 'llamadas' })`. What is as usual isn't named there.
 */
export function useInAddress<Values extends Named>(usual: Values) {
  const { url } = usePage()
  const [chosen, setChosen] = useState<Partial<Values>>(() => {
    const query = new URL(url, location.origin).searchParams
    return Object.fromEntries([...query].filter(([name]) => Object.hasOwn(usual, name))) as Partial<Values>
  })
  const values = { ...usual, ...chosen }
  const named = Object.entries(values).map(([name, value]) => [name, value === usual[name] ? '' : value])
  useAddressFor(Object.fromEntries(named))
  const choose = (changes: Partial<Values>) => setChosen(now => ({ ...now, ...changes }))
  return [values, choose] as const
}

/** The open tab, in the place of `useState`; the first one unless the address names another. */
export function useTabInAddress<Value extends string>(tabs: readonly { value: Value }[]) {
  const first: string = tabs[0]!.value
  const [{ pestana }, choose] = useInAddress({ pestana: first })
  const open = (tabs.find(({ value }) => value === pestana) ?? tabs[0]!).value
  return [open, (pestana: string) => choose({ pestana })] as const
}
