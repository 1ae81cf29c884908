/*
 * Hands a screen two actions and a dialog element for deciding about a day. approve posts
 * directly; askWhy records the day and the verdict and opens the dialog, whose submit posts the
 * same way with the reason. The caller has to render the dialog itself, or askWhy shows nothing.
 */
import { useState } from 'react'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'

type Day = { id: number; colaborador: string; aprobacion?: string | null }
type Verdict = 'rechazar' | 'justificar'

const WORDS: Record<Verdict, { title: string; button: string; busy: string }> = {
  rechazar: { title: '¿Rechazar la jornada?', button: 'Rechazar', busy: 'Rechazando...' },
  justificar: { title: '¿Justificar el día?', button: 'Justificar', busy: 'Justificando...' },
}

/** What human resources decide about a day. The employee reads the reason. */
export function useDayDecision() {
  // Closing changes isOpen alone, so the last question stays here and the dialog keeps its title
  // and words while closed.
  const [asked, setAsked] = useState<{ day: Day; verdict: Verdict }>()
  const [isOpen, setOpen] = useState(false)
  const { busy, run } = useBusy<WriteOutcome>()
  // visto carries the approval that the caller's day held, so the request tells what the decision
  // was based on. A null or missing approval goes as an empty string.
  const decide = (day: Day, verdict: Verdict | 'aprobar', motivo?: string) =>
    run(() =>
      write(
        'POST',
        route(`rrhh.asistencia.${verdict}`, day.id),
        { motivo: motivo ?? '', visto: day.aprobacion ?? '' },
        { queuedAs: { title: `Asistencia de ${day.colaborador}: ${verdict}` } },
      ),
    )
  // Before the first question there is no verdict. The fallback keeps words defined, and the
  // dialog isn't rendered then anyway.
  const words = WORDS[asked?.verdict ?? 'rechazar']
  return {
    approve: (day: Day) => void decide(day, 'aprobar'),
    askWhy: (day: Day, verdict: Verdict) => {
      setAsked({ day, verdict })
      setOpen(true)
    },
    dialog: asked && (
      <ReasonDialog
        open={isOpen}
        onClose={() => setOpen(false)}
        title={words.title}
        description={`${asked.day.colaborador} leerá el motivo en su historial.`}
        label="Motivo"
        of={asked.day.id}
        missing="Escribe el motivo"
        submitText={words.button}
        busyText={words.busy}
        busy={busy}
        variant={asked.verdict === 'rechazar' ? 'destructive' : 'default'}
        onSubmit={async motivo => isDone(await decide(asked.day, asked.verdict, motivo))}
      />
    ),
  }
}
