import { Link } from '@inertiajs/react'
import { Alert } from '@/ui/Alert'

const RECORDS = {
  incidente: { has: 'Este incidente lo tiene', hasNobody: 'Este incidente no tiene técnico.' },
  tarea: { has: 'Esta tarea la tiene', hasNobody: 'Esta tarea no tiene técnico.' },
  ticket: { has: 'Este ticket lo tiene', hasNobody: 'Este ticket no tiene técnico.' },
}

type InOtherHandsProps = {
  record: keyof typeof RECORDS
  /** Whoever has it by now, if anybody. */
  technician: { id?: number | null; name?: string | null }
  /** A technician's own work, with its words. */
  ownWork: { href: string; label: string }
}

/** Says whose a visit is by now to the technician who had it, and leads to what is theirs. */
export const InOtherHands = ({ record, technician, ownWork }: InOtherHandsProps) => (
  <Alert tone="warning">
    {technician.id
      ? `${RECORDS[record].has} ${technician.name || 'otro técnico'}.`
      : RECORDS[record].hasNobody}{' '}
    <Link href={ownWork.href} className="font-medium underline">
      {ownWork.label}
    </Link>
  </Alert>
)
