/*
 * True below 768 pixels of width; at exactly 768 it is false.
 */
import { useMediaQuery } from '@/lib/useMediaQuery'

export function useIsMobileViewport(): boolean {
  return useMediaQuery('(width < 768px)')
}
