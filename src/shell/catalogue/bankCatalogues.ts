/*
 * Describes two editable lists, banks and account kinds, as plain data for the shared catalogue
 * components. They differ in address and wording and share the same two fields and the same way of
 * showing a code.
 */
import { type Catalogue, type EntryField, failures } from '@/shell/catalogue/catalogue'

/** A bank, or a kind of bank account. */
export type BankEntry = { id: number; nombre: string; codigo?: string | null }

/**
 * Neither field has a kind, so both become plain text inputs. Just nombre carries a needed
 * message, which makes it the required one.
 */
const named = (placeholder: string, codePlaceholder: string): EntryField[] => [
  { name: 'nombre', label: 'Nombre', needed: 'El nombre es requerido', placeholder },
  { name: 'codigo', label: 'Código (opcional)', placeholder: codePlaceholder },
]
/**
 * Turns BCHI into (BCHI), shown after the name; an entry without a code gives undefined and shows
 * nothing.
 */
const codeOf: Catalogue['detail'] = ({ codigo }) => (codigo ? `(${codigo})` : undefined)

/**
 * The address serves both to list and to create; changing or deleting an entry appends its id, as
 * in /api/v1/finanzas/bancos/7.
 */
export const BANKS: Catalogue = {
  address: '/api/v1/finanzas/bancos',
  gear: 'Gestionar bancos',
  title: 'Gestionar Bancos',
  description: 'Crea, edita o elimina los bancos disponibles.',
  emptyText: 'No hay bancos definidos',
  addText: 'Agregar Nuevo Banco',
  createText: 'Crear Banco',
  done: { created: 'Banco creado', updated: 'Banco actualizado', deleted: 'Banco eliminado' },
  failed: failures('Error al cargar los bancos'),
  fields: named('Ej: Banco de Chile, Santander...', 'Ej: BCHI, SANT...'),
  detail: codeOf,
}

export const ACCOUNT_KINDS: Catalogue = {
  address: '/api/v1/finanzas/tipos-cuenta',
  gear: 'Gestionar tipos de cuenta',
  title: 'Gestionar Tipos de Cuenta',
  description: 'Crea, edita o elimina los tipos de cuenta bancaria disponibles.',
  emptyText: 'No hay tipos de cuenta definidos',
  addText: 'Agregar Nuevo Tipo de Cuenta',
  createText: 'Crear Tipo',
  done: {
    created: 'Tipo de cuenta creado',
    updated: 'Tipo de cuenta actualizado',
    deleted: 'Tipo de cuenta eliminado',
  },
  failed: failures('Error al cargar los tipos de cuenta'),
  fields: named('Ej: Cuenta Corriente, Vista, Ahorro...', 'Ej: CC, CV, CA...'),
  detail: codeOf,
}
