import { Head } from '@inertiajs/react'
import { Calculator, Plus, Save } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { EstimateEditor } from '@/projects/calculator/EstimateEditor'
import { EstimateList } from '@/projects/calculator/EstimateList'
import { NewEstimateDialog } from '@/projects/calculator/NewEstimateDialog'
import { type OpenEstimate, opened, sentEstimate } from '@/projects/calculator/openEstimate'
import type { CostEstimateRecord } from '@/projects/model/estimates'
import { AppLayout } from '@/shell/AppLayout'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { useBackStep } from '@/shell/frame/useBackStep'
import { PageHeader } from '@/shell/PageHeader'
import { draftKey, dropDraft } from '@/shell/visits/keptDraft'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type ProjectCostCalculatorProps = {
  estimaciones?: CostEstimateRecord[]
  /** The one that a link leads to. */
  abierta?: number | null
}

export default function ProjectCostCalculator({ estimaciones = [], abierta }: ProjectCostCalculatorProps) {
  const [openId, setOpenId] = useState(abierta)
  const [isAdding, setAdding] = useState(false)
  const open = estimaciones.find(({ id }) => id === openId)
  const add = {
    label: 'Nueva Estimación',
    icon: <Plus />,
    variant: 'outline',
    onClick: () => setAdding(true),
  } as const
  return (
    <>
      <Head title="Calculadora de Proyectos" />
      {open ? (
        <OpenedEstimate key={open.id} estimate={open} add={add} onBack={() => setOpenId(null)} />
      ) : (
        <AppLayout header={<PageHeader {...HEADER} actions={[add]} />}>
          <EstimateList estimaciones={estimaciones} onSelect={({ id }) => setOpenId(id)} />
        </AppLayout>
      )}
      <NewEstimateDialog open={isAdding} onClose={() => setAdding(false)} />
    </>
  )
}

const HEADER = {
  title: 'Calculadora de Proyectos',
  subtitle: 'Estima costos de personal, infraestructura e implementación',
  icon: <Calculator />,
}

type Add = { label: string; icon: ReactNode; variant: 'outline'; onClick: () => void }
type OpenedEstimateProps = { estimate: CostEstimateRecord; add: Add; onBack: () => void }

/** A copy to work on. What isn't saved yet stays on this device, and is there again when the estimate is opened. */
function OpenedEstimate({ estimate, add, onBack }: OpenedEstimateProps) {
  const place = draftKey('estimacion', estimate.id)
  const [copy, setCopy] = useState(() => opened(estimate))
  const [isChanged, setChanged] = useState(false)
  const [isFound, setFound] = useState(false)
  const { busy, run } = useBusy<void>()
  useBackStep(true, onBack)
  useKeptDraft<OpenEstimate>(place, copy, isChanged, earlier => {
    setCopy(earlier)
    setChanged(true)
    setFound(true)
  })
  const save = () =>
    run(async () => {
      const outcome = await write(
        'PUT',
        route('proyectos.calculadora.update', copy.id),
        sentEstimate(copy) as never,
        { preserveScroll: true, queuedAs: { title: `Estimación ${copy.nombre}` } },
      )
      if (!isDone(outcome)) return
      dropDraft(place)
      setChanged(false)
      setFound(false)
    })
  const discard = () => {
    dropDraft(place)
    setCopy(opened(estimate))
    setChanged(false)
    setFound(false)
  }
  const isBlank = !copy.nombre.trim()
  return (
    <AppLayout
      header={
        <PageHeader
          {...HEADER}
          badge={<Badge icon={null}>{copy.nombre}</Badge>}
          actions={[
            { label: 'Guardar', icon: <Save />, onClick: () => void save(), disabled: busy || isBlank },
            add,
          ]}
        />
      }
    >
      {isFound && (
        <Alert>
          <span className="flex flex-wrap items-center justify-between gap-2">
            Hay cambios que todavía no guardaste: sigues donde quedaste.
            <Button variant="outline" size="small" onClick={discard}>
              Descartar
            </Button>
          </span>
        </Alert>
      )}
      <EstimateEditor
        estimate={copy}
        onBack={onBack}
        onEdit={edit => {
          setCopy(edit)
          setChanged(true)
        }}
      />
    </AppLayout>
  )
}
