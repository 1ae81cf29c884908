import { asTenant } from '../../core/context'

const begun: (() => void)[] = []

/**
 * What every company finds on its first day, since its people couldn't know that it's missing, or all would have to type
 * the same. Runs within the company, once its address is known.
 */
export const onFirstDay = (fill: () => void) => void begun.push(fill)

export const beginFirstDay = (company: number) =>
  asTenant(company, () => {
    for (const fill of begun) fill()
  })
