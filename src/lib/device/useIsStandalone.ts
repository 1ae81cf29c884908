import { useMediaQuery } from '@/lib/useMediaQuery'

const OWN_WINDOW = '(display-mode: standalone), (display-mode: fullscreen), (display-mode: minimal-ui)'

/** Whether the client runs as an installed application, in a window without the browser's controls. */
export function useIsStandalone(): boolean {
  const inOwnWindow = useMediaQuery(OWN_WINDOW)
  const onAppleHomeScreen = (navigator as { standalone?: boolean }).standalone === true
  return inOwnWindow || onAppleHomeScreen
}
