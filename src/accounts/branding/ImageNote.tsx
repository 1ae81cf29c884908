/** What an image is for, and where the one in use lies. */
export function ImageNote({ text, path }: { text?: string; path?: string | null }) {
  return (
    <>
      {text && <p>{text}</p>}
      {path && (
        <p className="mt-1 truncate font-mono text-2xs" title={path}>
          {path}
        </p>
      )}
    </>
  )
}
