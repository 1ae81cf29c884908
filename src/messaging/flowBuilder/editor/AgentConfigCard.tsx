/*
 * Shows the agent settings of a flow for reading only: the instructions, cut after four lines, the
 * temperature, the token limit and the number of tools.
 */
import { Cpu } from 'lucide-react'
import { counted } from '@/lib/format'
import type { FlowRecord } from '@/messaging/model/flows'
import { Badge } from '@/ui/Badge'

/** How the AI agent of a flow is set up. */
export function AgentConfigCard({ flujo }: { flujo: Partial<FlowRecord> }) {
  // Any of these may be absent. Temperature and tokens fall back to 0.3 and 1024 only on null or
  // undefined, so a temperature of 0 is shown as 0. Empty instructions are left out, while an
  // empty list of tools still gets its badge, with a count of zero.
  const { ia_instrucciones, ia_temperatura, ia_max_tokens, ia_herramientas } = flujo
  return (
    <section className="card flex flex-col gap-3 p-4">
      <h3 className="flex items-center gap-2 font-semibold">
        <Cpu className="size-4" aria-hidden /> Configuración del Agente IA
      </h3>
      <div className="rounded-md border border-border border-dashed p-3 text-center">
        <p className="font-medium">Editor de Agente IA</p>
        <p className="text-muted-foreground text-sm">
          Aquí se configurarán las instrucciones, herramientas y comportamiento del agente IA.
        </p>
      </div>
      {ia_instrucciones && (
        <div className="rounded-md border border-border p-3 text-sm">
          <p className="font-medium">Instrucciones actuales:</p>
          <p className="line-clamp-4 whitespace-pre-wrap">{ia_instrucciones}</p>
        </div>
      )}
      <p className="flex flex-wrap gap-1.5">
        <Badge>🌡️ Temperatura: {ia_temperatura ?? 0.3}</Badge>
        <Badge>📊 Tokens: {ia_max_tokens ?? 1024}</Badge>
        {ia_herramientas && <Badge>🔧 {counted(ia_herramientas.length, 'herramienta')}</Badge>}
      </p>
    </section>
  )
}
