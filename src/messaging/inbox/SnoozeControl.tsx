/*
 * Draws a clock button whose popover either offers moments to put a conversation aside until, or
 * shows the one that is set and lets it be cancelled. The state comes from a lookup on
 * `addresses.state`. Preset and typed moments both end in `postpone`, and taking it back goes
 * through `cancel`. A recorded write of either kind passes through `know`, which replaces the
 * looked-up reply and tells the parent, so trigger and popover follow the same value. Both writes
 * share one busy flag, which also keeps the popover from being closed or opened meanwhile.
 */
import clsx from 'clsx'
import { Clock } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { dayAndTime, fieldMoment, SNOOZE_PRESETS } from '@/messaging/inbox/snoozeTimes'
import type { ConversationSnooze } from '@/messaging/model/officialInbox'
import { useTyped } from '@/offline/typed/useTyped'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { Popover } from '@/ui/Popover'
import { toast } from '@/ui/toast'

type SnoozeAddresses = {
  /** GET: whether the conversation is put aside, and until when. */
  state: string
  /** POST */
  snooze: string
  /** DELETE */
  cancel: string
}

type SnoozeControlProps = {
  addresses: SnoozeAddresses
  /** Goes with what is sent, where the server keeps several channels. */
  canal?: string
  /** A typed moment that is past is answered in our own words, not the browser's. */
  checksItself?: boolean
  /** The button says what it does where its container (`@container`) has room. */
  hasWord?: boolean
  /**
   * Runs after a recorded write made here, with null for a cancelled one. The first lookup does
   * not call it.
   */
  onSnoozeChanged?: (snooze: ConversationSnooze | null) => void
}

/**
 * All fields are optional, so a reply without `tiene_snooze` counts as not put aside.
 */
type StateReply = { success?: boolean; tiene_snooze?: boolean; snooze?: ConversationSnooze | null }

/** Puts a conversation aside until its time comes. */
export function SnoozeControl({
  addresses,
  canal,
  checksItself,
  hasWord,
  onSnoozeChanged,
}: SnoozeControlProps) {
  const { data, change } = useLookup<StateReply>(addresses.state)
  // The flag decides before the object does: with `tiene_snooze` false, a snooze sent along is
  // ignored. Before the reply is there this is null too, so the popover offers the choices.
  const snooze = data?.tiene_snooze ? data.snooze : null
  const [open, setOpen] = useState(false)
  const { busy, run } = useBusy<boolean>()

  // Call it only once the server has recorded the change, since it overwrites what the lookup
  // answered without asking again for confirmation.
  const know = (snooze: ConversationSnooze | null) => {
    change(() => ({ success: true, tiene_snooze: snooze !== null, snooze }))
    onSnoozeChanged?.(snooze)
  }
  // Resolves to whether the snooze was recorded. The custom form relies on that to decide if it
  // may drop what was typed.
  const postpone = (until: Date, motivo: string | null) =>
    run(async () => {
      // Checked when sending, because a typed moment can pass while the form stands open. The
      // present millisecond counts as past too.
      if (until.getTime() <= Date.now()) {
        toast.error('La fecha debe ser posterior a la actual')
        return false
      }
      // Without a `canal` the key is left out altogether instead of being sent empty. The moment
      // goes in UTC: 09:00 typed in a zone five hours behind is sent as 14:00Z.
      const body = { ...(canal && { canal }), snooze_until: until.toISOString(), motivo }
      const outcome = await writeJson<{ snooze: ConversationSnooze }>('POST', addresses.snooze, body, {
        failed: 'Error al posponer conversación',
        timeout: 30_000,
      })
      // Any other outcome leaves the popover open and the known state untouched, so the user can
      // try again.
      if (outcome.kind !== 'recorded') return false
      know(outcome.data.snooze)
      // Set directly, because the popover's own `onOpenChange` refuses changes while busy.
      setOpen(false)
      return true
    })
  const cancel = () =>
    run(async () => {
      const outcome = await writeJson('DELETE', addresses.cancel, undefined, {
        failed: 'Error al cancelar snooze',
      })
      // The popover is not closed here: with the snooze gone it turns to the choices, ready for
      // another moment.
      if (outcome.kind === 'recorded') know(null)
      return outcome.kind === 'recorded'
    })

  return (
    <Popover
      open={open}
      // What is on its way may come back.
      onOpenChange={next => busy || setOpen(next)}
      className="w-64"
      trigger={<Trigger snooze={snooze} disabled={busy} hasWord={hasWord} />}
    >
      {snooze ? (
        <div className="flex flex-col gap-1 p-3">
          <p className="font-semibold">Pospuesta</p>
          <p>Hasta: {snooze.snooze_until_human}</p>
          {snooze.motivo && <p className="wrap-anywhere">Motivo: {snooze.motivo}</p>}
          <Button variant="outline" className="mt-2" disabled={busy} aria-busy={busy} onClick={cancel}>
            Cancelar snooze
          </Button>
        </div>
      ) : (
        <Choices of={addresses.snooze} busy={busy} checksItself={checksItself} onChoose={postpone} />
      )}
    </Popover>
  )
}

type TriggerProps = { snooze?: ConversationSnooze | null; disabled: boolean; hasWord?: boolean }

/** Further props come from the popover that it opens. */
function Trigger({ snooze, disabled, hasWord, ...popover }: TriggerProps) {
  if (!snooze) {
    return (
      <Button
        {...popover}
        variant="ghost"
        size="icon"
        className={clsx('max-phone:-mx-1.5', hasWord && '@3xl:w-auto! @3xl:px-3!')}
        disabled={disabled}
        aria-label="Posponer conversación"
        title="Posponer conversación"
      >
        <Clock />
        {hasWord && <span className="hidden @3xl:inline">Posponer</span>}
      </Button>
    )
  }
  // Serves as tooltip and accessible name, since phones see only the word "Snooze" in place of the
  // time.
  const title = `Pospuesto hasta ${snooze.snooze_until_human}`
  return (
    <Button
      {...popover}
      variant="ghost"
      disabled={disabled}
      title={title}
      aria-label={title}
      className="bg-warning-soft! text-warning-ink!"
    >
      <Clock />
      <span className="max-phone:hidden">{snooze.snooze_until_human}</span>
      <span className="phone:hidden">Snooze</span>
    </Button>
  )
}

type ChoicesProps = {
  /** Names the conversation. */
  of: string
  busy: boolean
  checksItself?: boolean
  /**
   * Resolves to true once recorded. The presets ignore the answer; the custom form waits for it.
   */
  onChoose: (until: Date, motivo: string | null) => Promise<boolean>
}

function Choices({ of, busy, checksItself, onChoose }: ChoicesProps) {
  // Fixed at mount, so the times beside the presets stay put across renders. A click takes a fresh
  // `new Date()` instead: "1 hora" opened at 10:00 and clicked at 10:04 means 11:04.
  const [now] = useState(() => new Date())
  // Held under `of`, like the typed words below, so that the open form and its contents go with
  // the same conversation.
  const [isCustom, setIsCustom] = useTyped('posponer hasta', false, of)
  return (
    <div className="p-1">
      <p className="px-2 pt-2 pb-1 font-semibold">Posponer hasta</p>
      {SNOOZE_PRESETS.map(({ label, icon: Icon, at }) => (
        <button
          key={label}
          type="button"
          disabled={busy}
          className="choice w-full hover:bg-muted disabled:opacity-50"
          onClick={() => void onChoose(at(new Date()), null)}
        >
          <Icon className="size-4 text-muted-foreground" aria-hidden />
          <span className="flex-1 text-left">{label}</span>
          <span className="text-muted-foreground text-xs tabular-nums">{dayAndTime(at(now))}</span>
        </button>
      ))}
      <div className="my-1 h-px bg-border" />
      {isCustom ? (
        <CustomForm {...{ of, busy, checksItself, onChoose }} onCancel={() => setIsCustom(false)} />
      ) : (
        <button type="button" className="choice w-full hover:bg-muted" onClick={() => setIsCustom(true)}>
          Fecha personalizada...
        </button>
      )}
    </div>
  )
}

/**
 * Both the starting value and what the form returns to after a recorded snooze.
 */
const NO_WORDS = { moment: '', motivo: '' }

function CustomForm({ of, busy, checksItself, onChoose, onCancel }: ChoicesProps & { onCancel: () => void }) {
  // Five minutes ahead of mounting: opened at 10:02, the field starts at 10:07. With
  // `checksItself` the browser does not enforce this, and the check in `postpone` asks only for a
  // future moment.
  const [earliest] = useState(() => fieldMoment(new Date(Date.now() + 5 * 60_000)))
  // Both fields are one value, so a change to either must write the other back with it.
  const [{ moment, motivo }, setTyped] = useTyped('posponer', NO_WORDS, of)
  const submit = async (event: FormEvent) => {
    event.preventDefault()
    // The field's text has no zone and is read as local time. A reason of nothing but spaces
    // becomes null. On false the typed words stay for another try.
    if (!(await onChoose(new Date(moment), motivo.trim() || null))) return
    setTyped(NO_WORDS)
    // Goes back to the button for a custom date. The form's own cancel button calls this alone,
    // without emptying the fields first.
    onCancel()
  }
  return (
    <form noValidate={checksItself} onSubmit={submit} className="flex flex-col gap-3 p-2">
      <Field label="Fecha y hora">
        <Input
          type="datetime-local"
          required
          min={earliest}
          value={moment}
          onChange={event => setTyped({ moment: event.target.value, motivo })}
        />
      </Field>
      <Field label="Motivo (opcional)">
        <Input
          maxLength={255}
          value={motivo}
          onChange={event => setTyped({ moment, motivo: event.target.value })}
        />
      </Field>
      <div className="flex justify-end gap-2">
        <Button variant="outline" onClick={onCancel}>
          Cancelar
        </Button>
        <SubmitButton busy={busy} busyText="Posponiendo..." disabled={!moment}>
          Posponer
        </SubmitButton>
      </div>
    </form>
  )
}
