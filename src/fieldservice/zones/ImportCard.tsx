import { useState } from 'react'
import { useTenantId } from '@/lib/useTenantId'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Checkbox } from '@/ui/Checkbox'
import { Field } from '@/ui/Field'

export function ImportCard() {
  const empresa = useTenantId()
  const [file, setFile] = useState<File | null>(null)
  const [creates, setCreates] = useState(true)
  // A new field after each import: the same file can be chosen again.
  const [round, setRound] = useState(0)
  const { busy, run } = useBusy<void>()
  const send = async () => {
    const data = { archivo: file, crear_comunas: creates ? '1' : '0' }
    await write('POST', route('fieldservice.zonas.store', empresa), data, { preserveScroll: true })
    setFile(null)
    setRound(round + 1)
  }
  return (
    <Card title="Importar Zonas desde Excel" className="flex flex-col gap-3">
      <div className="flex flex-wrap items-end gap-4">
        <Field label="Archivo Excel (.xlsx, .csv)">
          <input
            key={round}
            type="file"
            accept=".xlsx,.xls,.csv"
            className="control h-auto py-1.5"
            onChange={event => setFile(event.target.files?.[0] ?? null)}
          />
        </Field>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
        <label className="flex min-h-9 items-center gap-2 max-phone:min-h-11">
          <Checkbox checked={creates} onCheckedChange={setCreates} />
          Crear comunas que no existan
        </label>
        <Button disabled={!file || busy} onClick={() => run(send)}>
          {busy ? 'Importando...' : 'Importar'}
        </Button>
      </div>
      <p className="text-muted-foreground text-xs">
        El archivo debe tener columnas: zona (cercana/lejana/extrema), region (número romano), comuna (nombre)
      </p>
    </Card>
  )
}
