/*
 * Draws the logo of a channel as inline SVG, from a table that pairs a text colour class with the
 * shapes. The shapes paint with `currentColor`, so the class on the svg element tints them, and
 * leaving that class out lets them take the colour of the surrounding text.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { Channel } from '@/messaging/model/officialInbox'

/**
 * Typed by Channel, so a channel without a logo fails to compile. The shapes must be drawn for the
 * 24 by 24 view box of the svg below.
 */
const LOGOS: Record<Channel, [color: string, drawing: ReactNode]> = {
  whatsapp: [
    'text-success',
    <>
      <path
        key="bubble"
        d="M12 3.2a8.7 8.7 0 0 0-7.5 13.2L3.3 20.7l4.4-1.2A8.7 8.7 0 1 0 12 3.2Z"
        fill="none"
        stroke="currentColor"
        strokeWidth="1.8"
        strokeLinejoin="round"
      />
      <path
        key="phone"
        d="M9.2 7.6c-.9.5-1.4 1.4-1.1 2.6.7 2.9 2.9 5.1 5.7 5.8 1.2.3 2.2-.2 2.6-1.2l.1-.7-2.3-1.2-1 1c-1.4-.6-2.4-1.6-3-3l1-1-1.2-2.3Z"
        fill="currentColor"
      />
    </>,
  ],
  messenger: [
    'text-info',
    <path
      key="bolt"
      fillRule="evenodd"
      d="M12 3c-5.1 0-9 3.7-9 8.5 0 2.6 1.1 4.8 3 6.3V21l2.9-1.6c1 .3 2 .4 3.1.4 5.1 0 9-3.6 9-8.3S17.1 3 12 3Zm-5.3 10.9 4-4.2 2.2 2 3.9-2-3.6 4-2.3-2-4.2 2.2Z"
      fill="currentColor"
    />,
  ],
  instagram: [
    'text-[#e4405f]',
    <g key="camera" fill="none" stroke="currentColor" strokeWidth="2">
      <rect x="3.5" y="3.5" width="17" height="17" rx="5" />
      <circle cx="12" cy="12" r="4" />
      <circle cx="17" cy="7" r=".6" fill="currentColor" />
    </g>,
  ],
}

/**
 * No size is set here, so `className` has to bring one, such as "size-3.5", where the surroundings
 * don't set it.
 */
type ChannelLogoProps = { canal: Channel; className?: string; plain?: boolean }

/** In the channel's own colour, unless it is to be `plain`. */
export function ChannelLogo({ canal, className, plain }: ChannelLogoProps) {
  const [color, drawing] = LOGOS[canal]
  return (
    <svg viewBox="0 0 24 24" className={clsx('shrink-0', !plain && color, className)} aria-hidden="true">
      {drawing}
    </svg>
  )
}
