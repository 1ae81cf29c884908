/** The colour of an option, before its label. */
export const ColorDot = ({ color }: { color: string }) => (
  <span
    className="mr-2 inline-block size-2.5 shrink-0 rounded-full"
    style={{ backgroundColor: color }}
    aria-hidden
  />
)
