import { router } from '@inertiajs/react'
import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useKeptPlace } from '@/shell/lists/listAsLeft'
import { useFreshPage } from '@/shell/useFreshProps'
import type { Sort } from '@/ui/DataTable'
import { toast } from '@/ui/toast'

/** The filters in force, as the server sends them back. */
export type Filters = Record<string, string | number | null | undefined>

type Options = {
  /** Ask only for these props of the page. */
  only?: string[]
  /** How long typing may pause before the list is asked, in ms. */
  wait?: number
  /** The names under which the server reads the sort key and its direction. */
  sortNames?: [key: string, direction: string]
  /** Filters that only say how the list is drawn: they narrow nothing, and stay when the others are cleared. */
  looks?: string[]
  /** Without a connection the server isn't asked: the screen filters what this device has, by `value`. */
  silentOffline?: boolean
}

export type ServerList = {
  /** The filter's present text; empty for none. */
  value(name: string): string
  /** Sets filters and asks the list at once. */
  choose(changes: Record<string, string>): void
  /** Sets a filter while the user types. */
  type(name: string, value: string): void
  clear(): void
  /** Some filter narrows the list; the sort order doesn't count. */
  isFiltered: boolean
  loading: boolean
  sort: Sort
}

/** What a list was asked for last, until its answer is there. */
let underWay: { path: string; query: Record<string, string>; isSorting: boolean } | undefined

/**
 * For links to a list's pages: until a new answer is there, they speak of the question before. A new order has the same
 * pages. With other filters nobody knows them yet, and `false` keeps the old ones from taking the filters back.
 */
export function followsQuestion(url: URL): boolean {
  if (underWay?.path !== url.pathname) return true
  const page = url.searchParams.get('page')
  url.search = new URLSearchParams({ ...underWay.query, ...(page && { page }) }).toString()
  return underWay.isSorting
}

/** Most answers are quicker than this, in ms. A list that pales for a moment only flickers. */
const SLOW = 200

/**
 * A list that the server filters and sorts. The filters live in the address; the screen keeps its state and place.
 * Whatever narrows the list leads back to its first page, and a newer question cancels the older one.
 */
export function useServerList(url: string, filters: Filters, options: Options = {}): ServerList {
  const { only, wait = 400, sortNames = ['sort', 'direction'], looks = [], silentOffline = false } = options
  const [sortKey, sortDirection] = sortNames
  useKeptPlace()
  useFreshPage(only)
  const [values, setValues] = useState(() => toTexts(filters))
  const [loading, setLoading] = useState(false)
  // The pager changes the size by a visit of its own.
  const size = String(filters.per_page ?? '')
  const [knownSize, setKnownSize] = useState(size)
  if (size !== knownSize) {
    setKnownSize(size)
    setValues({ ...values, per_page: size })
  }
  const typing = useRef<ReturnType<typeof setTimeout>>(undefined)
  const slow = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(
    () => () => {
      clearTimeout(typing.current)
      clearTimeout(slow.current)
    },
    [],
  )

  const isBehind = useRef(false)
  const catchUp = useEffectEvent(() => isBehind.current && ask(values))
  useEffect(() => {
    const online = () => void catchUp()
    window.addEventListener('online', online)
    return () => window.removeEventListener('online', online)
  }, [])

  const complaint = useRef<ReturnType<typeof toast.error>>(undefined)
  const ask = (next: Record<string, string>, isSorting = false) => {
    clearTimeout(typing.current)
    isBehind.current = silentOffline && !navigator.onLine
    if (isBehind.current) return
    const query = Object.fromEntries(Object.entries(next).filter(([, value]) => value !== ''))
    const question = { path: new URL(url, location.href).pathname, query, isSorting }
    underWay = question
    router.get(url, query, {
      only,
      preserveState: true,
      preserveScroll: true,
      replace: true,
      onStart: () => {
        if (complaint.current !== undefined) toast.dismiss(complaint.current)
        complaint.current = undefined
        slow.current = setTimeout(() => setLoading(true), SLOW)
      },
      onSuccess: ({ props }) => {
        const unknown = only?.filter(name => !(name in props))
        if (unknown?.length)
          console.error(`${url} sends no "${unknown.join('", "')}": this list stays as it is.`)
      },
      // The fields say already what the rows don't show yet.
      onNetworkError: () => {
        isBehind.current = true
      },
      // The router would lay the server's error over the whole screen.
      onHttpException: ({ status }) => {
        if (status < 500) return
        complaint.current = toast.error('No se pudo cargar la lista', {
          description: `El servidor respondió con el error ${status}.`,
          action: { label: 'Reintentar', onClick: () => ask(next, isSorting) },
          duration: 10_000,
        })
        return false
      },
      onFinish: () => {
        if (underWay === question) underWay = undefined
        clearTimeout(slow.current)
        setLoading(false)
      },
    })
  }
  const choose = (changes: Record<string, string>) => {
    const next = { ...values, ...changes }
    setValues(next)
    ask(next)
  }
  const direction = values[sortDirection] === 'desc' ? 'desc' : 'asc'

  return {
    value: name => values[name] ?? '',
    choose,
    type: (name, value) => {
      const next = { ...values, [name]: value }
      setValues(next)
      clearTimeout(typing.current)
      typing.current = setTimeout(() => ask(next), wait)
    },
    clear: () =>
      choose(
        Object.fromEntries(
          Object.keys(values)
            .filter(isNarrowing)
            .map(name => [name, '']),
        ),
      ),
    isFiltered: Object.entries(values).some(([name, value]) => isNarrowing(name) && value !== ''),
    loading,
    sort: {
      key: values[sortKey] || undefined,
      direction,
      toggle: key => {
        const turned = values[sortKey] === key && direction === 'asc' ? 'desc' : 'asc'
        const next = { ...values, [sortKey]: key, [sortDirection]: turned }
        // The question is on its way before the arrow turns.
        startTransition(() => setValues(next))
        ask(next, true)
      },
    },
  }

  function isNarrowing(name: string): boolean {
    return ![sortKey, sortDirection, 'per_page', ...looks].includes(name)
  }
}

function toTexts(filters: Filters): Record<string, string> {
  const texts = Object.entries(filters).map(([name, value]) => [name, String(value ?? '')])
  // The page belongs to the old question, not to the filters.
  return Object.fromEntries(texts.filter(([name]) => name !== 'page'))
}
