/*
 * Shows a company's name and industry, then a list of facts and its notes. It keeps no state and
 * loads nothing; all it shows comes from empresa.
 */
import { Building2 } from 'lucide-react'
import { KnownFacts, MailLink, withoutProtocol } from '@/messaging/inbox/KnownFacts'
import type { ClientCompany } from '@/messaging/model/clientData'
import { OutsideLink } from '@/ui/OutsideLink'

export function SidebarCompanyInfo({ empresa }: { empresa: ClientCompany | null }) {
  // Without a company nothing is drawn, and the fields below can be read without further checks.
  if (!empresa) return null
  // Email and website become links only when they have text; otherwise the empty value itself goes
  // into the list. City and country are joined without their gaps: 'Santiago' with no country
  // gives 'Santiago', with no stray comma, and two missing ones give empty text.
  const { nombre_fantasia, industria, email, sitio_web, ciudad, pais, notas } = empresa
  return (
    <div className="flex flex-col gap-3">
      <div className="flex items-start gap-3">
        <Building2 className="mt-0.5 size-5 shrink-0 text-muted-foreground" aria-hidden />
        <div className="min-w-0">
          <p className="wrap-anywhere font-semibold">{nombre_fantasia}</p>
          {industria && <p className="text-muted-foreground">{industria}</p>}
        </div>
      </div>
      <KnownFacts
        facts={[
          ['RUT', empresa.rut],
          ['Teléfono', empresa.telefono],
          ['Email', email && <MailLink address={email} />],
          ['Dirección', empresa.direccion],
          ['Tamaño', empresa.tamaño],
          [
            'Sitio web',
            sitio_web && <OutsideLink address={sitio_web}>{withoutProtocol(sitio_web)}</OutsideLink>,
          ],
          ['Ubicación', [ciudad, pais].filter(Boolean).join(', ')],
          ['Cliente desde', empresa.created_at],
        ]}
      />
      {notas && (
        <div>
          <h4 className="font-medium text-muted-foreground text-xs">Notas:</h4>
          <p className="wrap-anywhere line-clamp-4 whitespace-pre-line">{notas}</p>
        </div>
      )}
    </div>
  )
}
