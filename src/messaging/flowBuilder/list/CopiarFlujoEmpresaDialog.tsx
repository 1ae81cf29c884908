/*
 * Lets somebody choose a company and copies a flow to it. The companies are looked up while the
 * dialog is open, the chosen id is matched against that list, and only a match enables the copy
 * button. A recorded copy hands the reply to the caller and closes the dialog; any other outcome
 * leaves it open with a message, so the same choice can be tried again.
 */
import { ArrowRight, Building2, LoaderCircle } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import type { FlowRecord } from '@/messaging/model/flows'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { firstComplaint } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Field } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type Company = { id: number; nombre: string; ruc?: string | null }
type CopiarFlujoEmpresaDialogProps = {
  open: boolean
  onOpenChange: (open: boolean) => void
  flujo: Pick<FlowRecord, 'id' | 'nombre'>
  /**
   * Called before the dialog asks to be closed, with the reply as it came.
   */
  onSuccess?: (reply: unknown) => void
}

/** Hands a flow to another company. Mount it with a `key` for each opening: it begins anew. */
export function CopiarFlujoEmpresaDialog(props: CopiarFlujoEmpresaDialogProps) {
  const { open, onOpenChange, flujo, onSuccess } = props
  // An address is given only while the dialog is open.
  const { data, loading, error } = useLookup<{ empresas?: Company[] }>(
    open ? route('whatsapp.flujos.empresas-disponibles') : null,
  )
  // Kept as a string because the options of the select have string values; company 12 is `"12"`
  // here.
  const [chosenId, setChosenId] = useState<string | null>(null)
  const [complaint, setComplaint] = useState('')
  const { busy, run } = useBusy()
  // Empty while loading and after a failed lookup, so nothing can be chosen then and the button
  // stays disabled.
  const companies = data?.empresas ?? []
  // Looked up anew on each render: an id that is no longer in the list counts as no choice.
  const chosen = companies.find(({ id }) => String(id) === chosenId)

  const copy = async () => {
    // Clears the message of an earlier try, which would otherwise stay on screen during the next
    // one.
    setComplaint('')
    // The id goes out as a number again: `"12"` becomes 12. The empty fallback would give NaN, but
    // the button can't be pressed without a chosen company.
    const outcome = await judgedCall('POST', route('whatsapp.flujos.copiar-empresa', flujo.id), {
      body: { empresa_destino_id: Number.parseInt(chosenId ?? '', 10) },
    })
    if (outcome.kind === 'recorded') {
      onSuccess?.(outcome.data)
      onOpenChange(false)
    } else {
      // Field errors are read from a refusal only. Other failures, and refusals without a
      // complaint, get the general text.
      const reason = outcome.kind === 'refused' ? firstComplaint(outcome.errors) : undefined
      setComplaint(reason ?? 'Error al copiar el flujo')
    }
  }
  // While a copy is running, the dialog's own requests to close are ignored and the cancel button
  // is disabled, so the outcome still finds the dialog open. At the bottom, a complaint about the
  // copy takes precedence over a failed lookup.
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => isOpen || busy || onOpenChange(false)}
      title={
        <span className="flex items-center gap-2">
          <Building2 className="size-4" aria-hidden /> Copiar Flujo a Otra Empresa
        </span>
      }
      description={`Selecciona la empresa destino donde se copiará el flujo "${flujo.nombre}". El flujo se creará inactivo.`}
      footer={
        <>
          <Button variant="outline" disabled={busy} onClick={() => onOpenChange(false)}>
            Cancelar
          </Button>
          <Button disabled={busy || loading || !chosen} onClick={() => void run(copy)}>
            {busy ? <LoaderCircle className="animate-spin" /> : <Building2 />}
            {busy ? 'Copiando...' : 'Copiar Flujo'}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        <p className="rounded-md bg-muted p-3 text-sm">
          <span className="block text-muted-foreground">Flujo a copiar:</span>
          <strong>{flujo.nombre}</strong>
        </p>
        {loading ? (
          <p className="flex items-center gap-2 text-muted-foreground">
            <LoaderCircle className="size-4 animate-spin" aria-hidden /> Cargando empresas...
          </p>
        ) : (
          <Field label="Empresa destino">
            <SearchableSelect
              value={chosenId}
              onValueChange={setChosenId}
              placeholder="Selecciona una empresa..."
              emptyText={error ?? 'No hay empresas disponibles'}
              options={companies.map(({ id, nombre, ruc }) => ({
                value: String(id),
                label: nombre,
                note: ruc ? `RUC: ${ruc}` : undefined,
              }))}
            />
          </Field>
        )}
        {chosen && (
          <p className="flex items-center gap-2 font-medium">
            Velora <ArrowRight className="size-4" aria-hidden /> {chosen.nombre}
          </p>
        )}
        <Alert tone="warning">
          El flujo copiado estará <strong>inactivo</strong> por defecto. La empresa destino deberá activarlo
          manualmente.
        </Alert>
        {(complaint || error) && (
          <Alert tone="error">{complaint || 'Error al cargar empresas disponibles'}</Alert>
        )}
      </div>
    </Dialog>
  )
}
