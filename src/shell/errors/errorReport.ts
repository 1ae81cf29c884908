/*
 * Puts an error, the browser and the page's address, once through `withoutSecrets`, into plain
 * text under Spanish headings.
 */
import { withoutSecrets } from '@/offline/queue/sensitive'

/** The text that a user copies and sends to support. */
export function errorReport(error: Error | null, componentStack?: string | null): string {
  const lines = [
    '=== REPORTE DE ERROR ===',
    `Fecha: ${new Date().toISOString()}`,
    `URL: ${withoutSecrets(location.href)}`,
    `Navegador: ${navigator.userAgent}`,
    '',
    '--- ERROR ---',
    `Mensaje: ${error?.message || 'Sin mensaje'}`,
    `Nombre: ${error?.name || 'Error'}`,
    '',
  ]
  if (error?.stack) lines.push('--- STACK TRACE ---', error.stack, '')
  if (componentStack) lines.push('--- COMPONENTES ---', componentStack)
  // Each entry gets its own newline, so an empty one leaves a blank line between sections.
  return lines.map(line => `${line}\n`).join('')
}
