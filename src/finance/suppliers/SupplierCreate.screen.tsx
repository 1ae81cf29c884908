/*
 * Passes the page's props unchanged to SupplierForm, which creates a supplier when proveedor is
 * absent.
 */
import type { ComponentProps } from 'react'
import { SupplierForm } from '@/finance/suppliers/SupplierForm'

export default function SupplierCreate(props: ComponentProps<typeof SupplierForm>) {
  return <SupplierForm {...props} />
}
