/** A text in which `**words**` are bold and `{{references}}` look like code. */
export function Words({ children }: { children: string }) {
  return children.split(/(\*\*.+?\*\*|\{\{.*?\}\})/g).map((part, place) => {
    if (part.startsWith('**')) return <strong key={place}>{part.slice(2, -2)}</strong>
    if (!part.startsWith('{{')) return part
    return (
      <code key={place} className="rounded-sm bg-muted px-1 text-[0.9em] text-foreground">
        {part}
      </code>
    )
  })
}
