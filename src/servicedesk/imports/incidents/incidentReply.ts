/*
 * Turns the server's answer about an incident file into what an import run keeps, and tells the
 * result in a toast. Both incident imports pass their replies through `readReply` and their
 * finished runs to `tellCounts`.
 */
import { router } from '@inertiajs/react'
import { counted } from '@/lib/format'
import type { ImportRun } from '@/shell/imports/importRuns'
import { appToast } from '@/ui/toast'

/** What the server says of a file that changes incidents. */
export type IncidentReply = {
  exitosos: number
  errores: number
  detalles?: { fila?: number; estado: string; mensaje: string }[]
}

/**
 * Goes by how `estado` begins, in either letter case: "Importado" is accepted, "error" is refused.
 */
const isRefused = ({ estado }: { estado: string }) => !/^(exitoso|ok|success|importado)/i.test(estado)

export const readReply = ({ exitosos, errores, detalles = [] }: IncidentReply) => ({
  counts: { exitosos, errores },
  refused: detalles.filter(isRefused).map(({ fila, mensaje }) => ({ row: fila, reason: mensaje })),
})

/** `many`: "actualizados" beside the failures; `all`: "estados actualizados correctamente" without any. */
export function tellCounts({ counts }: ImportRun, many: string, all: string): void {
  // A count that is absent is taken as 0, and when both are 0 no toast appears.
  const { exitosos = 0, errores = 0 } = counts
  if (exitosos > 0 && errores > 0) appToast.info(`✅ ${exitosos} ${many} | ⚠️ ${errores} con errores`)
  else if (exitosos > 0) appToast.success(`✅ ${exitosos} ${all}`)
  else if (errores > 0) appToast.warning(`⚠️ ${counted(errores, 'registro')} con errores`)
}

export const refreshIncidents = () => router.reload({ only: ['incidentes'] })
