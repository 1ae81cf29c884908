import { readOwn, writeOwn } from '@/lib/storage'
import { isSecretName } from '@/offline/queue/sensitive'

const KEY = 'db_console_history'
export const DB_CONSOLE_HISTORY_LIMIT = 50

export function loadConsoleHistory(): string[] {
  const kept = readOwn<unknown>(KEY)
  return Array.isArray(kept) ? kept.filter(command => typeof command === 'string') : []
}

/** A command that names a password or a key is remembered for the visit only. */
const isKeepable = (command: string) =>
  !/clave|contraseñ/i.test(command) && !(command.match(/\w+/g) ?? []).some(isSecretName)

export const saveConsoleHistory = (history: readonly string[]) =>
  writeOwn(KEY, history.filter(isKeepable).slice(0, DB_CONSOLE_HISTORY_LIMIT))

/** Newest first, each once. */
export const withCommand = (history: readonly string[], command: string) => [
  command,
  ...history.filter(other => other !== command),
]
