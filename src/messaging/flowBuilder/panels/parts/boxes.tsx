import type { ReactNode } from 'react'
import { Words } from '@/messaging/flowBuilder/panels/parts/Words'

/** What the step will do, as it is set up now. */
export function Preview({ title = 'Vista previa', children }: { title?: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-1 rounded-md bg-muted p-3 text-sm" aria-label={title}>
      <h4 className="font-medium text-muted-foreground text-xs">{title}</h4>
      {children}
    </section>
  )
}

/** One line of a preview. */
export function Line({ label, children }: { label?: string; children?: string }) {
  return (
    <p className="break-words">
      {label && <span className="text-muted-foreground">{label} </span>}
      <Words>{children ?? ''}</Words>
    </p>
  )
}

/** The variables that later steps can read, with an example of each or with what it says. */
export function Outputs({ title, rows }: { title?: string; rows: [name: string, sample: string][] }) {
  return (
    <Preview title={title ?? 'Variables de salida'}>
      {rows.map(([name, sample]) => (
        <Line key={name}>{`{{${name}}} → ${sample}`}</Line>
      ))}
    </Preview>
  )
}

export function Note({ title, children }: { title?: string; children: string }) {
  return (
    <p className="rounded-md border border-border px-3 py-2 text-muted-foreground text-xs">
      {title && <strong className="block text-foreground">{title}</strong>}
      <Words>{children}</Words>
    </p>
  )
}
