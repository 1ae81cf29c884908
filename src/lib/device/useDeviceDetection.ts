import { useMediaQuery, useWidthClass } from '@/lib/useMediaQuery'

type ScreenSize = 'mobile' | 'tablet' | 'desktop'
type Orientation = 'portrait' | 'landscape'

const SCREEN_SIZE = { narrow: 'mobile', medium: 'tablet', wide: 'desktop' } as const

/** The kind of screen by its width, current while the window changes. Exactly one of the three flags is true. */
export function useDeviceDetection() {
  const screenSize: ScreenSize = SCREEN_SIZE[useWidthClass()]
  const orientation: Orientation = useMediaQuery('(orientation: portrait)') ? 'portrait' : 'landscape'
  return {
    isMobile: screenSize === 'mobile',
    isTablet: screenSize === 'tablet',
    isDesktop: screenSize === 'desktop',
    screenSize,
    orientation,
  }
}
