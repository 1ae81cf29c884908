/*
 * Shows one benefit agreement with its image, category, discount, conditions, contact facts and
 * document link. The page gets a loaded record and two permission flags, so it fetches nothing
 * itself; the flags decide which header actions exist. Whether the agreement has ended is worked
 * out once against today's date and then used in both columns. The discount code sits in its own
 * small component because it is the one part with state: whether the code has been copied.
 */
import { Head } from '@inertiajs/react'
import { BadgePercent, Check, Copy, Download, Gift, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Chip } from '@/hr/ContentCard'
import { deleteRecord } from '@/hr/deleteRecord'
import { AGREEMENT_CATEGORIES, type BenefitAgreementRecord, hasExpired } from '@/hr/model/agreements'
import { copyText } from '@/lib/device/copyText'
import { formatDay, formatPercent, today } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { OutsideLink } from '@/ui/OutsideLink'
import { appToast } from '@/ui/toast'

/**
 * Both flags are optional and count as false when left out, so a page that sends neither offers
 * just the way back. They decide what is drawn here and nothing else.
 */
type AgreementShowProps = { convenio: BenefitAgreementRecord; canEdit?: boolean; canDelete?: boolean }

export default function AgreementShow({ convenio, canEdit = false, canDelete = false }: AgreementShowProps) {
  // The default covers undefined but not null, so condiciones must be a list or absent for its
  // length to be read below. Each condition's text is also its React key, so two equal texts in
  // one agreement would clash.
  const { id, titulo, empresa_convenio, categoria, descuento_porcentaje, condiciones = [] } = convenio
  // One answer drives both the "Vencido" badge and the label of the end date, "Venció el" or
  // "Vigente hasta", so the two can't contradict each other.
  const isOver = hasExpired(convenio, today())
  // Optional parts are drawn when their value is truthy. The discount uses a ternary ending in
  // null instead of &&, since React would print a bare 0 for an agreement with a discount of zero.
  // A category without an entry in AGREEMENT_CATEGORIES shows its raw value. The phone link drops
  // all whitespace, so "+56 2 2345" dials "+5622345" while the reader still sees the spaced
  // number.
  return (
    <AppLayout
      header={
        <PageHeader
          title={titulo}
          subtitle={empresa_convenio}
          icon={<Gift />}
          actions={[
            backAction(route('rrhh.convenios.index')),
            ...(canEdit
              ? [{ label: 'Editar', icon: <Pencil />, href: route('rrhh.convenios.edit', id) }]
              : []),
            ...(canDelete
              ? [
                  {
                    label: 'Eliminar',
                    icon: <Trash2 />,
                    variant: 'destructive' as const,
                    // The title goes into the message so that the reader can tell which agreement
                    // is about to go. The void marks the returned promise as deliberately not
                    // awaited.
                    onClick: () =>
                      void deleteRecord(
                        route('rrhh.convenios.destroy', id),
                        '¿Eliminar convenio?',
                        `Se eliminará "${titulo}".`,
                      ),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={`${titulo} - RRHH`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[2fr_1fr]">
        <article className="card overflow-hidden">
          {convenio.imagen_url && (
            <img
              src={storageUrl(convenio.imagen_url)}
              alt=""
              className="max-h-64 w-full bg-muted object-cover"
            />
          )}
          <div className="flex flex-col gap-4 p-4">
            <div className="flex flex-wrap gap-1.5">
              <Chip>{AGREEMENT_CATEGORIES[categoria] ?? categoria}</Chip>
              {descuento_porcentaje ? (
                <Badge tone="success" icon={<BadgePercent />}>
                  {formatPercent(descuento_porcentaje)} dcto
                </Badge>
              ) : null}
              {isOver && <Badge tone="error">Vencido</Badge>}
            </div>
            {convenio.beneficio && <p className="font-medium text-base">{convenio.beneficio}</p>}
            {convenio.descripcion && <p className="whitespace-pre-line">{convenio.descripcion}</p>}
            {condiciones.length > 0 && (
              <ul className="list-disc pl-5 text-muted-foreground">
                {condiciones.map(text => (
                  <li key={text}>{text}</li>
                ))}
              </ul>
            )}
            {convenio.codigo_descuento && <DiscountCode code={convenio.codigo_descuento} />}
          </div>
        </article>
        <Card title="Contacto" className="flex flex-col gap-4">
          <Facts
            facts={[
              ['Empresa', empresa_convenio],
              [
                isOver ? 'Venció el' : 'Vigente hasta',
                convenio.fecha_termino ? formatDay(convenio.fecha_termino) : false,
              ],
              [
                'Teléfono',
                convenio.telefono ? (
                  <a key="telefono" href={`tel:${convenio.telefono.replace(/\s/g, '')}`}>
                    {convenio.telefono}
                  </a>
                ) : (
                  false
                ),
              ],
              [
                'Correo',
                convenio.email ? (
                  <a key="correo" href={`mailto:${convenio.email}`}>
                    {convenio.email}
                  </a>
                ) : (
                  false
                ),
              ],
              [
                'Sitio web',
                convenio.url_convenio ? <OutsideLink key="sitio" address={convenio.url_convenio} /> : false,
              ],
            ]}
          />
          {convenio.documento && (
            <a
              href={route('rrhh.convenios.documento', id)}
              download
              className={buttonClass({ variant: 'outline', className: 'self-start' })}
            >
              <Download /> Descargar documento
            </a>
          )}
        </Card>
      </div>
    </AppLayout>
  )
}

/**
 * Rendered when the agreement has a code, so the string that arrives here isn't empty.
 */
function DiscountCode({ code }: { code: string }) {
  // Nothing sets this back to false: after one successful copy the check mark and the "Código
  // copiado" label stay for as long as the component is mounted.
  const [copied, setCopied] = useState(false)
  // Success and failure are the two arguments of one then, so a refused copy is turned into a
  // toast and the promise still settles without a rejection. That is why the click handler can
  // drop it with void. A failure leaves the icon as it was.
  const copy = () =>
    copyText(code).then(
      () => setCopied(true),
      () => appToast.error('No se pudo copiar el código'),
    )
  // The aria-label follows the state while the title stays the same, so a screen reader can learn
  // that the copy worked. A long code breaks anywhere instead of widening the card.
  return (
    <p className="flex flex-wrap items-center gap-2 rounded-md bg-muted py-1 pr-1 pl-3">
      Código: <span className="break-all font-bold font-mono">{code}</span>
      <Button
        variant="ghost"
        size="icon"
        className="ml-auto"
        aria-label={copied ? 'Código copiado' : 'Copiar código'}
        title="Copiar código"
        onClick={() => void copy()}
      >
        {copied ? <Check className="text-success" /> : <Copy />}
      </Button>
    </p>
  )
}
