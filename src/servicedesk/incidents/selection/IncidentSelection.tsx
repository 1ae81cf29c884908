/*
 * Draws the bar of actions for the chosen incidents: exports, a menu of further actions, a change
 * of state and assignment. It does nothing itself: each entry calls a callback or spreads an
 * export action, and the callbacks that are given decide which buttons appear. `onOpen` only names
 * a dialog, which the owner then passes to `BulkActionsModals`.
 */
import {
  ChevronDown,
  CircleCheck,
  CircleDashed,
  Cog,
  Download,
  MessageCircle,
  RefreshCw,
  Trash2,
  UserRound,
} from 'lucide-react'
import { formatNumber } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import type { ExportAction } from '@/servicedesk/exports/useIncidentExports'
import type { BulkDialog } from '@/servicedesk/incidents/selection/BulkActionsModals'
import { ChosenRows } from '@/shell/lists/ChosenRows'
import type { useLeftOut } from '@/shell/lists/useLeftOut'
import { Button } from '@/ui/Button'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'

type IncidentSelectionProps = {
  /**
   * How many are chosen now; `total` appears only in the text of the offer to choose them all.
   */
  count: number
  /** How many match the filters. */
  total: number
  /** Missing while it can't be asked, or nothing more is to be had. */
  onChooseAll?: () => void
  onClear: () => void
  leftOut: ReturnType<typeof useLeftOut>
  /**
   * Without actions the export menu is left out; while `exporting` is true its button is disabled
   * and says so. Labels serve as React keys, so no two actions may share one.
   */
  exports: { actions: ExportAction[]; exporting: boolean }
  /** An action that is missing isn't offered. */
  onOpen?: (dialog: BulkDialog) => void
  /**
   * Separate from `onOpen`, although `BulkDialog` has a `whatsapp` too: sending can thus be
   * offered where assigning and changing the state are not.
   */
  onWhatsApp?: () => void
  /**
   * One callback serves two entries: true marks the incidents as `rendido`, false takes the mark
   * away. Without it both are missing.
   */
  onMark?: (rendido: boolean) => void
  /**
   * Called straight from the menu entry, with no question asked here.
   */
  onDelete?: () => void
}

/** What can be done with the chosen incidents. */
export function IncidentSelection({
  count,
  total,
  onChooseAll,
  onClear,
  leftOut,
  exports,
  onOpen,
  onWhatsApp,
  onMark,
  onDelete,
}: IncidentSelectionProps) {
  // The second menu needs at least one of its three callbacks, or it would open empty. Its line
  // stands between marking and deleting, so it is drawn only when both are there: with WhatsApp
  // and deleting alone there is none. Changing the state and assigning come and go together with
  // `onOpen`.
  return (
    <ChosenRows
      count={count}
      words={['incidente seleccionado', 'incidentes seleccionados']}
      onChooseAll={onChooseAll}
      chooseAllText={`Seleccionar los ${formatNumber(total)}`}
      onClear={onClear}
      leftOut={leftOut}
      hrefOf={id => routeIfKnown('qpl.incidentes.show', [id])}
    >
      {exports.actions.length > 0 && (
        <Menu
          trigger={
            <Button variant="outline" disabled={exports.exporting} aria-busy={exports.exporting}>
              <Download aria-hidden />
              {exports.exporting ? 'Exportando...' : 'Exportar'}
            </Button>
          }
        >
          {exports.actions.map(({ label, ...action }) => (
            <MenuItem key={label} {...action}>
              {label}
            </MenuItem>
          ))}
        </Menu>
      )}
      {(onWhatsApp || onMark || onDelete) && (
        <Menu
          trigger={
            <Button variant="outline">
              Más
              <ChevronDown aria-hidden />
            </Button>
          }
        >
          {onWhatsApp && (
            <MenuItem icon={<MessageCircle />} onClick={onWhatsApp}>
              Enviar WhatsApp
            </MenuItem>
          )}
          {onMark && (
            <>
              <MenuItem icon={<CircleCheck />} onClick={() => onMark(true)}>
                Marcar como rendidos
              </MenuItem>
              <MenuItem icon={<CircleDashed />} onClick={() => onMark(false)}>
                Marcar como no rendidos
              </MenuItem>
            </>
          )}
          {onMark && onDelete && <MenuSeparator />}
          {onDelete && (
            <MenuItem icon={<Trash2 />} destructive onClick={onDelete}>
              Eliminar
            </MenuItem>
          )}
        </Menu>
      )}
      {onOpen && (
        <>
          <Button variant="outline" onClick={() => onOpen('estado')}>
            <RefreshCw aria-hidden />
            Cambiar estado
          </Button>
          <Menu
            trigger={
              <Button>
                Asignar
                <ChevronDown aria-hidden />
              </Button>
            }
          >
            <MenuItem icon={<Cog />} onClick={() => onOpen('tecnico')}>
              Asignar técnico
            </MenuItem>
            <MenuItem icon={<UserRound />} onClick={() => onOpen('agente')}>
              Asignar agente
            </MenuItem>
          </Menu>
        </>
      )}
    </ChosenRows>
  )
}
