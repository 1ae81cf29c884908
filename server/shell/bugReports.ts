/*
 * Takes bug reports from users and guards the screenshots sent with them. A report is validated,
 * its screenshot goes to private storage, and the record keeps the resulting path; the guard later
 * compares that path with the requested address. A reporter with a corporate phone also gets
 * thanks by WhatsApp.
 */
import { guardedFiles } from '../core/guardedFiles'
import { sendWhatsApp } from '../core/outbox'
import { collection, type Stored } from '../core/records'
import { back } from '../core/replies'
import { post } from '../core/routes'
import { storePrivate } from '../core/storage'
import { file, max, optional, type Rule, required, validate } from '../core/validation'

type BugReport = Stored & {
  titulo: string
  descripcion: string
  url: string | null
  navegador: string | null
  captura: string | null
  usuario_id: number
}

/**
 * Gives false, so no complaint, for anything that isn't a File; whether there has to be one is for
 * the other rules to say.
 */
const image: Rule = {
  check: value =>
    value instanceof File && !value.type.startsWith('image/') && 'La captura debe ser una imagen.',
}

const bugReports = collection<BugReport>('reportes_errores')

const store = post('bug-reports.store', async ({ user }) => {
  const { captura, ...report } = validate(
    {
      titulo: [required, max(255)],
      descripcion: [required, max(5000)],
      url: [optional, max(2000)],
      navegador: [optional, max(50)],
      captura: [optional, file, image, max(5 * 1024)],
    },
    { labels: { titulo: 'título', descripcion: 'descripción' } },
  )
  // The screenshot is stored while the fields are being put together, so if that fails no report
  // is created.
  const { id } = bugReports.create({
    titulo: report.titulo,
    descripcion: report.descripcion,
    url: report.url ?? null,
    navegador: report.navegador ?? null,
    captura: captura ? await storePrivate(captura, 'reportes') : null,
    usuario_id: user.id,
  })
  if (user.telefono_corporativo) {
    sendWhatsApp(
      user.telefono_corporativo,
      `🐛 Recibimos tu reporte #${id}: ${report.titulo}. Gracias por avisar.`,
    )
  }
  return back()
})

/** Screenshots show what their author was working on: customers, too. */
const screenshots = guardedFiles('reportes', ({ user }, address) =>
  user
    ? bugReports.first(one => one.usuario_id === user.id && `/storage/${one.captura}` === address) && {}
    : undefined,
)

export default [store, screenshots]
