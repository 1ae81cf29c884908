/*
 * Passes the page's props unchanged to SupplierForm, which edits the proveedor it is given.
 */
import type { ComponentProps } from 'react'
import { SupplierForm } from '@/finance/suppliers/SupplierForm'

export default function SupplierEdit(props: ComponentProps<typeof SupplierForm>) {
  return <SupplierForm {...props} />
}
