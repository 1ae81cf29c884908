/*
 * Draws each screen as a card with its title, its fields and the button at its end. Nothing in it
 * can be operated: the boxes and buttons are plain text. It is fed by the form while somebody
 * writes, so titles, labels and fields may still be missing, and each has a stand-by text.
 */
import { componentOf, type FlowField, type FlowScreen, hasOptions } from '@/messaging/model/whatsappFlows'

/** The screens as clients see them, one below the other. */
export function FlowPreview({ pantallas }: { pantallas: readonly FlowScreen[] }) {
  if (!pantallas.length) return <p className="text-muted-foreground">Este Flow aún no tiene pantallas.</p>
  // Fields are keyed by `nombre`, which therefore has to be unique within a screen. Only the last
  // screen ends with “Enviar”: three screens show “Continuar”, “Continuar”, “Enviar”.
  return (
    <ol className="flex flex-col gap-4">
      {pantallas.map(({ titulo, campos }, place) => (
        <li key={place} className="rounded-lg border border-border bg-background p-4">
          <p className="mb-3 border-border border-b pb-2 text-center font-semibold">
            {titulo || `Pantalla ${place + 1}`}
          </p>
          <ul className="flex flex-col gap-3">
            {campos.map(field => (
              <li key={field.nombre}>
                <PreviewField field={field} />
              </li>
            ))}
            {!campos.length && <li className="text-center text-muted-foreground">Sin campos</li>}
          </ul>
          <p className="mt-4 rounded-full bg-success-soft py-2 text-center font-medium text-success-ink">
            {place === pantallas.length - 1 ? 'Enviar' : 'Continuar'}
          </p>
        </li>
      ))}
    </ol>
  )
}

function PreviewField({ field: { tipo, etiqueta, requerido, opciones } }: { field: FlowField }) {
  const label = (
    <>
      {etiqueta || componentOf(tipo).label}
      {!requerido && <span className="text-muted-foreground"> (opcional)</span>}
    </>
  )
  if (tipo === 'OptIn') return <span>☐ {label}</span>
  // A `Dropdown` has options too, but is drawn closed, as a box with an arrow, so it falls through
  // to the end.
  if (hasOptions(tipo) && tipo !== 'Dropdown')
    return (
      <>
        <p className="mb-1">{label}</p>
        {opciones.map((option, place) => (
          <p key={place} className="text-muted-foreground">
            {tipo === 'CheckboxGroup' ? '☐' : '○'} {option}
          </p>
        ))}
      </>
    )
  // What is left is a box with the label inside. A type without a case of its own looks like a
  // line of text.
  return (
    <div className="rounded-md border border-input bg-card px-3 py-2">
      {label}
      {tipo === 'Dropdown' && <span className="float-right text-muted-foreground">▾</span>}
      {tipo === 'DatePicker' && <span className="float-right">📅</span>}
      {tipo === 'TextArea' && <div className="h-8" />}
    </div>
  )
}
