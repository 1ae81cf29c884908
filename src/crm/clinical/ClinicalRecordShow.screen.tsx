/*
 * Shows the clinical record of one contact on four tabs: medical data, consultations, files and
 * notes. The panels receive the same bundle of record, permissions and date format, and ask for
 * dialogs through callbacks. This screen owns the single dialog state, so at most one is open at a
 * time. The chosen tab is kept in the address.
 */
import { Head } from '@inertiajs/react'
import { ClipboardList, FolderOpen, HeartPulse, Stethoscope } from 'lucide-react'
import { useState } from 'react'
import { ArchivosTab } from '@/crm/clinical/ArchivosTab'
import { ConsultaDetailModal } from '@/crm/clinical/ConsultaDetailModal'
import { ConsultasTab } from '@/crm/clinical/ConsultasTab'
import { DatosMedicosTab } from '@/crm/clinical/DatosMedicosTab'
import { NotasTab } from '@/crm/clinical/NotasTab'
import { NuevaConsultaModal } from '@/crm/clinical/NuevaConsultaModal'
import { NuevaNotaModal } from '@/crm/clinical/NuevaNotaModal'
import { NuevoArchivoModal } from '@/crm/clinical/NuevoArchivoModal'
import { formatFecha, type Patient } from '@/crm/clinical/patient'
import type { ConsultaClinica, HistoriaClinica, NotaClinica } from '@/crm/model/clinical'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { TabList } from '@/ui/Tabs'

type ClinicalRecordShowProps = {
  contacto: Patient
  /**
   * May be null or missing for a contact without a record; the panels then get an empty object.
   */
  historiaClinica?: HistoriaClinica | null
  tiposSangre?: string[]
  /** Both by key, in the order in which they are offered. */
  categoriasArchivo?: Record<string, string>
  tiposNota?: Record<string, string>
  puedeCrear?: boolean
  puedeEditar?: boolean
  puedeEliminar?: boolean
}

/**
 * For `consulta` and `nota`, leaving out the entry means a new one and passing it means editing
 * that one. `detalle` cannot do without its consultation.
 */
type OpenDialog =
  | { kind: 'consulta'; consulta?: ConsultaClinica }
  | { kind: 'detalle'; consulta: ConsultaClinica }
  | { kind: 'nota'; nota?: NotaClinica }
  | { kind: 'archivo' }

export default function ClinicalRecordShow(props: ClinicalRecordShowProps) {
  const { contacto, tiposSangre = [], categoriasArchivo = {}, tiposNota = {} } = props
  // A permission that is not passed counts as refused.
  const { puedeCrear = false, puedeEditar = false, puedeEliminar = false } = props
  const historiaClinica = props.historiaClinica ?? {}
  const tabs = [
    { value: 'datos', label: 'Datos Médicos', icon: <HeartPulse /> },
    { value: 'consultas', label: 'Consultas', icon: <Stethoscope /> },
    { value: 'archivos', label: 'Archivos', icon: <FolderOpen /> },
    { value: 'notas', label: 'Notas', icon: <ClipboardList /> },
  ]
  const [tab, setTab] = useTabInAddress(tabs)
  // Held here and handed to the medical data panel together with its setter.
  const [editandoDatos, setEditandoDatos] = useState(false)
  // The content stays while the dialog fades away, and each opening begins anew.
  const [dialog, setDialog] = useState<{ number: number; open: boolean; of?: OpenDialog }>({
    number: 0,
    open: false,
  })
  // Raises the number with each opening: the first goes from 0 to 1, the next to 2. As the form
  // dialogs use it as their key, React mounts them afresh, and a draft from the last opening does
  // not come back.
  const show = (of: OpenDialog) => setDialog({ number: dialog.number + 1, open: true, of })
  const shared = {
    open: dialog.open,
    // Changes only `open`, leaving `of` in place, so the dialog stays mounted with its content
    // while it closes.
    onClose: () => setDialog(now => ({ ...now, open: false })),
  }
  // Spread into each panel. Add here what all of them need, and pass the rest to a single panel
  // directly.
  const panel = { historiaClinica, contacto, puedeCrear, puedeEditar, puedeEliminar, formatFecha }
  // Without this permission the header gets null instead of a link back to the contact.
  const canGoBack = can(useUser(), 'ver crm contactos')
  const name = fullName(contacto)
  const { of: shown } = dialog
  // Only the medical data panel stays mounted and is merely hidden; the others are removed when
  // their tab is left, so the category chosen under files starts over on return. The detail dialog
  // has no key because it takes its consultation from the props. Without a `rut`, the subtitle is
  // just "Historia Clínica", with no separator.
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          subtitle={['Historia Clínica', contacto.rut].filter(Boolean).join(' · ')}
          icon={<HeartPulse />}
          backHref={canGoBack ? route('crm.contactos.show', contacto.id) : null}
        />
      }
    >
      <Head title="Historia Clínica" />
      <TabList
        className="overflow-x-auto border-border border-b [&_[role=tab]]:shrink-0"
        value={tab}
        onChange={setTab}
        items={tabs}
      />
      {/* What is being typed there outlives a look at the other panels. */}
      <div className={tab === 'datos' ? 'contents' : 'hidden'}>
        <DatosMedicosTab {...panel} {...{ tiposSangre, editandoDatos, setEditandoDatos }} />
      </div>
      {tab === 'consultas' && (
        <ConsultasTab
          {...panel}
          onNuevaConsulta={() => show({ kind: 'consulta' })}
          onEditarConsulta={consulta => show({ kind: 'consulta', consulta })}
          onVerConsulta={consulta => show({ kind: 'detalle', consulta })}
        />
      )}
      {tab === 'archivos' && (
        <ArchivosTab
          {...panel}
          categoriasArchivo={categoriasArchivo}
          onNuevoArchivo={() => show({ kind: 'archivo' })}
        />
      )}
      {tab === 'notas' && (
        <NotasTab
          {...panel}
          tiposNota={tiposNota}
          onNuevaNota={() => show({ kind: 'nota' })}
          onEditarNota={nota => show({ kind: 'nota', nota })}
        />
      )}
      {shown?.kind === 'consulta' && (
        <NuevaConsultaModal key={dialog.number} {...shared} contacto={contacto} consulta={shown.consulta} />
      )}
      {shown?.kind === 'detalle' && <ConsultaDetailModal {...shared} consulta={shown.consulta} />}
      {shown?.kind === 'nota' && (
        <NuevaNotaModal
          key={dialog.number}
          {...shared}
          contacto={contacto}
          nota={shown.nota}
          tiposNota={tiposNota}
        />
      )}
      {shown?.kind === 'archivo' && (
        <NuevoArchivoModal
          key={dialog.number}
          {...shared}
          contacto={contacto}
          categoriasArchivo={categoriasArchivo}
        />
      )}
    </AppLayout>
  )
}
