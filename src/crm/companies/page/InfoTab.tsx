/*
 * Shows a company's record in two columns on large screens and in one below that size. The left
 * side holds the company's facts and contact details, all read from the company prop. The right
 * side holds its tasks and activities, whose cards get only the entity type and the id from here.
 */
import { ActividadesCard } from '@/crm/activities/ActividadesCard'
import { TareasCard } from '@/crm/activities/TareasCard'
import { HabilitadoBadge } from '@/crm/companies/badges'
import { companySizes } from '@/crm/model/companies'
import type { CompanyWithAll } from '@/crm/model/companyPage'
import { formatDay } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { OutsideLink } from '@/ui/OutsideLink'

const LINK = 'text-primary-ink underline-offset-2 hover:underline'

export function InfoTab({ company }: { company: CompanyWithAll }) {
  // The phone link keeps only digits and plus signs, so "+54 9 (11) 5555-0000" dials
  // +5491155550000 while the text shows the number as stored. The listed city's name comes first,
  // and ciudad_texto stands in when that name is missing or empty. The entries of
  // datos_fiscales_custom follow the country as extra rows, each key serving as the label; null
  // adds no rows, because Object.entries would throw on it without the fallback to an empty
  // object.
  const { id, logo, tamaño, email, telefono, pais, ciudad, datos_fiscales_custom } = company
  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
      <div className="flex min-w-0 flex-col gap-4">
        <Card title="Empresa" className="flex flex-col gap-4">
          {logo && (
            <img src={storageUrl(logo)} alt="" className="max-h-16 max-w-40 self-start object-contain" />
          )}
          <Facts
            facts={[
              ['Razón social', company.nombre_legal],
              ['RUT', company.rut],
              ['Giro', company.giro],
              ['Industria', company.industria],
              ['Tamaño', tamaño && companySizes.label(tamaño)],
              ['Origen', company.origen],
              ['Situación', <HabilitadoBadge key="enabled" habilitado={company.habilitado} />],
              ['Creada', formatDay(company.created_at, '')],
            ]}
          />
        </Card>
        <Card title="Contacto">
          <Facts
            facts={[
              [
                'Teléfono',
                telefono && (
                  <a href={`tel:${telefono.replace(/[^\d+]/g, '')}`} className={LINK}>
                    {telefono}
                  </a>
                ),
              ],
              [
                'Correo',
                email && (
                  <a href={`mailto:${email}`} className={LINK}>
                    {email}
                  </a>
                ),
              ],
              ['Sitio web', company.sitio_web && <OutsideLink key="web" address={company.sitio_web} />],
              ['Facturación', company.contacto_facturacion],
              ['Dirección', company.direccion],
              ['Comuna', company.comuna],
              ['Ciudad', ciudad?.nombre_ciudad || company.ciudad_texto],
              ['País', pais?.nombre_pais],
              ...Object.entries(datos_fiscales_custom ?? {}),
            ]}
          />
        </Card>
      </div>
      <div className="flex min-w-0 flex-col gap-4">
        <TareasCard entityType="empresa" entityId={id} />
        <ActividadesCard entityType="empresa" entityId={id} />
      </div>
    </div>
  )
}
