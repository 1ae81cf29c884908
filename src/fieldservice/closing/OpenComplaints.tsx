import { useEffect, useRef } from 'react'
import { Alert } from '@/ui/Alert'

type OpenComplaintsProps = {
  complaints: string[]
  /** How often somebody has tried to send. */
  tries: number
}

/** What is still missing, above the button that asked for it. */
export function OpenComplaints({ complaints, tries }: OpenComplaintsProps) {
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (tries > 0) list.current?.scrollIntoView({ block: 'center' })
  }, [tries])
  if (tries === 0 || complaints.length === 0) return null
  return (
    <div ref={list}>
      <Alert tone="error">
        <p className="font-medium">Falta para cerrar:</p>
        <ul className="list-disc pl-4">
          {complaints.map(complaint => (
            <li key={complaint}>{complaint}</li>
          ))}
        </ul>
      </Alert>
    </div>
  )
}
