/*
 * Draws one numbered step of a setup guide, with an optional outside link and an optional note. It
 * renders a list item, so it belongs inside a list, and the caller gives the number.
 */
import { ExternalLink } from 'lucide-react'
import { Alert } from '@/ui/Alert'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * url and nota each bring their own block, left out when empty. urlLabel has an effect only
 * together with url.
 */
type SetupStepCardProps = {
  paso: number
  titulo: string
  descripcion: string
  url?: string
  urlLabel?: string
  nota?: string
}

/** One step of the instructions. */
export const SetupStepCard = ({
  paso,
  titulo,
  descripcion,
  url,
  urlLabel = 'Ver más',
  nota,
}: SetupStepCardProps) => (
  <li className="flex gap-3">
    <span className="flex size-7 shrink-0 items-center justify-center rounded-full bg-primary-soft font-semibold text-primary-ink">
      {paso}
    </span>
    <div className="flex min-w-0 flex-1 flex-col gap-1">
      <p className="font-medium">{titulo}</p>
      <p className="text-muted-foreground text-sm">{descripcion}</p>
      {url && (
        <OutsideLink address={url}>
          {urlLabel} <ExternalLink className="inline size-3.5" aria-hidden />
        </OutsideLink>
      )}
      {nota && (
        <Alert className="mt-1">
          <span className="text-sm">{nota}</span>
        </Alert>
      )}
    </div>
  </li>
)
