import { Ban } from 'lucide-react'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'

type NoChatProps = { title: string; description: string }

/** For customers whose company, or the one that serves them, has switched the chat off. */
export const NoChat = ({ title, description }: NoChatProps) => (
  <>
    <header>
      <h1 className="font-semibold text-xl">{title}</h1>
      <p className="text-muted-foreground">Comunicación directa con soporte</p>
    </header>
    <Card>
      <EmptyState icon={Ban} title="Chat no disponible" description={description} />
    </Card>
  </>
)
