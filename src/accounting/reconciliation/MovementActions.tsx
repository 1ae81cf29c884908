/*
 * Shows the icon buttons that fit a bank movement's reconciliation state and carries out what they
 * stand for. Generating and linking are handed to the parent through onOpen, and ignoring through
 * onIgnore, while undoing is posted from here. The writes started here share one busy flag, which
 * disables the buttons while one runs.
 */
import { Ban, FilePlus2, Link2, RotateCcw } from 'lucide-react'
import type { ReactNode } from 'react'
import type { BankMovementRecord } from '@/accounting/model/banks'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { Settling } from '@/ui/Settling'

/**
 * Tells the parent which dialog to open and for which movement.
 */
export type Opened = { kind: 'generate' | 'link'; movement: BankMovementRecord }

type MovementActionsProps = {
  movement: BankMovementRecord
  onOpen: (opened: Opened) => void
  /**
   * Takes a list of ids; a single row passes a list of one. The promise is what run waits on.
   */
  onIgnore: (ids: number[]) => Promise<unknown>
}

/** What can be done with a movement in its state. */
export function MovementActions({ movement, onOpen, onIgnore }: MovementActionsProps) {
  const { busy, run } = useBusy<unknown>()
  const { id, asiento, asiento_generado } = movement
  // The step is also the last part of the route name, so both words must match existing routes.
  const takeBack = async (step: 'desconciliar' | 'restaurar') => {
    // A link to an entry that wasn't generated is undone without asking. Where one was generated,
    // undoing voids it, so the user has to agree first.
    const isSure =
      !asiento_generado ||
      (await ask({
        title: '¿Desconciliar el movimiento?',
        description: `Se anula el asiento ${asiento?.numero ?? ''}, que se generó para él.`,
        confirmText: 'Desconciliar',
        variant: 'destructive',
      }))
    const url = route(`contabilidad.bancos.conciliacion.${step}`, id)
    // Wrapped in run only after the answer, so the buttons aren't held busy while the question is
    // open.
    if (isSure) await run(() => write('POST', url, {}, { preserveScroll: true }))
  }
  // An icon has no text, so the title also serves as the accessible name.
  const button = (title: string, icon: ReactNode, act: () => unknown) => (
    <Button variant="ghost" size="icon" title={title} aria-label={title} disabled={busy} onClick={act}>
      {icon}
    </Button>
  )
  // Keyed by estado_conciliacion. A state that isn't listed yields undefined, and the row then
  // shows no buttons.
  const buttons: Record<string, ReactNode> = {
    pendiente: (
      <>
        {button('Generar asiento', <FilePlus2 />, () => onOpen({ kind: 'generate', movement }))}
        {button('Vincular a asiento existente', <Link2 />, () => onOpen({ kind: 'link', movement }))}
        {button('Ignorar', <Ban />, () => run(() => onIgnore([id])))}
      </>
    ),
    conciliado: button('Desconciliar', <RotateCcw />, () => takeBack('desconciliar')),
    ignorado: button('Restaurar', <RotateCcw />, () => takeBack('restaurar')),
  }
  // The state is part of the key, so React mounts a new Settling when the movement changes state,
  // not just when the row shows another movement.
  return (
    <Settling key={`${id} ${movement.estado_conciliacion}`}>
      <span className="flex justify-end gap-1">{buttons[movement.estado_conciliacion]}</span>
    </Settling>
  )
}
