/** Fades in beside a form's button after it was saved. */
export function SavedNote({ shown, children }: { shown: boolean; children: string }) {
  return (
    <p role="status" className="text-muted-foreground">
      {shown && <span className="transition-opacity duration-300 starting:opacity-0">{children}</span>}
    </p>
  )
}
