/** The height that the frame of a portal leaves to a screen that scrolls by itself: less its margins, and its bar on phones. */
export const WHOLE_PAGE =
  'h-[calc(100dvh-var(--banner)-3rem)] max-phone:h-[calc(100dvh-var(--banner)-5.5rem)]'
