/*
 * Lets an agent say whose conversation this is, in one of three ways: detection by the server,
 * picking an existing merchant or company, or creating a company together with its contact. The
 * modules of the account decide which of the pickers is offered. Picking and creating go through
 * useTies, whereas detection makes its own call and hands the returned conversation to the inbox
 * state.
 */
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { channelOf, chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { useKnownClients } from '@/messaging/officialInbox/client/knownClients'
import { useModules } from '@/messaging/officialInbox/client/useModules'
import { useTies } from '@/messaging/officialInbox/client/useTies'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'
import { ComercioSearchInput } from '@/servicedesk/model/ComercioSearchInput'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { RecordPicker } from '@/ui/pickers/RecordPicker'
import { TabList } from '@/ui/Tabs'
import { toast } from '@/ui/toast'

type Mode = 'qpl' | 'crm'
type SectionProps = { conversacion: InboxConversation }

/** Says by hand whose conversation it is. */
export function ManualAssociationSection({ conversacion }: SectionProps) {
  const { tieneCRM, tieneQPL } = useModules()
  // Only the preference; it counts when both modules are there.
  const [chosen, setMode] = useState<Mode>('qpl')
  // With the CRM alone this gives 'crm', although chosen still says 'qpl'. That is why the rest
  // reads mode and never chosen.
  const mode = tieneQPL && tieneCRM ? chosen : tieneQPL ? 'qpl' : 'crm'
  const { tie, busy } = useTies(conversacion)
  // Begins anew once something was associated.
  const [round, setRound] = useState(0)

  // The body has to suit the current mode, since the action is derived from it: comercio_codigo
  // for a merchant, empresa_id for a company.
  const associate = async (body: Record<string, unknown>) => {
    const action = mode === 'qpl' ? 'asociar-comercio-manual' : 'asociar-empresa-crm-manual'
    const success = `${mode.toUpperCase()} asociado correctamente`
    if (await tie({ action, body, success, failed: 'Error al asociar' })) setRound(count => count + 1)
  }
  // The key remounts the pickers when the mode changes or a tie succeeds: "qpl 0" becomes "qpl 1",
  // and what was typed is gone. After a failure it stays the same, so the search survives. For a
  // merchant only a selection counts, which is why onChange does nothing.
  return (
    <section className="card flex flex-col gap-3 p-4" aria-busy={busy}>
      <DetectButton conversacion={conversacion} />
      {tieneCRM && tieneQPL && (
        <TabList
          value={mode}
          onChange={value => setMode(value as Mode)}
          stretch
          className="border-border border-b"
          items={[
            { value: 'qpl', label: 'Comercio' },
            { value: 'crm', label: 'Empresa CRM' },
          ]}
        />
      )}
      <fieldset key={`${mode} ${round}`} disabled={busy} className="flex min-w-0 flex-col gap-3">
        {mode === 'qpl' ? (
          <ComercioSearchInput
            onChange={() => undefined}
            onComercioSelect={merchant =>
              merchant && void associate({ comercio_codigo: merchant.codigo_comercio })
            }
          />
        ) : (
          <>
            <RecordPicker
              address={route('crm.deals.buscar-empresas')}
              none="Buscar empresa..."
              value=""
              onChange={id => id && void associate({ empresa_id: Number(id) })}
            />
            <NewCompany conversacion={conversacion} />
          </>
        )}
      </fieldset>
    </section>
  )
}

/**
 * Asks the server to find the customer by itself. It ends in one of three messages: an error,
 * nothing found, or detected.
 */
function DetectButton({ conversacion }: SectionProps) {
  const { changeConversation } = useInbox()
  const known = useKnownClients()
  const { busy, run } = useBusy<void>()
  const detect = () =>
    run(async () => {
      const url = route('whatsapp.chat-oficial.conversacion.detectar-contexto', {
        conversacion: conversacion.id,
      })
      type Reply = { contexto_encontrado?: boolean; conversacion: InboxConversation }
      const outcome = await judgedCall<Reply>('POST', url)
      if (outcome.kind !== 'recorded') return void toast.error('Error al detectar contexto automáticamente')
      // Finding nothing is a recorded answer too, so it gets a neutral message and leaves the
      // conversation untouched.
      if (!outcome.data.contexto_encontrado)
        return void toast.info('No se encontró contexto automático para este número')
      const found = outcome.data.conversacion
      // The inbox gets the server's conversation first, then the client's data is refreshed.
      // Success is announced only after both.
      changeConversation(found.id, channelOf(found), found)
      await known.refresh(conversacion)
      toast.success('Contexto detectado automáticamente')
    })
  return (
    <SubmitButton
      type="button"
      variant="outline"
      busy={busy}
      busyText="Detectando..."
      onClick={() => void detect()}
    >
      <Sparkles /> Detectar por el número
    </SubmitButton>
  )
}

/**
 * These keys serve as the form's fields, as the names in the request body and as the type of the
 * input helper's argument.
 */
const EMPTY = { nombre: '', nombre_contacto: '', cargo: '', email: '' }

/** A company that the CRM doesn't know yet, with the person who writes. */
function NewCompany({ conversacion }: SectionProps) {
  const { tie, busy } = useTies(conversacion)
  const [isOpen, setOpen] = useState(false)
  // The contact's name starts with what the conversation already knows, so often only the company
  // is left to type.
  const start = { ...EMPTY, nombre_contacto: conversacion.nombre_contacto ?? '' }
  const { fields, change, reset } = useWriteForm(start, {
    of: `empresa ${chatKey(conversacion)}`,
    isShown: isOpen,
  })
  // This return must stay below the hooks, which React needs in the same order on every render.
  if (!isOpen)
    return (
      <Button variant="ghost" className="self-start" onClick={() => setOpen(true)}>
        Crear empresa y contacto
      </Button>
    )

  const create = async () => {
    // The two required names are checked one at a time, so the agent sees one message per attempt.
    // Trimming is for the check only; the body carries the text as typed.
    if (!fields.nombre.trim()) return void toast.error('El nombre de la empresa es obligatorio')
    if (!fields.nombre_contacto.trim()) return void toast.error('El nombre del contacto es obligatorio')
    const isCreated = await tie({
      action: 'crear-empresa-crm-con-contacto',
      body: fields,
      success: 'Empresa y contacto creados y asociados correctamente',
      failed: 'Error al crear empresa y contacto',
    })
    // After a failure the form stays open with its text.
    if (!isCreated) return
    // This tie doesn't pass through associate, so the round above doesn't move and nothing
    // remounts the form. It has to close and clear itself.
    setOpen(false)
    reset()
  }
  const input = (name: keyof typeof EMPTY, type = 'text') => (
    <Input type={type} value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
  )
  // Cancelling only closes the form; reset is called nowhere but after a successful creation.
  return (
    <form
      className="flex flex-col gap-3"
      noValidate
      onSubmit={event => {
        event.preventDefault()
        void create()
      }}
    >
      <Field label="Nombre de la empresa" required>
        {input('nombre')}
      </Field>
      <Field label="Nombre del contacto" required>
        {input('nombre_contacto')}
      </Field>
      <Field label="Cargo">{input('cargo')}</Field>
      <Field label="Email">{input('email', 'email')}</Field>
      <div className="flex justify-end gap-2">
        <Button variant="outline" disabled={busy} onClick={() => setOpen(false)}>
          Cancelar
        </Button>
        <SubmitButton busy={busy} busyText="Creando...">
          Crear y asociar
        </SubmitButton>
      </div>
    </form>
  )
}
