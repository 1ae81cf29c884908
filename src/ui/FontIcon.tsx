import { useEffect, useState } from 'react'

/**
 * An icon that somebody chose by its classes: `fas fa-home`, or `fa fa-home` as older records have it. The font comes
 * with the first one that is shown.
 */
export function FontIcon({ name }: { name: string }) {
  const [isThere, setThere] = useState(false)
  useEffect(() => {
    void Promise.all([
      import('@fortawesome/fontawesome-free/css/all.min.css'),
      import('@fortawesome/fontawesome-free/css/v4-shims.min.css'),
    ]).then(
      () => setThere(true),
      () => undefined,
    )
  }, [])
  return <i className={isThere ? name : undefined} aria-hidden />
}
