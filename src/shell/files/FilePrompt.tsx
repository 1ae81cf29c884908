import { Upload } from 'lucide-react'
import type { ReactNode } from 'react'

/** What a zone for files says while it is empty. */
export function FilePrompt({ icon = <Upload />, hint }: { icon?: ReactNode; hint?: ReactNode }) {
  return (
    <>
      <span className="[&>svg]:size-5" aria-hidden>
        {icon}
      </span>
      <span>
        <span className="font-medium text-primary-ink">Clic para subir</span> o arrastra y suelta
      </span>
      {hint && <span className="text-xs">{hint}</span>}
    </>
  )
}
