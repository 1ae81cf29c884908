import { csrfToken } from '@/lib/csrf'

/** Sends rows back to the server, which answers with a file in a window of its own. */
export function exportRows(tipo: 'duplicados' | 'logs', importacion_id: number, rows: object[]): void {
  const form = document.createElement('form')
  Object.assign(form, { method: 'POST', action: route('qpl.import.export'), target: '_blank' })
  const fields = { _token: csrfToken(), tipo, importacion_id, data: JSON.stringify(rows) }
  for (const [name, value] of Object.entries(fields)) {
    const input = document.createElement('input')
    Object.assign(input, { type: 'hidden', name, value: String(value) })
    form.append(input)
  }
  document.body.append(form)
  form.submit()
  form.remove()
}
