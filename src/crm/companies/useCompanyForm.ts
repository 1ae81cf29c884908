/*
 * Joins the general write form with the company routes and the list of companies waiting to be
 * sent. send picks the route and the data for a new or an existing company, and save acts on the
 * outcome: only a queued write is noted as waiting and may bring up a message. The caller gets the
 * form's state and a save that returns nothing to wait for.
 */
import {
  type CompanyFields,
  companyFields,
  type EditedCompany,
  sentCompany,
} from '@/crm/companies/companyFields'
import { noteWaiting, useWaitingCompanies } from '@/crm/companies/offlineQueue'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'

const ADDRESS = ['id_pais', 'id_ciudad', 'ciudad_texto', 'comuna', 'direccion']

export type CompanyForm = ReturnType<typeof useCompanyForm>

/** The form of a new company, or of one that exists. Without a connection it is saved on the device and sent later. */
export function useCompanyForm(company?: EditedCompany) {
  const form = useWriteForm<CompanyFields>(() => companyFields(company), {
    together: [ADDRESS],
    isEdit: company !== undefined,
  })
  const { isOnline } = useOnlineStatus()
  useWaitingCompanies()

  const send = () => {
    const name = form.fields.nombre_empresa
    if (!company)
      return form.send('POST', route('crm.empresas.store'), {
        data: sentCompany(form.fields),
        queuedAs: { title: `Crear la empresa ${name}` },
      })
    // Only an update carries habilitado, turned into 1 or 0; creating a company leaves this
    // addition out.
    return form.send('PUT', route('crm.empresas.update', company.id), {
      data: fields => ({ ...sentCompany(fields), habilitado: fields.habilitado ? 1 : 0 }),
      queuedAs: { title: `Guardar cambios de ${name}`, href: route('crm.empresas.show', company.id) },
    })
  }

  const save = async () => {
    const outcome = await send()
    if (outcome.kind !== 'queued') return
    // The outcome's id ties this note to the queued write.
    noteWaiting(
      company ? { type: 'update', empresaId: company.id } : { type: 'create' },
      sentCompany(form.fields),
      outcome.id,
    )
    // A new company's form is emptied, ready for the next one, while an edit keeps its values on
    // screen.
    if (!company) {
      form.reset()
      window.scrollTo({ top: 0 })
    }
    // A write can end up queued although the browser reports a connection; the message speaks of
    // being offline, so it is left out then.
    if (navigator.onLine) return
    alert(
      company
        ? 'Los cambios se guardarán cuando vuelvas a estar en línea'
        : 'La empresa se guardará cuando vuelvas a estar en línea',
    )
  }

  return {
    fields: form.fields,
    errors: form.errors,
    change: form.change,
    busy: form.busy,
    changed: form.changed,
    isOnline,
    save: () => void save(),
    draft: form.draft,
  }
}
