import { type UIEvent, useState } from 'react'

const STEP = 60
/** In px: more entries stand there before the last one comes into sight. */
const AHEAD = 600

/**
 * How many entries of a long list are drawn: more as it is scrolled. All of 1,200 at once would hold a phone up for
 * a second. Tall entries need fewer of them.
 */
export function useGrowingList(step = STEP) {
  const [limit, setLimit] = useState(step)
  return {
    limit,
    restart: () => setLimit(step),
    onScroll: ({ currentTarget: list }: UIEvent<HTMLElement>) => {
      if (list.scrollHeight - list.scrollTop - list.clientHeight < AHEAD) setLimit(limit + step)
    },
  }
}
