import { X } from 'lucide-react'

type ChatErrorProps = { error: string | null; onCerrar: () => void }

/** Where there is no composer: at the foot of the whole chat. */
export const FootChatError = (props: ChatErrorProps) => (
  <div className="absolute inset-x-0 bottom-0">
    <ChatError {...props} />
  </div>
)

/** The last failure. In a column it stands on what comes after it, such as the composer, and covers none of that. */
export function ChatError({ error, onCerrar }: ChatErrorProps) {
  if (!error) return null
  return (
    <div className="relative h-0 shrink-0">
      <div className="pointer-events-none absolute inset-x-4 bottom-3 z-10 flex justify-center">
        <p
          role="alert"
          className="flex items-center gap-1 rounded-md bg-error-fill py-1.5 pr-1.5 pl-4 text-sm text-white shadow-lg"
        >
          {error}
          <button
            type="button"
            aria-label="Cerrar aviso"
            onClick={onCerrar}
            className="pointer-events-auto flex size-7 items-center justify-center rounded-sm hover:bg-white/20"
          >
            <X className="size-4" aria-hidden />
          </button>
        </p>
      </div>
    </div>
  )
}
