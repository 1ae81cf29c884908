import clsx from 'clsx'
import { UnsentText } from '@/messaging/engine/composer/UnsentText'

type TakenOverProps = {
  /** The colleague's name. */
  name?: string
  /** What was being written here. */
  text: string
}

/** In the composer's place once a colleague answers. */
export const TakenOver = ({ name, text }: TakenOverProps) => (
  <div className={clsx('border-border border-t bg-card px-4 py-3', text && 'foot-tools')}>
    <p role="status" className="text-muted-foreground">
      {name || 'Otro agente'} atiende ahora esta conversación.
    </p>
    <UnsentText text={text} />
  </div>
)
