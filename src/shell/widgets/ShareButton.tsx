/*
 * Hands a page to the device's share function, either through a hook for callers with a control of
 * their own or through a ready button. The button passes its page data to the hook and uses the
 * function it gets back as its click handler.
 */
import { Share2 } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useHaptics } from '@/lib/device/useHaptics'
import { useShare } from '@/lib/device/useShare'
import { Button } from '@/ui/Button'

export type SharedPage = { title?: string; text?: string; url?: string }
type ShareButtonProps = Omit<ComponentProps<typeof Button>, 'onClick'> & SharedPage

/** Offers a page's title, a text and its address to other applications. */
export function useSharePage({ title, text, url }: SharedPage): () => void {
  const { buttonPress } = useHaptics()
  const { share } = useShare()
  // The page's own title and address are read when this function runs, not at render, so they fit
  // the page shown at the click. An empty string falls back to them just as a missing value does.
  return () => {
    void buttonPress()
    void share({
      title: title || document.title,
      text,
      url: url || window.location.href,
      dialogTitle: 'Compartir',
    })
  }
}

export function ShareButton({ title, text, url, variant = 'outline', ...rest }: ShareButtonProps) {
  const { isDesktop } = useDeviceDetection()
  // size is taken out of the rest because the label depends on it too: at icon size the text is
  // hidden from view but stays readable for screen readers.
  const { size = isDesktop ? 'default' : 'icon', ...others } = rest
  const sharePage = useSharePage({ title, text, url })
  return (
    <Button variant={variant} size={size} title={title || 'Compartir'} onClick={sharePage} {...others}>
      <Share2 aria-hidden />
      <span className={size === 'icon' ? 'sr-only' : undefined}>Compartir</span>
    </Button>
  )
}
