/*
 * Runs the calculator page, which switches between the list of estimates and the editor of one.
 * The page remembers just the id of the open estimate and looks the record up in the props at each
 * draw. The editor keeps its fields in a write form and the rows' keys in a state beside it, and
 * joins the two for drawing. An edit is split the same way on its way back, and saving sends the
 * form to the server.
 */
import { Head } from '@inertiajs/react'
import { Calculator, Plus, Save } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useBackStep } from '@/lib/wayBack'
import { EstimateEditor } from '@/projects/calculator/EstimateEditor'
import { EstimateList } from '@/projects/calculator/EstimateList'
import { NewEstimateDialog } from '@/projects/calculator/NewEstimateDialog'
import { estimateFields, keysOf, newKeys, withKeys, withoutKeys } from '@/projects/calculator/openEstimate'
import type { CostEstimateRecord } from '@/projects/model/estimates'
import { useWithWaiting } from '@/projects/page/withWaiting'
import { AppLayout } from '@/shell/AppLayout'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type ProjectCostCalculatorProps = {
  estimaciones?: CostEstimateRecord[]
  /** The one that a link leads to. */
  abierta?: number | null
}

export default function ProjectCostCalculator({ estimaciones = [], abierta }: ProjectCostCalculatorProps) {
  // The link's estimate is the initial value alone; from then on the user's choices decide, even
  // if the prop changes.
  const [openId, setOpenId] = useState(abierta)
  const [isAdding, setAdding] = useState(false)
  // An id that isn't in the list, or none at all, leaves this undefined and the page falls back to
  // the list.
  const open = estimaciones.find(({ id }) => id === openId)
  const add = {
    label: 'Nueva Estimación',
    icon: <Plus />,
    variant: 'outline',
    onClick: () => setAdding(true),
  } as const
  // The key remounts the editor for another estimate, so fields, row keys and notices don't leak
  // from one to the next. The creation dialog sits outside the switch because both views can open
  // it.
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

/**
 * What isn't saved yet stays on this device, and is there again when the estimate is opened. What colleagues save
 * meanwhile joins it.
 */
function OpenedEstimate({ estimate, add, onBack }: OpenedEstimateProps) {
  // One address for two uses: looking up what is waiting for this estimate, and saving it.
  const address = route('proyectos.calculadora.update', estimate.id)
  const form = useWriteForm(useWithWaiting(estimateFields(estimate), address), { of: estimate.id })
  // The initializer runs on mounting alone. Making keys at each draw would give the rows new
  // identities, and inputs would lose focus while typing.
  const [keys, setKeys] = useState(() => newKeys(form.fields))
  const [isTyping, setTyping] = useState(false)
  const [isFound, setFound] = useState(false)
  // The notice is for changes that were there before the first edit. With changed true and
  // isTyping false it turns on, and it stays on through later typing until the form is no longer
  // changed; changes that begin with typing never raise it. Setting state while drawing is allowed
  // here because the condition is false once the value has flipped, so it settles after one
  // repeat.
  if (isFound !== (form.changed && (isFound || !isTyping))) setFound(!isFound)
  useBackStep(true, onBack)
  const { fields, busy } = form
  const open = withKeys(fields, keys)
  const save = () =>
    form.send('PUT', address, {
      preserveScroll: true,
      failed: 'La estimación no se guardó',
      queuedAs: { title: `Estimación ${fields.nombre}` },
    })
  const isBlank = !fields.nombre.trim()
  // Gathers the messages of errors named after a field of the form. The set shows a text once even
  // if two fields share it.
  const complaints = new Set(
    Object.entries(form.errors).flatMap(([name, text]) => (name in fields ? text : [])),
  )
  return (
    <AppLayout
      header={
        <PageHeader
          {...HEADER}
          badge={<Badge icon={null}>{fields.nombre}</Badge>}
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
            <Button variant="outline" size="small" onClick={() => form.reset()}>
              Descartar
            </Button>
          </span>
        </Alert>
      )}
      {complaints.size > 0 && <Alert tone="warning">{[...complaints].join(' ')}</Alert>}
      <EstimateEditor
        estimate={open}
        onBack={onBack}
        onEdit={edit => {
          // Keys and fields must be taken from the same result: a row added or removed in one but
          // not the other would leave keys pointing at the wrong rows.
          const next = edit(open)
          // Set on the first edit and not cleared while the editor is mounted, which tells the
          // user's own typing from changes that were already waiting.
          setTyping(true)
          setKeys(keysOf(next))
          form.change(withoutKeys(next))
        }}
      />
    </AppLayout>
  )
}
