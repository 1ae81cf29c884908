import { currentTenant } from '../core/context'
import { notFound } from '../core/refusals'

/** Addresses of the module name the company: another one's lead nowhere. */
export function ownCompany({ params }: { params: Record<string, string | undefined> }): void {
  if (Number(params.empresa) !== currentTenant()) throw notFound()
}
