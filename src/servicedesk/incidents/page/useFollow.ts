import { useEffect, useEffectEvent, useState } from 'react'

/** Asks again whenever a mark of the record's changes: what hangs from it may have changed too. */
export function useFollow(mark: string | number | undefined, reload: () => void): void {
  const [seen, setSeen] = useState(mark)
  const again = useEffectEvent(() => {
    setSeen(mark)
    reload()
  })
  useEffect(() => {
    if (mark !== seen) again()
  }, [mark, seen])
}
