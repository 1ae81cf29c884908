import { type ReactNode, useEffect, useRef, useState } from 'react'
import { faceWidth } from '@/hr/credentials/IdCardFace'
import type { CardDesign } from '@/hr/model/cards'

/**
 * Shows a card's faces as large as they are, or smaller where a phone has less room. They are shrunk as a picture: pictures
 * and prints that are drawn from them break their lines where they always do.
 */
export function FittedCard({ design, children }: { design: CardDesign; children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null)
  const card = useRef<HTMLDivElement>(null)
  const width = faceWidth(design)
  const [size, setSize] = useState<{ scale: number; height: number }>()
  useEffect(() => {
    const fit = () => {
      const scale = Math.min(1, place.current!.clientWidth / width)
      const height = card.current!.offsetHeight * scale
      // A batch draws hundreds of cards, all of one size.
      setSize(now => (now?.scale === scale && now.height === height ? now : { scale, height }))
    }
    const observer = new ResizeObserver(fit)
    observer.observe(place.current!)
    observer.observe(card.current!)
    return () => observer.disconnect()
  }, [width])
  return (
    <div ref={place} className="max-w-full" style={{ width, height: size?.height }}>
      <div ref={card} className="w-fit origin-top-left" style={size && { scale: size.scale }}>
        {children}
      </div>
    </div>
  )
}
