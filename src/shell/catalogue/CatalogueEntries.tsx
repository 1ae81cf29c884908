import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import type { Catalogue, Row } from '@/shell/catalogue/catalogue'
import { Entry } from '@/shell/catalogue/Entry'
import { EntryForm } from '@/shell/catalogue/EntryForm'
import { Button } from '@/ui/Button'
import { Looked } from '@/ui/Looked'

/** The list behind the gear. Each change asks for it again, and only the newest answer counts. */
export function CatalogueEntries({ of, onChange }: { of: Catalogue; onChange: () => void }) {
  const entries = useLookup<Row[] | { data: Row[] }>(of.list)
  const [adding, setAdding] = useState(false)
  const changed = () => {
    entries.reload()
    onChange()
  }
  return (
    <div className="flex flex-col gap-3">
      {of.store && !adding && (
        <Button variant="outline" className="self-start" onClick={() => setAdding(true)}>
          <Plus /> {of.addText}
        </Button>
      )}
      {of.store && adding && (
        <EntryForm
          of={of}
          method="POST"
          address={of.store}
          onDone={changed}
          onClose={() => setAdding(false)}
        />
      )}
      <Looked of={entries}>
        {answer => {
          const rows = Array.isArray(answer) ? answer : answer.data
          if (rows.length === 0)
            return <p className="py-6 text-center text-muted-foreground">{of.emptyText}</p>
          return (
            <ul className="divide-y divide-border border-border border-y">
              {rows.map(row => (
                <Entry key={row.id} of={of} row={row} onDone={changed} />
              ))}
            </ul>
          )
        }}
      </Looked>
    </div>
  )
}
