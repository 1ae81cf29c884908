import { CamposCustomManager } from '@/crm/catalogues/contactManagers'
import type { CrmCampoCustom } from '@/crm/model/catalogues'
import { CustomFieldsSection } from '@/shell/customFields/CustomFieldsSection'

type CamposCustomSectionProps = {
  camposCustom?: CrmCampoCustom[]
  /** By the field's id. */
  valores: Record<string, string>
  onChange: (id: number, value: string) => void
  errors?: Record<string, string | undefined>
  disabled?: boolean
  isMobile?: boolean
  /** Whoever may change the fields themselves gives this. */
  onCamposChange?: (campos: CrmCampoCustom[]) => void
}

/** The fields that the company added to its contacts. */
export const CamposCustomSection = ({
  camposCustom = [],
  valores,
  isMobile,
  onCamposChange,
  ...fields
}: CamposCustomSectionProps) => (
  <CustomFieldsSection
    {...fields}
    fields={camposCustom}
    values={valores}
    narrow={isMobile}
    editor={
      onCamposChange && (
        <CamposCustomManager
          campos={camposCustom}
          onCamposChange={onCamposChange}
          disabled={fields.disabled}
        />
      )
    }
  />
)
