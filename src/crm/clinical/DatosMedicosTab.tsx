/*
 * Shows the standing medical data of a patient as cards, or the form for the same data while it is
 * being edited. The switch between the two belongs to the parent: the edit button asks for it
 * through setEditandoDatos, and the form gives it back when it is cancelled or saved. The small
 * components below the tab share one habit, a text of their own for missing data, so that a gap in
 * the record is visible as such.
 */
import {
  Activity,
  CircleUserRound,
  Droplet,
  Pencil,
  Phone,
  Pill,
  Ruler,
  Scale,
  TriangleAlert,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { DatosGeneralesForm } from '@/crm/clinical/DatosGeneralesForm'
import type { Patient } from '@/crm/clinical/patient'
import type { HistoriaClinica } from '@/crm/model/clinical'
import { formatNumber } from '@/lib/format'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

type DatosMedicosTabProps = {
  historiaClinica: HistoriaClinica
  tiposSangre: string[]
  contacto: Patient
  /**
   * Governs only the edit button. Which view is drawn depends on editandoDatos alone, so the
   * parent has to keep the two in step.
   */
  puedeEditar: boolean
  editandoDatos: boolean
  setEditandoDatos: (editing: boolean) => void
}

/**
 * Tones for the classification that comes with the record. The badge falls back to error for any
 * other text, and also when there is no classification.
 */
const BODY_MASS_TONES: Record<string, Tone | undefined> = { Normal: 'success', Sobrepeso: 'warning' }
/**
 * Raises the first character of each word and leaves the rest as it is: 'femenino' becomes
 * 'Femenino'. The match takes in the space before the letter, which upper-casing does not change.
 */
const inCapitals = (text: string) => text.replace(/(^|\s)\S/g, letter => letter.toUpperCase())

/** What holds for the patient at any time. */
export function DatosMedicosTab(props: DatosMedicosTabProps) {
  const { historiaClinica: record, puedeEditar, editandoDatos, setEditandoDatos } = props
  // The form receives all the props of the tab and picks the ones it knows. Its onCancel also runs
  // after a successful save, so this one callback covers both ways back to the cards.
  if (editandoDatos) return <DatosGeneralesForm {...props} onCancel={() => setEditandoDatos(false)} />
  // Weight and height show a dash when they are missing or 0. The body mass index is taken from
  // the record as it stands, not worked out from those two, and its box is left out without a
  // value; the double negation there keeps React from printing a bare 0.
  return (
    <div className="grid gap-4 lg:grid-cols-2">
      <Card
        title="Información Médica Básica"
        className="flex flex-col gap-3"
        action={
          puedeEditar && (
            <Button variant="outline" size="small" onClick={() => setEditandoDatos(true)}>
              <Pencil /> Editar
            </Button>
          )
        }
      >
        <Measure icon={<Droplet className="text-error" />} label="Tipo de Sangre">
          {record.tipo_sangre || 'No registrado'}
        </Measure>
        <Measure icon={<Scale />} label="Peso">
          {record.peso_kg ? `${formatNumber(record.peso_kg)} kg` : '-'}
        </Measure>
        <Measure icon={<Ruler />} label="Altura">
          {record.altura_cm ? `${formatNumber(record.altura_cm)} cm` : '-'}
        </Measure>
        {!!record.imc && (
          <div className="flex items-center justify-between gap-3 rounded-md bg-muted px-3 py-2">
            <div>
              <p className="text-muted-foreground text-xs">Índice de Masa Corporal</p>
              <p className="font-semibold text-2xl tabular-nums">{formatNumber(record.imc)}</p>
            </div>
            <Badge tone={BODY_MASS_TONES[record.imc_clasificacion ?? ''] ?? 'error'}>
              {record.imc_clasificacion}
            </Badge>
          </div>
        )}
        <Measure icon={<CircleUserRound />} label="Sexo Biológico">
          {record.sexo_biologico ? inCapitals(record.sexo_biologico) : 'No registrado'}
        </Measure>
      </Card>

      <Card title="Alergias y Medicamentos" className="flex flex-col divide-y divide-border">
        <Block
          icon={<TriangleAlert />}
          title="Alergias"
          look="text-error-ink"
          empty="Sin alergias registradas"
        >
          {record.alergias?.map(allergy => (
            <Badge key={allergy} tone="error">
              {allergy}
            </Badge>
          ))}
        </Block>
        <Block icon={<Pill />} title="Medicamentos Actuales" empty="Sin medicamentos registrados">
          {record.medicamentos_actuales?.map(({ nombre, dosis, frecuencia }, index) => (
            <div key={index} className="w-full rounded-md bg-muted px-3 py-1.5">
              <p className="font-medium">{nombre}</p>
              {(dosis || frecuencia) && (
                <p className="text-muted-foreground">{[dosis, frecuencia].filter(Boolean).join(' - ')}</p>
              )}
            </div>
          ))}
        </Block>
        <Block
          icon={<Activity />}
          title="Enfermedades Crónicas"
          look="text-warning-ink"
          empty="Sin enfermedades crónicas registradas"
        >
          {record.enfermedades_cronicas?.map(disease => (
            <Badge key={disease}>{disease}</Badge>
          ))}
        </Block>
      </Card>

      <div className="col-span-full">
        <Card title="Antecedentes" className="grid gap-4 phone:grid-cols-2">
          <Past title="Antecedentes Personales" empty="Sin antecedentes personales registrados">
            {record.antecedentes_personales}
          </Past>
          <Past title="Antecedentes Familiares" empty="Sin antecedentes familiares registrados">
            {record.antecedentes_familiares}
          </Past>
        </Card>
      </div>
      {record.contacto_emergencia_nombre && (
        <div className="col-span-full">
          <EmergencyContact record={record} />
        </div>
      )}
    </div>
  )
}

/**
 * One line with icon, label and value. The icon's size is set from here through the child
 * selector, so callers pass it bare or with a colour only.
 */
function Measure({ icon, label, children }: { icon: ReactNode; label: string; children: ReactNode }) {
  return (
    <p className="flex items-center gap-2.5 [&>svg]:size-4 [&>svg]:shrink-0">
      {icon}
      <span className="text-muted-foreground">{label}</span>
      <span className="ml-auto font-medium">{children}</span>
    </p>
  )
}

/**
 * The children are typed as an array because Block looks at their length. Callers pass the result
 * of an optional map, which is undefined when the record has no list.
 */
type BlockProps = { icon: ReactNode; title: string; look?: string; empty: string; children?: ReactNode[] }

/**
 * An undefined list and an empty one both lead to the empty text. A single element instead of an
 * array would have no length and be taken for empty.
 */
function Block({ icon, title, look, empty, children }: BlockProps) {
  return (
    <section className="flex flex-col gap-2 py-3 first:pt-0 last:pb-0">
      <h4 className={`flex items-center gap-2 font-medium [&>svg]:size-4 ${look ?? ''}`}>
        {icon}
        {title}
      </h4>
      {children?.length ? (
        <div className="flex flex-wrap gap-1.5">{children}</div>
      ) : (
        <p className="text-muted-foreground">{empty}</p>
      )}
    </section>
  )
}

/**
 * The text is shown with its line breaks, and long words may break anywhere so that they stay
 * inside the card. Null and an empty text both give the empty message.
 */
function Past({ title, empty, children }: { title: string; empty: string; children?: string | null }) {
  return (
    <section>
      <h4 className="mb-1 font-medium">{title}</h4>
      <p className="wrap-anywhere whitespace-pre-line text-muted-foreground">{children || empty}</p>
    </section>
  )
}

/**
 * Drawn only when the contact has a name, a condition the tab checks beforehand. Relation and
 * phone are each optional, and the dash between them appears only if both are there.
 */
function EmergencyContact({ record }: { record: HistoriaClinica }) {
  // The phone is shown as it was typed, but the link drops spaces, parentheses and hyphens: '(01)
  // 234-567' dials 01234567. A leading plus sign is kept.
  const phone = record.contacto_emergencia_telefono
  const relation = record.contacto_emergencia_relacion
  return (
    <Card title="Contacto de Emergencia" className="flex items-center gap-3">
      <Phone className="size-5 shrink-0 text-muted-foreground" aria-hidden />
      <div>
        <p className="font-medium">{record.contacto_emergencia_nombre}</p>
        <p className="text-muted-foreground">
          {relation}
          {relation && phone && ' - '}
          {phone && (
            <a href={`tel:${phone.replace(/[\s()-]/g, '')}`} className="text-primary-ink hover:underline">
              {phone}
            </a>
          )}
        </p>
      </div>
    </Card>
  )
}
