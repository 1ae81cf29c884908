import type { RequestPayload } from '@inertiajs/core'
import { CalendarPlus } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import type { Selection } from '@/lib/useSelection'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { LeftOutRows } from '@/shell/lists/LeftOutRows'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { ActionBar } from '@/shell/visits/ActionBar'
import { Button } from '@/ui/Button'

type Work = { key: string | number; id: number; name: string }

type DayAdding<Row extends Work> = {
  /** Names the list on this device. */
  list: string
  url: string
  selection: Selection
  /** What the list shows: chosen work may stand on another page of it by now. */
  shown: Row[]
  /** The body of the request. */
  bodyOf: (chosen: Row[]) => RequestPayload
}

/**
 * Puts chosen work into a technician's day. `button` stands at the foot; `leftOut` names what had been closed or given
 * to somebody else by then, and so is gone from the list. Pages that it leads to say in `enJornada` what the day holds.
 */
export function useDayAdding<Row extends Work>({
  list,
  url,
  selection,
  shown,
  bodyOf,
}: DayAdding<Row>): {
  button: ReactNode
  leftOut: ReactNode
} {
  const { isOnline } = useOnlineStatus()
  const { busy, run } = useBusy<void>()
  const { rows, forget, keep } = useLeftOut(list)
  const seen = useRef(new Map<string | number, Row>())
  for (const work of shown) seen.current.set(work.key, work)
  const chosen = selection.ids.flatMap(key => seen.current.get(key) ?? [])

  const add = async () => {
    const outcome = await write('POST', url, bodyOf(chosen), { preserveScroll: true })
    if (!isDone(outcome)) return
    selection.clear()
    const inDay = outcome.kind === 'recorded' && (outcome.page?.props.enJornada as (string | number)[])
    if (!inDay) return
    const motivo = 'Ya está cerrado o es de otro técnico.'
    keep(
      chosen
        .filter(({ key }) => !inDay.includes(key))
        .map(({ id, name }) => ({ id, nombre: name, motivo, eliminado: true })),
    )
  }
  return {
    button: chosen.length > 0 && (
      <ActionBar>
        <Button disabled={!isOnline || busy} onClick={() => void run(add)}>
          <CalendarPlus aria-hidden />
          {busy ? 'Agregando...' : `Agregar ${chosen.length} a Mi Jornada`}
        </Button>
      </ActionBar>
    ),
    leftOut: rows.length > 0 && (
      <div className="card p-4 pb-2">
        <LeftOutRows rows={rows} onClose={forget} title="Sin agregar a tu jornada" />
      </div>
    ),
  }
}
