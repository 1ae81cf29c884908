import { type Amount, formatDate, formatMoney } from '@/lib/format'

/** The names that the template holds in square brackets, with what stands in their place while nobody knows better. */
export const ProposalPlaceholders = {
  NUMERO_PROPUESTA: '',
  FECHA_ACTUAL: '',
  MONTO_TOTAL: '',
  NOMBRE_EMPRESA: '[Ingrese nombre de empresa]',
  NOMBRE_CONTACTO: '[Ingrese nombre de contacto]',
  EMAIL_CONTACTO: '[contacto@cliente.cl]',
  TELEFONO_CONTACTO: '[+56 9 XXXX XXXX]',
  NUESTRA_EMPRESA: 'Nuestra Empresa',
  NOMBRE_EJECUTIVO: '[Nombre Ejecutivo]',
  EMAIL_EJECUTIVO: '[ejecutivo@empresa.cl]',
  TELEFONO_EJECUTIVO: '[+56 9 XXXX XXXX]',
  EMAIL_EMPRESA: 'contacto@empresa.cl',
  WEB_EMPRESA: 'www.empresa.cl',
  TIEMPO_ESTIMADO: '8-12 semanas',
  TELEFONO_EMPRESA: '[+56 2 XXXX XXXX]',
  DETALLE_ITEMS:
    '<tr><td colspan="4" style="text-align: center; padding: 30px; color: #666">No hay presupuesto seleccionado</td></tr>',
}

export type ProposalPlaceholder = keyof typeof ProposalPlaceholders

export const ProposalBaseTemplate = `
<h2>Propuesta comercial [NUMERO_PROPUESTA]</h2>
<p>[FECHA_ACTUAL]</p>
<p><strong>[NOMBRE_EMPRESA]</strong><br>[NOMBRE_CONTACTO]<br>[EMAIL_CONTACTO] · [TELEFONO_CONTACTO]</p>
<p>Estimado equipo de [NOMBRE_EMPRESA]:</p>
<p>Gracias por la confianza en [NUESTRA_EMPRESA]. Esta es nuestra propuesta para lo que conversamos.</p>
<h3>Qué incluye</h3>
<table>
<thead><tr><th>Descripción</th><th>Cantidad</th><th>Precio unitario</th><th>Total</th></tr></thead>
<tbody>[DETALLE_ITEMS]</tbody>
</table>
<p><strong>Total: [MONTO_TOTAL]</strong></p>
<h3>Plazo</h3>
<p>El trabajo toma [TIEMPO_ESTIMADO] desde la aceptación.</p>
<h3>Condiciones</h3>
<ul>
<li>Esta propuesta vale por 30 días.</li>
<li>Los cambios de alcance se cotizan aparte.</li>
</ul>
<h3>Contacto</h3>
<p>[NOMBRE_EJECUTIVO]<br>[EMAIL_EJECUTIVO] · [TELEFONO_EJECUTIVO]</p>
<p>[NUESTRA_EMPRESA] · [EMAIL_EMPRESA] · [WEB_EMPRESA] · [TELEFONO_EMPRESA]</p>`.trim()

const escaped = (text: string) => {
  const holder = document.createElement('p')
  holder.textContent = text
  return holder.innerHTML
}

/**
 * The template with these values, each as the text it is: only `DETALLE_ITEMS` brings markup, which has to be cleaned.
 * In one pass, so that a value that looks like a placeholder stays what it says. Names without a value stay as written.
 */
export const fillTemplate = (values: Record<string, unknown>): string =>
  ProposalBaseTemplate.replace(/\[([A-Z_]+)\]/g, (whole, name: string) => {
    if (!Object.hasOwn(values, name)) return whole
    const value = String(values[name] ?? '')
    return name === 'DETALLE_ITEMS' ? value : escaped(value)
  })

type Total = { valor_total: Amount; moneda?: string | null }

/** For when the server can't tell: sample values that somebody has to replace. */
export function sampleValues({ valor_total, moneda }: Total, now = new Date()) {
  const numero = `P-${String(now.getTime()).slice(-6)}`
  const known = {
    NUMERO_PROPUESTA: numero,
    FECHA_ACTUAL: formatDate(now),
    MONTO_TOTAL: formatMoney(valor_total || 0, moneda),
  }
  return { numero, values: { ...ProposalPlaceholders, ...known } }
}
