/*
 * Holds the form in which a proposal is written, for new ones and for those being edited.
 * `useWriteForm` keeps the fields and sends them, while `useProposalText` works on the same fields
 * through `change` to fill in a template, convert a file or take over typed text. The content is
 * either a document or rich text, and the document takes precedence on the screen. Saving first
 * settles which deal is meant, then sends or queues the proposal; once it is queued, a notice
 * takes the place of the form.
 */
import { Eraser, FileUp, Sparkles } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Proposal, ProposalDocument } from '@/crm/model/proposals'
import { DocumentView } from '@/crm/proposals/DocumentView'
import { dealToSend, type OfferedDeal } from '@/crm/proposals/dealToSend'
import { amountOf, type ProposalFields, startOf } from '@/crm/proposals/proposalFields'
import { storePicture } from '@/crm/proposals/storePicture'
import { TEXT_LOOK } from '@/crm/proposals/textLook'
import { useAlertModal } from '@/crm/proposals/useAlertModal'
import { useProposalText } from '@/crm/proposals/useProposalText'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { AmountInput } from '@/ui/AmountInput'
import { Button, ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { RichText } from '@/ui/RichText'
import { appToast } from '@/ui/toast'

/** What can be put in the place of written text. */
const DOCUMENTS = '.docx,.pdf,.txt'

type ProposalFormProps = {
  deals: readonly OfferedDeal[]
  /** A draft to go on with. */
  proposal?: Proposal
  /**
   * The document that the server holds for the proposal. It counts only as long as the form's
   * `documento_id` is set.
   */
  documento?: ProposalDocument | null
  submitText: string
  cancelHref: string
}

/**
 * `proposal` decides between the two uses: with it the form updates that record, without it the
 * form creates one and may fill in a template on its own at the start.
 */
export function ProposalForm({ deals, proposal, documento, submitText, cancelHref }: ProposalFormProps) {
  const form = useWriteForm<ProposalFields>(() => startOf(deals, proposal), {
    isEdit: proposal !== undefined,
  })
  const { fields, errors, change } = form
  // Deals have numbers as ids and the field holds text, so deal 12 is found by '12'. While nothing
  // fitting is chosen this is undefined, and the label of the total names no currency.
  const deal = deals.find(({ id }) => String(id) === fields.crm_deal_id)
  const { showAlert, AlertModal } = useAlertModal()
  const text = useProposalText({ fields, change, moneda: deal?.moneda, showAlert })
  const { isOnline } = useOnlineStatus()
  const [uploading, setUploading] = useState(false)
  // Lets the warning about missing content appear. A form that was just opened may be empty too,
  // but shows no warning until the text is cleared or an offline save is stopped.
  const [isEmptied, setEmptied] = useState(false)
  const [isWaiting, setWaiting] = useState(false)
  const upload = useRef<HTMLInputElement>(null)
  // A document from `useProposalText` goes before the one that came with the page. The latter
  // disappears as soon as `documento_id` is empty, although the prop is still there. In this
  // component the name hides the browser's global `document`.
  const document = text.document ?? (fields.documento_id ? documento : null)

  // As an effect event this reads the fields of the latest render, not those of the first one.
  // That matters because it runs only after a promise, when another deal may stand in the form. An
  // existing proposal is left alone, so its text isn't replaced by a template.
  const start = useEffectEvent(() => {
    if (!proposal && fields.crm_deal_id) void text.fill(fields.crm_deal_id, false)
  })
  // The empty list ties this to the opening of the form. With `fields` in it, each keystroke would
  // start the filling again.
  useEffect(() => void form.looked().then(start), [])

  const save = async () => {
    // The deal may come from the field, the address or the list, so the answer can differ from
    // what the form shows. A complaint ends the save before anything is sent.
    const chosen = dealToSend(fields.crm_deal_id, location.search, deals)
    if ('complaint' in chosen) return appToast.error(chosen.complaint)
    if (chosen.id !== fields.crm_deal_id) change({ crm_deal_id: chosen.id })
    // Offline, a proposal with neither document nor text stops here and shows the warning. Online
    // the same proposal goes on to the server, whose answer can come back at once.
    if (!isOnline && !document && fields.contenido_propuesta === '') return setEmptied(true)
    // `change` takes effect only with the next render, so the fields at hand may still have the
    // old deal. Putting the chosen id over them makes sure that this request already carries it.
    const data = (fields: ProposalFields) => ({ ...fields, crm_deal_id: chosen.id })
    const queuedAs = { title: fields.titulo || 'Propuesta' }
    const outcome = proposal
      ? await form.send('PUT', route('crm.propuestas.update', proposal.id), { data, queuedAs })
      : await form.send('POST', route('crm.propuestas.store'), { data, queuedAs })
    // Only a queued outcome brings up the notice. After any other one the form stays, with its
    // fields and errors.
    setWaiting(outcome.kind === 'queued')
  }
  const clear = () =>
    showAlert({
      type: 'warning',
      title: 'Confirmar limpieza',
      message: '¿Estás seguro de que quieres limpiar todo el contenido? Esta acción no se puede deshacer.',
      confirmText: 'Sí, limpiar',
      cancelText: 'Cancelar',
      showCancel: true,
      // Runs on confirmation alone, so cancelling the question leaves the text as it was. The flag
      // is set here too, so that the warning doesn't depend on the editor reporting the change.
      onConfirm: () => {
        text.empty()
        setEmptied(true)
        appToast.info('Contenido limpiado')
      },
    })

  // Another press would make a second proposal.
  if (isWaiting)
    return (
      <Alert>
        <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
          La propuesta se guardó en este dispositivo y se enviará cuando vuelva la conexión.
          <ButtonLink href={cancelHref} variant="outline" size="small">
            Volver
          </ButtonLink>
        </span>
      </Alert>
    )
  return (
    <FormCard
      draft={form.draft}
      onSubmit={save}
      // Nobody else says what is missing before it waits in the queue.
      browserChecks={!isOnline}
      footer={
        <SubmitBar
          cancelHref={cancelHref}
          submitText={submitText}
          busy={form.busy}
          // What is on its way into the text would be missing there.
          disabled={uploading || text.working !== undefined}
        />
      }
    >
      <Card title="Datos de la Propuesta" className="flex flex-col gap-4">
        <Field
          label="Negocio"
          required
          hint={
            deals.length === 0 && (
              <NothingToChoose prop="deals" permission="ver crm negocios" href={route('crm.deals.create')}>
                Todavía no hay negocios.
              </NothingToChoose>
            )
          }
          error={errors.crm_deal_id}
        >
          <SearchableSelect
            placeholder="Selecciona un negocio"
            options={deals.map(({ id, titulo }) => ({ value: String(id), label: titulo }))}
            value={fields.crm_deal_id}
            onValueChange={id => {
              // Choosing the same deal again must change nothing: `amountOf` would otherwise write
              // its values over what was entered since.
              if (id === fields.crm_deal_id) return
              text.write({ crm_deal_id: id, ...amountOf(deals, id) })
              // The id is handed over because `fields` still holds the previous deal until the
              // next render.
              text.follow(id)
            }}
          />
        </Field>
        <div className="grid gap-4 phone:grid-cols-[minmax(0,1fr)_12rem]">
          <Field label="Título" required error={errors.titulo}>
            <Input
              required
              value={fields.titulo}
              onChange={event => text.write({ titulo: event.target.value })}
            />
          </Field>
          <Field label={`Valor total${deal?.moneda ? ` (${deal.moneda})` : ''}`} error={errors.valor_total}>
            <AmountInput value={fields.valor_total} onValueChange={text.writeTotal} />
          </Field>
        </div>
      </Card>
      <Card title="Contenido" className="flex flex-col gap-3">
        <div className="flex flex-wrap gap-2">
          <Button
            variant="outline"
            disabled={text.working !== undefined}
            onClick={() => text.fill(fields.crm_deal_id)}
          >
            <Sparkles /> {text.working === 'filling' ? 'Preparando...' : 'Usar plantilla'}
          </Button>
          <Button
            variant="outline"
            disabled={text.working !== undefined}
            onClick={() => upload.current?.click()}
          >
            <FileUp /> {text.working === 'converting' ? 'Convirtiendo...' : 'Cargar documento'}
          </Button>
          {!document && (
            <Button variant="outline" onClick={clear}>
              <Eraser /> Limpiar
            </Button>
          )}
        </div>
        <input
          ref={upload}
          type="file"
          hidden
          accept={DOCUMENTS}
          aria-label="Documento"
          onChange={event => {
            // The file has to be taken out before the input is emptied, as that empties its list
            // of files as well. A choice that was cancelled leaves undefined here, and nothing is
            // converted.
            const file = event.target.files?.[0]
            // The same file can be chosen again.
            event.target.value = ''
            if (file) void text.convert(file)
          }}
        />
        {document ? (
          <DocumentView document={document} onRemove={text.empty} />
        ) : (
          <Field label="Texto de la propuesta" error={errors.contenido_propuesta}>
            <RichText
              label="Texto de la propuesta"
              className={TEXT_LOOK}
              value={fields.contenido_propuesta}
              upload={storePicture}
              onUploading={setUploading}
              onChange={html => {
                // Typing takes the flag back, and deleting the last of the text sets it. The
                // paragraph below also checks the field itself, so text from a template hides the
                // warning even while the flag is still set.
                setEmptied(html === '')
                text.typeText(html)
              }}
            />
            {isEmptied && fields.contenido_propuesta === '' && (
              <p className="text-warning-ink text-xs">La propuesta no tiene contenido.</p>
            )}
          </Field>
        )}
      </Card>
      {AlertModal}
    </FormCard>
  )
}
