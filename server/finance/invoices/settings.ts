/*
 * Registers three write endpoints behind one permission: the per-country billing settings in bulk,
 * the extra fiscal fields of one country, and the creation of a company from the billing side.
 * Each handler validates the request first and then writes to its collection, answering with plain
 * data instead of a redirect. The two settings handlers update existing country records and don't
 * create any.
 */
import { invalid, notFound } from '../../core/refusals'
import { post, put } from '../../core/routes'
import { flag, integer, max, number, optional, required, validate } from '../../core/validation'
import { companyLabels, companyRules } from '../../crm/companies/companyRules'
import { companies } from '../../crm/records'
import { MAY } from '../permissions'
import { fiscalSettings } from '../records'
import { checkFiscalFields } from './input'

const permission = MAY.writeInvoices

export default [
  put('finanzas.configuracion.paises.update-batch', { permission }, () => {
    const { configuraciones } = validate({
      'configuraciones.*.pais_id': [required, integer],
      'configuraciones.*.visible_en_facturacion': [flag],
      'configuraciones.*.iva_personalizado': [optional, number],
      'configuraciones.*.activo': [flag],
      /** Its sender left it alone. */
      'configuraciones.*.sin_cambios': [flag],
    })
    for (const [index, row] of (configuraciones ?? []).entries()) {
      const rate = row.iva_personalizado
      // Runs before the skip below, so a rate out of range is refused even on a row marked as
      // unchanged. 0 and 100 pass; null and undefined mean no rate of its own.
      if (rate !== null && rate !== undefined && (rate < 0 || rate > 100))
        throw invalid({ [`configuraciones.${index}.iva_personalizado`]: 'El IVA va de 0 a 100.' })
      const config = fiscalSettings.first({ pais_id: row.pais_id })
      // A country without settings is passed over silently, and the answer is still a success.
      if (!config || row.sin_cambios) continue
      // An omitted flag counts as visible. A missing rate is stored as null and so clears the
      // former one, while 0 is kept, since ?? gives way just on null and undefined.
      fiscalSettings.update(config.id, {
        visible_en_facturacion: row.visible_en_facturacion ?? true,
        iva_personalizado: rate ?? null,
      })
    }
    return { success: true }
  }),

  put(
    'finanzas.configuracion.fiscal.campos.update',
    { path: '/finanzas/configuracion/fiscal/{pais}/campos', permission },
    ({ params }) => {
      const config = fiscalSettings.first({ pais_id: Number(params.pais) })
      if (!config) throw notFound()
      const { campos_adicionales } = validate(
        {
          'campos_adicionales.*.nombre': [required, max(50)],
          'campos_adicionales.*.etiqueta': [required, max(100)],
          'campos_adicionales.*.tipo': [required, max(20)],
          'campos_adicionales.*.requerido': [flag],
          'campos_adicionales.*.placeholder': [optional, max(255)],
          'campos_adicionales.*.ayuda': [optional, max(255)],
          'campos_adicionales.*.opciones.*': [optional, max(100)],
          'campos_adicionales.*.full_width': [flag],
          'campos_adicionales.*.orden': [integer],
        },
        { record: config },
      )
      // Fills the gaps so that stored fields have one shape. A second field sent without orden
      // gets 1, its index, while a sent 0 stays 0. Empty options are dropped.
      const fields = (campos_adicionales ?? []).map((field, index) => ({
        nombre: field.nombre,
        etiqueta: field.etiqueta,
        tipo: field.tipo,
        requerido: field.requerido ?? false,
        placeholder: field.placeholder ?? '',
        ayuda: field.ayuda ?? '',
        opciones: (field.opciones ?? []).filter((option): option is string => Boolean(option)),
        full_width: field.full_width ?? false,
        orden: field.orden ?? index,
      }))
      // Checks the completed list before the write, so a refusal here leaves the stored fields as
      // they were.
      checkFiscalFields(fields)
      // The list is replaced as a whole, not merged field by field.
      fiscalSettings.update(config.id, { campos_adicionales: fields })
      return { success: true }
    },
  ),

  post('crm.empresas.api.store', { path: '/crm/empresas/api', permission }, () => {
    // Spread order matters: the rut rule here overrides the one in companyRules, and habilitado
    // below overrides anything sent under that name.
    const values = validate({ ...companyRules, rut: [required, max(50)] }, { labels: companyLabels })
    return { success: true, data: companies.create({ ...values, habilitado: true }) }
  }),
]
