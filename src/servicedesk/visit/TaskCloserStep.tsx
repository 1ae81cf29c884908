import { SquareCheckBig } from 'lucide-react'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { StepBar } from '@/shell/visits/StepBar'
import { useKeptPages } from '@/shell/visits/useKeptPages'
import { Button, ButtonLink } from '@/ui/Button'

type TaskCloserStepProps = {
  tarea: number
  /** Until then the page is only kept ready: the merchant may be in a basement. */
  isOnSite: boolean
  isRefused: boolean
}

/** Leads from a field task to the page that closes it. */
export function TaskCloserStep({ tarea, isOnSite, isRefused }: TaskCloserStepProps) {
  const address = route('qpl.mi-panel.mis-tareas.cierre', isRefused ? { tarea, corregir: 1 } : tarea)
  const { isOnline } = useNetworkInfo()
  const kept = useKeptPages([address], isOnline)
  if (!isOnSite && !isRefused) return null
  const content = (
    <>
      <SquareCheckBig aria-hidden />
      {isRefused ? 'Corregir el cierre' : 'Cerrar visita'}
    </>
  )
  return (
    <StepBar>
      {isOnline || kept.has(address) ? (
        <ButtonLink href={address}>{content}</ButtonLink>
      ) : (
        <Button disabled title="Necesita conexión">
          {content}
        </Button>
      )}
    </StepBar>
  )
}
