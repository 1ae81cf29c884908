import { Share2 } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { useHaptics } from '@/lib/device/useHaptics'
import { useShare } from '@/lib/device/useShare'
import { Button } from '@/ui/Button'

type ShareButtonProps = Omit<ComponentProps<typeof Button>, 'onClick'> & {
  title?: string
  text?: string
  url?: string
}

/** Shares the page: a press offers its title, a text and its address to other applications. */
export function ShareButton({ title, text, url, variant = 'outline', size, ...rest }: ShareButtonProps) {
  const { isDesktop } = useDeviceDetection()
  const { buttonPress } = useHaptics()
  const { share } = useShare()

  const sharePage = () => {
    void buttonPress()
    void share({
      title: title || document.title,
      text,
      url: url || window.location.href,
      dialogTitle: 'Compartir',
    })
  }

  return (
    <Button
      variant={variant}
      size={size ?? (isDesktop ? 'default' : 'icon')}
      title={title || 'Compartir'}
      onClick={sharePage}
      {...rest}
    >
      <Share2 aria-hidden />
      <span className={isDesktop ? undefined : 'sr-only'}>Compartir</span>
    </Button>
  )
}
