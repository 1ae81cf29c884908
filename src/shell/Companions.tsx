import { type ComponentType, lazy, Suspense, useEffect, useState } from 'react'

/** What areas keep beside every staff screen: a chat bubble, a softphone. They load once the screen stands. */
const companions = Object.entries(
  import.meta.glob<{ default: ComponentType }>('../*/**/*.companion.tsx'),
).map(([file, load]) => ({ file, Companion: lazy(load) }))

export function Companions() {
  const [ready, setReady] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), 500)
    return () => clearTimeout(timer)
  }, [])
  if (!ready) return null
  return companions.map(({ file, Companion }) => (
    <Suspense key={file} fallback={null}>
      <Companion />
    </Suspense>
  ))
}
