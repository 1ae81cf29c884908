/*
 * Reports an import in a success box: three counters, then the merchant codes that weren't found
 * and the number of errors, each only where there are some. The errors are counted but not spelled
 * out.
 */
import type { ContactImportResult } from '@/servicedesk/imports/contacts/contactImport'
import { Notice } from '@/servicedesk/imports/Notice'

/** More codes than these are a matter for the import's own page. */
const SHOWN = 5

/** What became of the workbook that was just sent. */
export function ContactImportOutcome({ result }: { result: ContactImportResult }) {
  const { contactos_nuevos, contactos_actualizados, total_procesados } = result
  // A list that is left out counts as empty.
  const { comercios_no_encontrados: missing = [], errores = [] } = result
  // Seven missing codes show (7), the first five and '...'; exactly five show no dots.
  return (
    <Notice
      tone="success"
      title="✓ Importación completada"
      lines={[
        `• Contactos nuevos: ${contactos_nuevos}`,
        `• Contactos actualizados: ${contactos_actualizados}`,
        `• Total procesados: ${total_procesados}`,
      ]}
    >
      {missing.length > 0 && (
        <div>
          <p className="text-warning-ink">⚠️ Comercios no encontrados ({missing.length}):</p>
          <p className="wrap-anywhere">
            {missing.slice(0, SHOWN).join(', ')}
            {missing.length > SHOWN && '...'}
          </p>
        </div>
      )}
      {errores.length > 0 && <p className="text-error-ink">❌ Errores ({errores.length})</p>}
    </Notice>
  )
}
