/*
 * Draws a short, read-only digest of a step. `linesOf` picks the lines by `tipo`: some types have
 * their own layout, and the rest fall back to the first entries of their configuration. Values are
 * read through `textOf`, and missing ones leave out their line.
 */
import type { ReactNode } from 'react'
import { textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { buttonsOf } from '@/messaging/model/flowLinks'
import type { FlowNode } from '@/messaging/model/flows'
import { Badge } from '@/ui/Badge'

/**
 * The dots come on top of the limit: with `most` at 80, a text of 81 characters becomes 83 long,
 * while one of exactly 80 stays whole.
 */
const cut = (text: string, most: number) => (text.length > most ? `${text.slice(0, most)}...` : text)

const Code = ({ children }: { children: ReactNode }) => (
  <code className="break-all rounded-sm bg-muted px-1">{children}</code>
)
/**
 * An empty text is returned as it is, which React draws as nothing, so no empty box appears.
 */
const Said = ({ children }: { children: string }) =>
  children && <p className="whitespace-pre-wrap break-words rounded-md bg-muted p-3">{children}</p>

/** What a step does, in a few lines. */
export function NodeSummary({ nodo }: { nodo: Pick<FlowNode, 'tipo'> & Partial<FlowNode> }) {
  return <div className="flex flex-col gap-2 text-sm">{linesOf(nodo)}</div>
}

/**
 * The configuration may be absent; the empty default lets each case read its fields without a
 * check.
 */
function linesOf({ tipo, configuracion: config = {} }: Pick<FlowNode, 'tipo'> & Partial<FlowNode>) {
  const text = (name: string) => textOf(config[name])
  switch (tipo) {
    case 'mensaje_simple':
      return (
        <>
          <Said>{cut(text('mensaje') || text('texto'), 120)}</Said>
          {Number(config.delay_segundos) > 0 && <p>⏱️ Delay: {text('delay_segundos')}s</p>}
        </>
      )
    case 'mensaje_interactivo_botones':
      return (
        <>
          <Said>{cut(text('texto'), 80)}</Said>
          <p className="flex flex-wrap gap-1.5">
            {buttonsOf(config).map(({ valor, texto }) => (
              <Badge key={valor}>{texto}</Badge>
            ))}
          </p>
        </>
      )
    case 'esperar_respuesta':
      return (
        <>
          <Said>{cut(text('mensaje'), 80)}</Said>
          {text('variable') && (
            <p>
              💾 Variable: <Code>{text('variable')}</Code>
            </p>
          )}
        </>
      )
    // Each label in lower case is also the name of its field: 'Operador' reads `operador`.
    // Changing a label therefore changes what is read.
    case 'condicion':
      return (
        <>
          {['Variable', 'Operador', 'Valor']
            .map(label => [label, label.toLowerCase()] as const)
            .map(
              ([label, name]) =>
                text(name) && (
                  <p key={name}>
                    {label}: <Code>{text(name)}</Code>
                  </p>
                ),
            )}
        </>
      )
    default: {
      // Five entries give three lines and '... y 2 más'. `JSON.stringify` gives undefined for an
      // undefined value, hence the fallback to an empty text before the cut to 40 characters.
      const entries = Object.entries(config)
      return (
        <>
          {entries.slice(0, 3).map(([name, value]) => (
            <p key={name} className="break-words">
              <strong>{name}:</strong>{' '}
              {(typeof value === 'string' ? value : (JSON.stringify(value) ?? '')).slice(0, 40)}
            </p>
          ))}
          {entries.length > 3 && <p className="text-muted-foreground">... y {entries.length - 3} más</p>}
        </>
      )
    }
  }
}
