/*
 * Edits a block of free text: its content, alignment and font size, with a list of variables to
 * insert. Typing and inserting both report the complete new `contenido`, placeholders included; no
 * value is filled in here. The placeholders have the form `{{path}}`, which `interpolarVariables`
 * looks for.
 */
import { variablesOt } from '@/fieldservice/workOrders/bloqueDefaults'
import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { Divider } from '@/fieldservice/workOrders/settings/controls'
import { OwnChoice, OwnNumber } from '@/fieldservice/workOrders/settings/ownSettings'
import { Button } from '@/ui/Button'
import { Field, Textarea } from '@/ui/Field'

export function TextSettings(props: BlockSettingsProps) {
  const { bloque, onChange } = props
  // Anything but a string shows as empty text, and the next edit or insertion replaces it. The
  // buttons build on this value too, so they never write "undefined" into the text.
  const contenido = typeof bloque.contenido === 'string' ? bloque.contenido : ''
  // A button adds its placeholder at the very end, wherever the cursor stands, and without a
  // space: "OT" and the key `ticket.numero_ticket` become `OT{{ticket.numero_ticket}}`.
  return (
    <>
      <Field
        label="Contenido"
        hint={
          <>
            Usa <code>{'{{ticket.numero_ticket}}'}</code> para insertar datos dinámicos.
          </>
        }
      >
        <Textarea
          rows={5}
          value={contenido}
          placeholder="Escribe texto libre. Usa {{variable}} para interpolar datos."
          onChange={event => onChange({ contenido: event.target.value })}
        />
      </Field>
      <OwnChoice
        {...props}
        name="alineacion"
        label="Alineación"
        usual="left"
        options={[
          { value: 'left', label: 'Izquierda' },
          { value: 'center', label: 'Centro' },
          { value: 'right', label: 'Derecha' },
        ]}
      />
      <OwnNumber {...props} name="tamano_fuente" label="Tamaño fuente (pt)" usual={10} min={6} max={24} />
      <Divider />
      <h4 className="font-medium">Variables disponibles</h4>
      <div className="flex max-h-64 flex-col gap-3 overflow-y-auto">
        {variablesOt.map(({ grupo, variables }) => (
          <section key={grupo}>
            <h5 className="mb-1 font-semibold text-2xs text-muted-foreground uppercase">{grupo}</h5>
            <div className="flex flex-wrap gap-1">
              {variables.map(({ key, label }) => (
                <Button
                  key={key}
                  variant="outline"
                  size="small"
                  title={`Insertar {{${key}}}`}
                  onClick={() => onChange({ contenido: `${contenido}{{${key}}}` })}
                >
                  {label}
                </Button>
              ))}
            </div>
          </section>
        ))}
      </div>
    </>
  )
}
