/*
 * Shows the call centre's automations as cards, each with its channel and description where it has
 * them. The list is read through useCentral after the page has opened, and the same object
 * supplies the loading state, the error and the reload. A dialog creates new automations and
 * reports a save back to that object; the cards themselves offer nothing to press.
 */
import { Plus, Workflow } from 'lucide-react'
import { useState } from 'react'
import { CentralEntryDialog } from '@/callcentre/frame/CentralEntryDialog'
import { CENTRAL_CARDS, CentralList, CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { DescriptionField, NameField } from '@/callcentre/frame/EntryFields'
import { readList } from '@/callcentre/frame/readList'
import { useCentral } from '@/callcentre/frame/useCentral'
import { AUTOMATION_CHANNELS, type CentralAutomation } from '@/callcentre/model/catalogues'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { Field, NativeSelect } from '@/ui/Field'

/**
 * A channel that the table doesn't know is shown by its raw value, so an automation on a new kind
 * of channel still gets a readable badge instead of an empty one.
 */
const channelName = (channel: string) =>
  AUTOMATION_CHANNELS.find(({ value }) => value === channel)?.label ?? channel

export default function CentralAutomationsPage() {
  // Here read says how to fetch the list and failed what to tell the user if that goes wrong. When
  // to read is left to useCentral.
  const central = useCentral('automatizaciones', {
    read: signal => readList<CentralAutomation>(route('admin.central.api.automations'), signal),
    failed: 'Error al cargar automatizaciones',
  })
  // No data yet counts as an empty list here, which hides the badge. CentralList is given central
  // too, so that it needn't take this 0 for a final answer.
  const automations = central.data ?? []
  const [isCreating, setCreating] = useState(false)
  // The dialog is mounted while isCreating is set. Closing and saving are separate calls: onClose
  // takes the dialog away, onSaved tells the central data.
  return (
    <CentralPage
      title="Automatizaciones"
      subtitle="Lo que la central hace por sí sola en cada canal"
      icon={<Workflow />}
      badge={
        automations.length > 0 && (
          <Badge>{counted(automations.length, 'automatización', 'automatizaciones')}</Badge>
        )
      }
      actions={[
        { label: 'Nueva Automatización', icon: <Plus />, onClick: () => setCreating(true) },
        refreshAction(central.reload, { busy: central.loading }),
      ]}
      error={central.error}
    >
      <CentralList
        of={central}
        count={automations.length}
        icon={Workflow}
        empty="No hay automatizaciones configuradas en xCALLY."
      >
        <ul className={CENTRAL_CARDS}>
          {automations.map(({ id, name, channel, description }) => (
            <li key={id} className="card flex min-w-0 flex-col gap-2 p-4">
              <div className="flex items-center gap-2">
                <Workflow className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                <h3 className="wrap-anywhere min-w-0 flex-1 font-semibold">{name}</h3>
                {channel && <Badge>{channelName(channel)}</Badge>}
              </div>
              {description && <p className="wrap-anywhere text-muted-foreground">{description}</p>}
            </li>
          ))}
        </ul>
      </CentralList>
      {isCreating && <NewAutomation onClose={() => setCreating(false)} onSaved={central.saved} />}
    </CentralPage>
  )
}

/**
 * A channel is set from the start, so one is sent even if the select is never touched. The keys of
 * start are the fields that the inputs change and under which their errors are looked up, so a new
 * input needs its key there as well.
 */
const NewAutomation = ({ onClose, onSaved }: { onClose: () => void; onSaved: () => void }) => (
  <CentralEntryDialog
    title="Nueva Automatización"
    of="automatización"
    start={{ name: '', channel: 'voice', description: '' }}
    url={route('admin.central.api.automations.store')}
    failed="Error al crear automatización"
    onClose={onClose}
    onSaved={onSaved}
  >
    {form => (
      <>
        <NameField {...form} />
        <Field label="Canal" error={form.errors.channel}>
          <NativeSelect
            options={AUTOMATION_CHANNELS}
            value={form.fields.channel}
            onChange={event => form.change({ channel: event.target.value })}
          />
        </Field>
        <DescriptionField label="Descripción" {...form} />
      </>
    )}
  </CentralEntryDialog>
)
