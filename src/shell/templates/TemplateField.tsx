import { TemplateList, type TemplateListProps } from '@/shell/templates/TemplateList'
import { TemplatePreview } from '@/shell/templates/TemplatePreview'

/** The approved templates by name, and how the chosen one will look. */
export function TemplateField(props: TemplateListProps) {
  const { template } = props.choice
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <TemplateList {...props} />
      {template && <TemplatePreview template={template} />}
    </div>
  )
}
