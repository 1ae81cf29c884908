/*
 * Ties each contact catalogue to the shared `CatalogueButton`, with rows and callbacks typed for
 * that kind of entry. The lists belong to the parent: they come in as props and changes go back
 * through the callback, with nothing stored in between. Unlike the company managers, these require
 * both the rows and the callback.
 */
import {
  CONTACT_STAGES,
  CONTACT_TYPES,
  CUSTOM_FIELDS,
  DECISION_ROLES,
  subStagesOf,
} from '@/crm/catalogues/contactCatalogues'
import type {
  CrmCampoCustom,
  CrmContactoEtapa,
  CrmContactoSubEtapa,
  CrmContactoTipo,
  CrmRolDecision,
} from '@/crm/model/catalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type EtapasContactoManagerProps = {
  etapas: CrmContactoEtapa[]
  onEtapasChange: (etapas: CrmContactoEtapa[]) => void
  disabled?: boolean
}
export const EtapasContactoManager = (props: EtapasContactoManagerProps) => (
  <CatalogueButton
    of={CONTACT_STAGES}
    rows={props.etapas}
    onChange={props.onEtapasChange}
    disabled={props.disabled}
  />
)

type SubEtapasContactoManagerProps = {
  /**
   * The parent stages, needed for the choices and names in the sub-stage catalogue; they are not
   * the rows being managed.
   */
  etapas: CrmContactoEtapa[]
  subEtapas: CrmContactoSubEtapa[]
  onSubEtapasChange: (subEtapas: CrmContactoSubEtapa[]) => void
  disabled?: boolean
}
/**
 * Builds the catalogue anew on each render, so a stage just added or renamed shows up among the
 * choices as soon as the parent passes the new list.
 */
export const SubEtapasContactoManager = (props: SubEtapasContactoManagerProps) => (
  <CatalogueButton
    of={subStagesOf(props.etapas)}
    rows={props.subEtapas}
    onChange={props.onSubEtapasChange}
    disabled={props.disabled}
  />
)

type TiposContactoManagerProps = {
  tipos: CrmContactoTipo[]
  onTiposChange: (tipos: CrmContactoTipo[]) => void
  disabled?: boolean
}
export const TiposContactoManager = (props: TiposContactoManagerProps) => (
  <CatalogueButton
    of={CONTACT_TYPES}
    rows={props.tipos}
    onChange={props.onTiposChange}
    disabled={props.disabled}
  />
)

type RolesDecisionManagerProps = {
  roles: CrmRolDecision[]
  onRolesChange: (roles: CrmRolDecision[]) => void
  disabled?: boolean
}
export const RolesDecisionManager = (props: RolesDecisionManagerProps) => (
  <CatalogueButton
    of={DECISION_ROLES}
    rows={props.roles}
    onChange={props.onRolesChange}
    disabled={props.disabled}
  />
)

type CamposCustomManagerProps = {
  campos: CrmCampoCustom[]
  onCamposChange: (campos: CrmCampoCustom[]) => void
  disabled?: boolean
}
/**
 * Works like the managers above, though its catalogue comes from the custom field builder.
 */
export const CamposCustomManager = (props: CamposCustomManagerProps) => (
  <CatalogueButton
    of={CUSTOM_FIELDS}
    rows={props.campos}
    onChange={props.onCamposChange}
    disabled={props.disabled}
  />
)
