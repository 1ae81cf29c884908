/*
 * Four thin wrappers that tie the catalogues for a company's industries, sizes, states and origins
 * to the shared `CatalogueButton`. Each one passes its rows, change callback and disabled flag
 * straight through and keeps no state, so behaviour belongs in the shared button and texts or
 * fields in the catalogue definitions.
 */
import {
  COMPANY_INDUSTRIES,
  COMPANY_ORIGINS,
  COMPANY_SIZES,
  COMPANY_STATES,
} from '@/crm/catalogues/companyCatalogues'
import type { EmpresaCatalogoItem } from '@/crm/model/catalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type Items = EmpresaCatalogoItem[]
/**
 * Receives a list of items, not a single changed one.
 */
type Told = (items: Items) => void

type IndustriasProps = { industrias?: Items; onIndustriasChange?: Told; disabled?: boolean }
/**
 * The rows default to an empty list, so a caller may leave them out. The other three do the same.
 */
export const IndustriasEmpresaManager = ({
  industrias = [],
  onIndustriasChange,
  disabled,
}: IndustriasProps) => (
  <CatalogueButton
    of={COMPANY_INDUSTRIES}
    rows={industrias}
    onChange={onIndustriasChange}
    disabled={disabled}
  />
)

type TamanosProps = { tamanos?: Items; onTamanosChange?: Told; disabled?: boolean }
export const TamanosEmpresaManager = ({ tamanos = [], onTamanosChange, disabled }: TamanosProps) => (
  <CatalogueButton of={COMPANY_SIZES} rows={tamanos} onChange={onTamanosChange} disabled={disabled} />
)

type EstadosProps = { estados?: Items; onEstadosChange?: Told; disabled?: boolean }
export const EstadosEmpresaManager = ({ estados = [], onEstadosChange, disabled }: EstadosProps) => (
  <CatalogueButton of={COMPANY_STATES} rows={estados} onChange={onEstadosChange} disabled={disabled} />
)

type OrigenesProps = { origenes?: Items; onOrigenesChange?: Told; disabled?: boolean }
export const OrigenesEmpresaManager = ({ origenes = [], onOrigenesChange, disabled }: OrigenesProps) => (
  <CatalogueButton of={COMPANY_ORIGINS} rows={origenes} onChange={onOrigenesChange} disabled={disabled} />
)
