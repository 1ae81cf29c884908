/*
 * Shows which CRM contact, company and deal a project is linked to, and lets those who may edit
 * change them. There is no save button: picking an option in a select runs choose, which updates
 * the form and sends it at once. The three selects share one form, which starts from the project's
 * links combined with waiting writes to the same address. Readers without the right to edit get
 * the names as plain facts.
 */
import { Link2 } from 'lucide-react'
import { formatNumber } from '@/lib/format'
import { fullName } from '@/lib/people'
import type { CrmLinks, SummaryProps } from '@/projects/model/summary'
import { useWithWaiting } from '@/projects/page/withWaiting'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { Field } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type Choice = { id: number; label: string }
type CrmLinksCardProps = Pick<
  SummaryProps,
  'proyecto' | 'canEdit' | 'crmContactos' | 'crmEmpresas' | 'crmDeals'
> & { project: number }

/**
 * An amount that is null or 0 leaves just the name; a deal without a currency gets the $ sign.
 */
const dealLabel = ({ nombre, monto, moneda }: SummaryProps['crmDeals'][number]) =>
  monto ? `${nombre} (${moneda || '$'} ${formatNumber(monto)})` : nombre

export function CrmLinksCard({ project, ...props }: CrmLinksCardProps) {
  const { proyecto, canEdit, crmContactos, crmEmpresas, crmDeals } = props
  const { cliente_id, crm_empresa_id, crm_deal_id, crm_contacto, crm_empresa, crm_deal } = proyecto
  const address = route('proyectos.update-crm-links', project)
  const present = useWithWaiting<CrmLinks>({ cliente_id, crm_empresa_id, crm_deal_id }, address)
  const form = useWriteForm<CrmLinks>(present, { of: project })
  const choose = async (name: keyof CrmLinks, id: string) => {
    // All three links are sent, not only the changed one. The empty option '' becomes null, which
    // unlinks, and '12' becomes 12.
    const next = { ...form.fields, [name]: id ? Number(id) : null }
    form.change(next)
    // The data is passed explicitly because form.fields in this closure still holds the values
    // from before the change.
    const outcome = await form.send('PATCH', address, {
      data: next,
      preserveScroll: true,
      failed: 'La vinculación no cambió',
      queuedAs: { title: 'Vinculación CRM', href: route('proyectos.show', project) },
    })
    // A write that did not go through puts the selects back to the links shown before the choice.
    if (!isDone(outcome)) form.reset(present)
  }
  // While a write is under way form.busy disables all three selects, so a second choice cannot
  // overlap the first.
  const select = (name: keyof CrmLinks, label: string, none: string, choices: Choice[]) => (
    <Field label={label} error={form.errors[name]}>
      <SearchableSelect
        placeholder={none}
        value={String(form.fields[name] ?? '')}
        disabled={form.busy}
        options={[
          { value: '', label: none },
          ...choices.map(choice => ({ value: String(choice.id), label: choice.label })),
        ]}
        onValueChange={id => void choose(name, id)}
      />
    </Field>
  )
  return (
    <Card
      title={
        <span className="flex items-center gap-2">
          <Link2 className="size-4" aria-hidden /> Vinculación CRM
        </span>
      }
      className="flex flex-col gap-3"
    >
      {canEdit ? (
        <>
          {select(
            'cliente_id',
            'Contacto',
            'Sin contacto',
            crmContactos.map(contact => ({ id: contact.id, label: fullName(contact) })),
          )}
          {select(
            'crm_empresa_id',
            'Empresa',
            'Sin empresa',
            crmEmpresas.map(({ id, nombre }) => ({ id, label: nombre })),
          )}
          {select(
            'crm_deal_id',
            'Deal',
            'Sin deal',
            crmDeals.map(deal => ({ id: deal.id, label: dealLabel(deal) })),
          )}
        </>
      ) : (
        <Facts
          facts={[
            ['Contacto', fullName(crm_contacto) || '—'],
            ['Empresa', crm_empresa?.nombre ?? '—'],
            ['Deal', crm_deal?.nombre ?? '—'],
          ]}
        />
      )}
    </Card>
  )
}
