/*
 * Takes a customer from the kind of request through a few questions to a new ticket. The chosen
 * kind decides the list of steps, and paso is the position in that list; as long as it points at
 * no step, the cards with the kinds are shown. Answers, text, files and position share one form,
 * while the voice note has its own hook in the wizard and so outlasts a change of step. The last
 * step sums everything up, and from there send posts it and then either clears the wizard or leads
 * back to what was refused.
 */
import { Head } from '@inertiajs/react'
import { CircleQuestionMark, type LucideIcon, Plus, ShieldCheck, TriangleAlert } from 'lucide-react'
import { useBackStep } from '@/lib/wayBack'
import { FilesField } from '@/shell/files/FilesField'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { estimateResponseTime, type RequestKind } from '@/support/model/estimate'
import {
  KIND_TITLES,
  labelOf,
  OPTIONS,
  QUESTIONS,
  type Step,
  stepsForTipo,
} from '@/support/model/requestSteps'
import { useVoiceNote, VoiceNoteRecorder } from '@/support/portal/tickets/VoiceNoteRecorder'
import {
  OptionGridStep,
  OptionListStep,
  StepProgressBar,
  SummaryRow,
} from '@/support/portal/tickets/wizardParts'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'
import { Settling } from '@/ui/Settling'

/**
 * The card's title isn't here: it is looked up in KIND_TITLES by tipo, as the summary does, so
 * both show the same words.
 */
type Kind = { tipo: RequestKind; description: string; icon: LucideIcon; accent: string }

const KINDS: Kind[] = [
  {
    tipo: 'falla',
    description: 'Algo dejó de funcionar o presenta errores',
    icon: TriangleAlert,
    accent: 'bg-red-500/12 text-red-600 dark:text-red-400',
  },
  {
    tipo: 'nuevo',
    description: 'Necesitas un equipo, software o servicio nuevo',
    icon: Plus,
    accent: 'bg-blue-500/12 text-blue-600 dark:text-blue-400',
  },
  {
    tipo: 'consulta',
    description: 'Tienes dudas sobre cómo usar un sistema o tecnología',
    icon: CircleQuestionMark,
    accent: 'bg-green-500/12 text-green-600 dark:text-green-400',
  },
  {
    tipo: 'ciberseguridad',
    description: 'Detectaste algo sospechoso o un posible incidente de seguridad',
    icon: ShieldCheck,
    accent: 'bg-orange-500/12 text-orange-600 dark:text-orange-400',
  },
]

/**
 * An empty string means not answered. This serves as the start of the form, as the way to clear it
 * when a kind is chosen, and as the source of the type, so a new question needs its field added
 * here.
 */
const NO_ANSWERS = { subtipo: '', alcance: '', urgencia: '', licencia: '' }
type Answers = typeof NO_ANSWERS & {
  /** The question at which the customer is. */
  paso: number
  /**
   * Empty until a kind is chosen, and again after stepping back from the first question.
   */
  tipo: RequestKind | ''
  asunto: string
  descripcion: string
  archivos: File[]
}

/** A keyboard leaves little of a phone's window: the way on stays in it. */
const AT_FOOT =
  'sticky bottom-0 z-10 -mx-5 -mb-5 flex justify-between gap-3 rounded-b-md border-border border-t bg-card px-5 py-3'

/** Whether the server's complaint is about what the description's step asks for. */
const isDescribed = (error: string) => /^(asunto|descripcion|archivos)\b/.test(error)

/** Leads a customer through the few questions that a good request answers. */
export default function TicketWizard() {
  // The position is kept in the form together with the answers, so a reset also brings the
  // customer back to the start.
  const form = useWriteForm<Answers>({
    paso: 0,
    tipo: '',
    ...NO_ANSWERS,
    asunto: '',
    descripcion: '',
    archivos: [],
  })
  // All new tickets share this one place, whatever their kind, so choosing another kind keeps the
  // recording.
  const voice = useVoiceNote('nuevo ticket')
  const { fields, errors, change } = form
  // Splits off the position, which matters only on the screen; the rest is what gets sent.
  const { paso, ...answers } = fields
  const setPaso = (paso: number) => change({ paso })
  const { busy, run } = useBusy<WriteOutcome>()
  // Worked out on each render and not stored, so the list can't fall out of step with tipo. The
  // same paso may mean another question for another kind.
  const steps = stepsForTipo(fields.tipo)
  // Undefined when paso is outside the list, and then the kinds are shown instead of a step.
  const step: Step | undefined = steps[paso]
  // Before the first question there is only the choice of kind, so going back from 0 clears tipo;
  // from 3 it leads to 2. Answers already given stay, unless a kind is chosen again.
  const back = () => (paso === 0 ? change({ tipo: '' }) : setPaso(paso - 1))
  // While the kinds are shown there is no step to go back from, hence the condition.
  useBackStep(step !== undefined, back)

  const choose = (tipo: RequestKind) => {
    // The questions differ: what was answered for another kind says nothing here. Text and voice stay.
    change({ tipo, ...NO_ANSWERS, paso: 0 })
  }
  // Choosing an option is itself the way on, without a button to continue. The answer and the next
  // position go into a single change: an answer given at 1 is stored and the wizard stands at 2.
  const answer = (name: keyof typeof OPTIONS, valor: string) => {
    change({ [name]: valor, paso: paso + 1 })
  }
  // Ends a recording that may still be running since the description's step, then posts the
  // answers with it. Both happen inside run, so the summary's buttons are busy from the press on.
  const send = async () => {
    const outcome = await run(async () => {
      const audio = await voice.take()
      return form.send('POST', route('soporte.cliente.tickets.store'), {
        data: { ...answers, ...(audio && { audio }) },
        queuedAs: { title: `Nuevo ticket: ${fields.asunto}` },
      })
    })
    if (isDone(outcome)) {
      // Empties the fields and sets paso to 0, which brings back the kinds. The note isn't part of
      // the form and has to be discarded by itself, or it would be offered for the next ticket.
      form.reset()
      voice.discard()
    } else if (outcome.kind === 'refused' && Object.keys(outcome.errors).some(isDescribed)) {
      // The messages for subject, description and files are drawn only in that step, so from the
      // summary they would go unseen. An error for asunto or archivos.0 leads back there, one for
      // urgencia doesn't. The position is looked up because it can differ from kind to kind.
      setPaso(steps.indexOf('descripcion'))
    }
  }

  // Keyed by step, Settling is mounted anew for each one, so nothing inside it carries over from
  // the question before. The description lets the customer go on only when subject and text hold
  // more than spaces. What is neither the description nor the summary is a question with options,
  // which is why fields can be read by the step's own name.
  return (
    <div className="mx-auto flex w-full max-w-2xl flex-col gap-5">
      <Head title="Nuevo Ticket - Portal de Clientes" />
      <h1 className="font-semibold text-xl">Nuevo Ticket</h1>
      {!step ? (
        <div className="grid gap-3 sm:grid-cols-2">
          {KINDS.map(({ tipo, description, icon: Icon, accent }) => (
            <button
              key={tipo}
              type="button"
              onClick={() => choose(tipo)}
              className="card flex flex-col items-start gap-2 p-5 text-left hover:border-primary"
            >
              <span className={`rounded-md p-2.5 ${accent}`}>
                <Icon className="size-5" aria-hidden />
              </span>
              <span className="font-semibold">{KIND_TITLES[tipo]}</span>
              <span className="text-muted-foreground">{description}</span>
            </button>
          ))}
        </div>
      ) : (
        <>
          <StepProgressBar paso={paso} total={steps.length} />
          <section className="card p-5">
            <Settling key={step}>
              {step === 'descripcion' ? (
                <div className="flex flex-col gap-4">
                  <h2 className="font-semibold text-lg">Cuéntanos más</h2>
                  <Field label="Asunto" required error={errors.asunto}>
                    <Input
                      maxLength={255}
                      placeholder="En pocas palabras"
                      value={fields.asunto}
                      onChange={event => change({ asunto: event.target.value })}
                    />
                  </Field>
                  <Field label="Descripción" required error={errors.descripcion}>
                    <Textarea
                      rows={5}
                      placeholder="¿Qué pasa, desde cuándo, qué has intentado?"
                      value={fields.descripcion}
                      onChange={event => change({ descripcion: event.target.value })}
                    />
                  </Field>
                  <VoiceNoteRecorder voice={voice} />
                  <FilesField
                    label="Archivos"
                    hint="Fotos o documentos, hasta 10 de 20 MB"
                    maxMB={20}
                    most={10}
                    files={fields.archivos}
                    error={errors.archivos}
                    onChange={archivos => change({ archivos })}
                  />
                  <div className={AT_FOOT}>
                    <Button variant="ghost" onClick={back}>
                      Atras
                    </Button>
                    <Button
                      disabled={!fields.asunto.trim() || !fields.descripcion.trim()}
                      onClick={() => setPaso(paso + 1)}
                    >
                      Continuar
                    </Button>
                  </div>
                </div>
              ) : step === 'resumen' ? (
                <Summary
                  fields={fields}
                  hasVoice={voice.note !== null || voice.state !== 'idle'}
                  busy={busy}
                  onBack={back}
                  onSend={() => void send()}
                />
              ) : (
                <Question
                  step={step}
                  valor={fields[step]}
                  onChange={valor => answer(step, valor)}
                  onBack={back}
                />
              )}
            </Settling>
          </section>
        </>
      )}
    </div>
  )
}
TicketWizard.layout = SoporteClienteLayout

type QuestionProps = {
  /**
   * Must be a name found in OPTIONS: the same name picks the texts, the options and the field that
   * holds the answer.
   */
  step: keyof typeof OPTIONS
  valor: string
  onChange: (valor: string) => void
  onBack: () => void
}

/**
 * One component serves all questions with options, since they differ only in what the step's name
 * looks up. The licence is laid out as a grid, the others as a list.
 */
function Question({ step, ...props }: QuestionProps) {
  const Part = step === 'licencia' ? OptionGridStep : OptionListStep
  // The wizard's own props are spread last, so the current answer and the handlers win over
  // anything of the same name among the texts.
  return <Part {...QUESTIONS[step]} opciones={OPTIONS[step]} {...props} />
}

type SummaryProps = {
  fields: Answers
  /**
   * True also while a recording is running, since sending ends it and takes it along.
   */
  hasVoice: boolean
  busy: boolean
  onBack: () => void
  onSend: () => void
}

/**
 * Shows the answers as the customer read them, by turning stored values into labels. A question
 * that wasn't answered hands its row an empty string and never reaches labelOf, and without files
 * the row gets false.
 */
function Summary({ fields, hasVoice, busy, onBack, onSend }: SummaryProps) {
  const { tipo, subtipo, alcance, urgencia, licencia, asunto, descripcion, archivos } = fields
  // Worked out anew from the three answers and only shown here: the estimate isn't part of what is
  // sent.
  const { horas, label, color } = estimateResponseTime(tipo, alcance, urgencia)
  return (
    <div className="flex flex-col gap-4">
      <h2 className="font-semibold text-lg">Revisa tu solicitud</h2>
      <dl className="flex flex-col gap-2.5">
        <SummaryRow label="Tipo" valor={tipo && KIND_TITLES[tipo]} />
        <SummaryRow label="Sistema" valor={subtipo && labelOf('subtipo', subtipo)} />
        <SummaryRow label="Licencia" valor={licencia && labelOf('licencia', licencia)} />
        <SummaryRow label="Afecta" valor={alcance && labelOf('alcance', alcance)} />
        <SummaryRow label="Urgencia" valor={urgencia && labelOf('urgencia', urgencia)} />
        <SummaryRow label="Asunto" valor={asunto} />
        <SummaryRow label="Descripción" valor={descripcion} />
        <SummaryRow label="Nota de voz" valor={hasVoice && 'Incluida'} />
        <SummaryRow
          label="Archivos"
          valor={archivos.length > 0 && archivos.map(({ name }) => name).join(', ')}
        />
      </dl>
      <p className={`rounded-md border px-4 py-3 font-medium ${color}`}>
        Prioridad {label} · Tiempo de respuesta estimado: {horas} horas
      </p>
      <div className={AT_FOOT}>
        <Button variant="ghost" onClick={onBack} disabled={busy}>
          Atras
        </Button>
        <SubmitButton type="button" busy={busy} busyText="Enviando..." onClick={onSend}>
          Enviar solicitud
        </SubmitButton>
      </div>
    </div>
  )
}
