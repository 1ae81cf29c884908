/*
 * Shows employees their own card, one side at a time, with a larger code for others to scan. The
 * record is turned into a drawable card, falling back to a plain design if it can't be read, and
 * its state decides the warning and the validity badge. Without a record the page says that there
 * is no card yet.
 */
import { Head } from '@inertiajs/react'
import { BadgeCheck, CreditCard, FlipHorizontal2, TriangleAlert, Wifi, WifiOff } from 'lucide-react'
import { useState } from 'react'
import { FittedCard } from '@/hr/credentials/FittedCard'
import { type Face, IdCardFace } from '@/hr/credentials/IdCardFace'
import { QrCode } from '@/hr/credentials/QrCode'
import { cardStates, type IdCardRecord, openedCard, type ShownCard } from '@/hr/model/cards'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Spread over the reopened card, so its extra fields are an empty list whatever openedCard
 * returns.
 */
const FLAT = { camposCustom: [] }

/** A design that can't be read any more costs its colours, not the card. */
function shownCard(record: IdCardRecord): ShownCard {
  // Worked out before the try because both ways out need it: the photo survives even when the
  // design is lost.
  const photo = record.foto_url || record.foto_url_calculada || null
  try {
    return { ...openedCard(record), photo }
  } catch {
    // Opens the record again without its two stored design values. This call lies outside the try,
    // so an error with some other cause is still thrown.
    return { ...openedCard({ ...record, datos_json: null, campos_custom: null }), ...FLAT, photo }
  }
}

/**
 * null means that the person has no card; the header then goes without its state badge too.
 */
export default function MiCredencial({ credencial }: { credencial: IdCardRecord | null }) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mi Credencial"
          subtitle="Tu credencial digital"
          icon={<CreditCard />}
          badge={credencial && <StatusBadge of={cardStates} value={credencial.estado} />}
        />
      }
    >
      <Head title="Mi Credencial" />
      {credencial ? (
        <OwnCard record={credencial} />
      ) : (
        <div className="card">
          <EmptyState
            icon={CreditCard}
            title="Todavía no tienes credencial"
            description="Recursos Humanos la prepara y aparecerá aquí."
          />
        </div>
      )}
    </AppLayout>
  )
}

function OwnCard({ record }: { record: IdCardRecord }) {
  const [face, setFace] = useState<Face>('frente')
  const { isOnline } = useOnlineStatus()
  // Built anew on each render, so turning the card over also reads the record again.
  const card = shownCard(record)
  // Any state other than 'activa' counts as not valid, including one added later.
  const isValid = record.estado === 'activa'
  // An invalid card is still drawn, along with its code, under a warning. The card itself and the
  // button below it both turn it over. The connection badge tells whether the device is online and
  // has no bearing on validity.
  return (
    <div className="flex flex-col items-center gap-4 py-2">
      {!isValid && (
        <Alert tone="warning">
          Tu credencial está desactivada: quien la revise verá que no es válida. Habla con Recursos Humanos.
        </Alert>
      )}
      <FittedCard design={card.design}>
        <button
          type="button"
          aria-label={face === 'frente' ? 'Ver el dorso' : 'Ver el frente'}
          onClick={() => setFace(face === 'frente' ? 'dorso' : 'frente')}
          className="overflow-hidden rounded-xl border border-border text-left shadow-lg"
        >
          <IdCardFace face={face} card={card} />
        </button>
      </FittedCard>
      <Button variant="outline" onClick={() => setFace(face === 'frente' ? 'dorso' : 'frente')}>
        <FlipHorizontal2 /> Girar
      </Button>
      {record.qr_data && (
        <section className="card flex flex-col items-center gap-3 p-5 text-center">
          <QrCode text={record.qr_data} className="size-52" />
          <p className="text-muted-foreground">
            Quien lo lea con su teléfono verá si la credencial es válida.
          </p>
          <span className="flex gap-2">
            <Badge tone={isValid ? 'success' : 'warning'} icon={isValid ? <BadgeCheck /> : <TriangleAlert />}>
              {isValid ? 'Válida' : 'No válida'}
            </Badge>
            <Badge icon={isOnline ? <Wifi /> : <WifiOff />}>{isOnline ? 'Al día' : 'Sin conexión'}</Badge>
          </span>
        </section>
      )}
    </div>
  )
}
