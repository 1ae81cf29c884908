/*
 * Describes an HTTP call: method, address, headers, an optional body, and the variable that keeps
 * the answer. Most fields write to config by their key, while Headers edits the list under
 * 'cabeceras' through useRows. The method read here also decides whether the body is drawn.
 * Nothing is sent from this panel.
 */
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import type { RequestHeader } from '@/messaging/model/flows'
import { Field, Input } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'

/**
 * Each method is its own label, so 'GET' becomes { value: 'GET', label: 'GET' }. The condition for
 * the body compares with this same text.
 */
const METHODS = ['GET', 'POST', 'PUT', 'DELETE'].map(value => ({ value, label: value }))

/**
 * The body field is there for every method but GET. A move to GET only hides it: this component
 * does not take cuerpo out of config. 'respuesta_http' is both the usual value of the field and
 * the fallback of the preview, so the two have to change together.
 */
export default function HttpRequestConfig(props: ConfiguratorProps) {
  const { config } = props
  // Has to fall back to the same method that ChoiceKey has as its usual one, or a new node would
  // show one method and follow another.
  const method = textOf(config.metodo) || 'GET'
  return (
    <Panel
      of={props}
      title="🌐 HTTP Request"
      help={{
        title: '🌐 HTTP Request',
        text: 'Consulta otro sistema y guarda lo que responde en una variable.',
        lines: [
          ['Cabeceras:', 'Sus valores se guardan y no se vuelven a mostrar'],
          ['Variables:', 'La dirección y el cuerpo pueden llevar {{variables}}'],
        ],
      }}
      target="url"
      followsFocus
    >
      <ChoiceKey name="metodo" usual="GET" label="Método" options={METHODS} columns={4} />
      <TextKey
        name="url"
        label="Dirección"
        required
        mono
        placeholder="https://api.ejemplo.cl/pedidos/{{pedido}}"
        inserts
      />
      <Headers />
      {method !== 'GET' && (
        <TextKey
          name="cuerpo"
          label="Cuerpo (JSON)"
          rows={4}
          mono
          placeholder={'{ "telefono": "{{telefono}}" }'}
          inserts
        />
      )}
      <TextKey
        name="guardar_en"
        label="💾 Guardar respuesta en"
        mono
        usual="respuesta_http"
        placeholder="respuesta_http"
      />
      <Preview>
        <Line label={method}>{textOf(config.url) || '(sin dirección)'}</Line>
        <Line label="Resultado:">{`{{${textOf(config.guardar_en) || 'respuesta_http'}}}`}</Line>
      </Preview>
    </Panel>
  )
}

/**
 * The value of a stored header is not shown again, so guardado tells SecretInput that there is
 * one. A new name resets guardado in the same change, while a new secret writes valor alone. A row
 * just added has no guardado, which Boolean turns into false. Names are not compared, so two rows
 * may carry the same one.
 */
function Headers() {
  const { rows, add, change, remove } = useRows<RequestHeader>('cabeceras')
  // Headers have no id, and a name can be empty or repeated, so neither could serve as the React
  // key.
  const keys = useLineKeys(rows)
  return (
    <section className="flex flex-col gap-2">
      <h4 className="font-medium text-muted-foreground text-sm">Cabeceras</h4>
      <ul className="flex flex-col gap-2 empty:hidden">
        {rows.map(({ nombre, valor, guardado }, at) => (
          <RowCard
            key={keys[at]}
            title={`Cabecera ${at + 1}`}
            removeText="Eliminar cabecera"
            onRemove={() => remove(at)}
          >
            <Field label="Nombre">
              <Input
                value={nombre}
                placeholder="Authorization"
                // Another header has another key.
                onChange={event => change(at, { nombre: event.target.value, guardado: false })}
              />
            </Field>
            <Field label="Valor">
              <SecretInput
                value={valor}
                stored={Boolean(guardado)}
                onValueChange={secret => change(at, { valor: secret })}
              />
            </Field>
          </RowCard>
        ))}
      </ul>
      <AddButton onClick={() => add({ nombre: '', valor: '' })}>➕ Agregar cabecera</AddButton>
    </section>
  )
}

registerConfigurator('http_request', HttpRequestConfig)
