/*
 * Lists technicians with their active tickets and those resolved in the last seven days. It only
 * displays: the figures and the order of the rows come from the caller, and an empty list gives a
 * sentence instead.
 */
import { Users } from 'lucide-react'
import { CardTitle } from '@/fieldservice/tickets/DashboardLoadingCard'
import { Card } from '@/ui/Card'

export type TecnicoResumen = {
  /**
   * Serves as the row's key, so it has to be unique within the list; two technicians may share a
   * name.
   */
  id: number
  name: string
  tickets_activos: number
  tickets_resueltos_semana: number
}

export function RendimientoTecnicosCard({ tecnicos }: { tecnicos: TecnicoResumen[] }) {
  return (
    <Card title={<CardTitle icon={<Users />}>Rendimiento de Técnicos</CardTitle>} className="p-0!">
      {tecnicos.length === 0 ? (
        <p className="p-4 text-muted-foreground">No hay técnicos con tickets asignados</p>
      ) : (
        <ul className="divide-y divide-border">
          {tecnicos.map(({ id, name, tickets_activos, tickets_resueltos_semana }) => (
            <li key={id} className="px-4 py-2.5">
              <p className="font-medium">{name}</p>
              <p className="text-muted-foreground text-xs tabular-nums">
                {tickets_activos} activos • {tickets_resueltos_semana} resueltos (7 días)
              </p>
            </li>
          ))}
        </ul>
      )}
    </Card>
  )
}
