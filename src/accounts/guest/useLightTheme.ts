import { useLayoutEffect } from 'react'

/** Shows a page light, whatever the person chose, and gives the dark theme back on leaving. */
export function useLightTheme(): void {
  useLayoutEffect(() => {
    const { classList } = document.documentElement
    if (!classList.contains('dark')) return
    classList.remove('dark')
    return () => classList.add('dark')
  }, [])
}
