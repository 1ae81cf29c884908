import { Card } from '@/ui/Card'

/** A card for a text that may be missing. */
export const TextCard = ({ title, text }: { title: string; text?: string | null }) =>
  text ? (
    <Card title={title}>
      <p className="wrap-anywhere whitespace-pre-line text-muted-foreground">{text}</p>
    </Card>
  ) : null
