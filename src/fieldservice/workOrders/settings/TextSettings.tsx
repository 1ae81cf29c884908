import { variablesOt } from '@/fieldservice/workOrders/bloqueDefaults'
import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { Divider, NumberSetting, numberIn } from '@/fieldservice/workOrders/settings/controls'
import { Button } from '@/ui/Button'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

export function TextSettings({ bloque, onChange }: BlockSettingsProps) {
  const contenido = typeof bloque.contenido === 'string' ? bloque.contenido : ''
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
      <Field label="Alineación">
        <NativeSelect
          value={String(bloque.alineacion ?? 'left')}
          options={[
            { value: 'left', label: 'Izquierda' },
            { value: 'center', label: 'Centro' },
            { value: 'right', label: 'Derecha' },
          ]}
          onChange={event => onChange({ alineacion: event.target.value })}
        />
      </Field>
      <NumberSetting
        label="Tamaño fuente (pt)"
        value={numberIn(bloque.tamano_fuente, 10)}
        fallback={10}
        min={6}
        max={24}
        onChange={tamano_fuente => onChange({ tamano_fuente })}
      />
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
