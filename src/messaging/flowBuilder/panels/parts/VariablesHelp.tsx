import { HelpButton } from '@/messaging/flowBuilder/panels/parts/Panel'

/** Where the values of variables come from when a flow runs. */
export const VariablesHelp = () => (
  <HelpButton
    title="¿Cómo se resuelven las variables?"
    text="Las variables se llenan **automáticamente** cuando un usuario envía un mensaje de WhatsApp, usando su **número de teléfono** para buscar datos en la BD:"
    lines={[
      ['QPL:', 'Busca contacto por teléfono → comercio → último incidente abierto'],
      ['CRM:', 'Busca contacto CRM por teléfono → empresa → último deal abierto'],
      ['Finanzas:', 'Desde la empresa CRM → última factura/gasto pendiente'],
    ]}
    notes={[
      'Si no encuentra datos, la variable queda vacía. Puedes usar {{var|default:texto}} para un valor por defecto.',
    ]}
  />
)
