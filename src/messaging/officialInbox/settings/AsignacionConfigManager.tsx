/*
 * Loads the auto-assignment rules and hands them to the tabs that edit them, together with the
 * lookup's own `change` and `reload`, so a saved rule ends up in the same reply that was loaded.
 * The statistics button beside the title works apart from that: it fetches the load of the agents
 * on each press and shows it in a dialog.
 */
import { ChartColumn } from 'lucide-react'
import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import { useLookup } from '@/lib/useLookup'
import type { AgentLoad } from '@/messaging/model/autoAssignment'
import { AssignmentStatistics } from '@/messaging/officialInbox/settings/AssignmentStatistics'
import { AssignmentTabs, type RulesReply } from '@/messaging/officialInbox/settings/AssignmentTabs'
import { useBusy } from '@/shell/forms/useBusy'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Looked } from '@/ui/Looked'
import { toast } from '@/ui/toast'

export type ModuleConfig = { crm_enabled?: boolean; qpl_enabled?: boolean }

/** The rules by which new conversations find an agent. Until they are known nothing can be saved over them. */
export function AsignacionConfigManager({ moduleConfig }: { moduleConfig: ModuleConfig }) {
  const lookup = useLookup<RulesReply>(route('whatsapp.chat-oficial.asignacion-config.index'))
  const { error, change, reload } = lookup
  // Tied to `error`, so a failure is announced when it appears and not again on each render.
  useEffect(() => {
    if (error) toast.error('Error al cargar configuraciones de asignación')
  }, [error])
  return (
    <Card title="Configuración de Auto-asignación" action={<StatisticsButton />}>
      <p className="mb-3 text-muted-foreground">
        Define cómo se asignan automáticamente las conversaciones de WhatsApp
      </p>
      <Looked of={lookup}>
        {reply => (
          <AssignmentTabs reply={reply} moduleConfig={moduleConfig} onChange={change} onReload={reload} />
        )}
      </Looked>
    </Card>
  )
}

function StatisticsButton() {
  const [rows, setRows] = useState<AgentLoad[]>([])
  const [isOpen, setOpen] = useState(false)
  const { busy, run } = useBusy<void>()
  const load = () =>
    run(async () => {
      // A failure ends in a toast: the dialog isn't opened, and the rows of an earlier load stay
      // as they were.
      try {
        const url = route('whatsapp.chat-oficial.asignacion-config.estadisticas')
        const { estadisticas } = await call<{ estadisticas?: AgentLoad[] }>('GET', url)
        // A reply without the list counts as an empty one, for which the table has its own notice.
        setRows(estadisticas ?? [])
        // Opened only once the new rows are set, so the dialog doesn't come up with the figures of
        // the last press.
        setOpen(true)
      } catch {
        toast.error('Error al cargar estadísticas')
      }
    })
  return (
    <>
      <Button variant="outline" size="small" aria-busy={busy} onClick={() => void load()}>
        <ChartColumn /> Ver estadísticas
      </Button>
      <AssignmentStatistics rows={rows} open={isOpen} onOpenChange={setOpen} />
    </>
  )
}
