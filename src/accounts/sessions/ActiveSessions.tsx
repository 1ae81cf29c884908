/*
 * Lists the account's sessions and holds the state that decides which password prompt is open.
 * Closing one session goes through its row: the row calls onAsk, its id lands in closing, and the
 * row with that id shows its form until onDone clears it. Closing the rest goes through a dialog
 * mounted while closingOthers is true. The requests themselves are sent by the form and the
 * dialog.
 */
import { LogOut, Shield } from 'lucide-react'
import { useState } from 'react'
import type { SessionRecord } from '@/accounts/model/sessions'
import { CloseOthersDialog } from '@/accounts/sessions/CloseOthersDialog'
import { SessionRow } from '@/accounts/sessions/SessionRow'
import { Button } from '@/ui/Button'

/**
 * Without props the card shows its empty state and counts as online.
 */
type ActiveSessionsProps = { sessions?: SessionRecord[]; isOnline?: boolean }

/** Where the account is signed in, and the way to sign it out there. */
export function ActiveSessions({ sessions = [], isOnline = true }: ActiveSessionsProps) {
  /** At most one row asks for the password. */
  const [closing, setClosing] = useState<SessionRecord['id'] | null>(null)
  // Independent of closing, so opening the dialog leaves a row's open form and its typed password
  // as they are.
  const [closingOthers, setClosingOthers] = useState(false)
  // The current device is left out: three sessions with this one among them give 2. At 0 the
  // header button is not drawn, so the dialog can't be opened without a session to close.
  const others = sessions.filter(session => !session.is_current_device).length
  return (
    <section className="card">
      <header className="flex min-h-11 items-center gap-2 px-4 pt-3">
        <Shield className="size-4 text-muted-foreground" aria-hidden />
        <h3 className="mr-auto font-semibold">Sesiones Activas</h3>
        {others > 0 && (
          <Button
            variant="destructive"
            size="small"
            className="max-phone:h-11"
            disabled={!isOnline}
            onClick={() => setClosingOthers(true)}
          >
            <LogOut />
            Cerrar otras ({others})
          </Button>
        )}
      </header>
      <p className="px-4 pt-1 pb-3 text-muted-foreground">
        Dispositivos y navegadores con sesión iniciada en tu cuenta. Si no reconoces una sesión, cierra su
        acceso inmediatamente.
      </p>
      {sessions.length === 0 ? (
        <div className="flex flex-col items-center gap-2 border-border border-t px-4 py-10">
          <Shield className="size-7 text-muted-foreground/60" strokeWidth={1.5} aria-hidden />
          <p>No hay sesiones activas</p>
        </div>
      ) : (
        <ul>
          {sessions.map(session => (
            <SessionRow
              key={session.id}
              session={session}
              isOnline={isOnline}
              isClosing={closing === session.id}
              onAsk={() => setClosing(session.id)}
              onDone={() => setClosing(null)}
            />
          ))}
        </ul>
      )}
      {closingOthers && <CloseOthersDialog count={others} onClose={() => setClosingOthers(false)} />}
    </section>
  )
}
