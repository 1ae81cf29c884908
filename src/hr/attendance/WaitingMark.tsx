/*
 * Offers two decisions on a waiting mark: accepting sends at once, while discarding first opens a
 * dialog for the reason. Both end in decide, which posts through write inside run, and the busy
 * flag from useBusy disables both buttons and is handed to the dialog. A locked mark shows a
 * waiting note and no buttons.
 */
import { Check, X } from 'lucide-react'
import { useState } from 'react'
import { type AttendanceMarkKind, MARKS } from '@/hr/model/attendance'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'

type WaitingMarkProps = {
  day: { id: number; colaborador: string }
  mark: { tipo: AttendanceMarkKind; momento: string }
  /** Its own person doesn't decide about it. */
  isLocked?: boolean
}

/** A mark that came days later, or for a day that was decided: human resources take it or put it aside. */
export function WaitingMark({ day, mark: { tipo, momento }, isLocked }: WaitingMarkProps) {
  const [isAsking, setAsking] = useState(false)
  const { busy, run } = useBusy<WriteOutcome>()
  const { label } = MARKS[tipo]
  // The address carries the verdict and the day's id, so momento in the body is what tells which
  // mark is meant. Accepting passes no reason, and motivo then goes out as an empty string.
  const decide = (verdict: 'aceptar' | 'descartar', motivo?: string) =>
    run(() =>
      write(
        'POST',
        route(`rrhh.asistencia.${verdict}`, day.id),
        { momento, motivo: motivo ?? '' },
        { queuedAs: { title: `${label} de ${day.colaborador}: ${verdict}` } },
      ),
    )
  // This return stands after the hooks, since React needs the same hooks called on each render
  // even if isLocked changes.
  if (isLocked) return <p className="text-muted-foreground text-sm">Espera a Recursos Humanos</p>
  return (
    <div className="flex flex-wrap gap-2 pt-1">
      <Button variant="outline" disabled={busy} onClick={() => void decide('aceptar')}>
        <Check /> Aceptar
      </Button>
      <Button variant="outline" disabled={busy} onClick={() => setAsking(true)}>
        <X /> Descartar
      </Button>
      <ReasonDialog
        open={isAsking}
        onClose={() => setAsking(false)}
        title={`¿Descartar ${label}?`}
        description={`${day.colaborador} leerá el motivo en su historial.`}
        label="Motivo"
        of={`${day.id} ${momento}`}
        missing="Escribe el motivo"
        submitText="Descartar"
        busyText="Descartando..."
        busy={busy}
        onSubmit={async motivo => isDone(await decide('descartar', motivo))}
      />
    </div>
  )
}
