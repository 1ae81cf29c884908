/*
 * Draws a card with one link for each entry of `DESTINATIONS`, built with the company's id. The
 * list's menu uses the same entries, so an addition appears in both places.
 */
import { Link } from '@inertiajs/react'
import { ChevronRight } from 'lucide-react'
import { DESTINATIONS } from '@/accounts/companies/destinations'
import type { Company } from '@/accounts/model/companies'
import { Card } from '@/ui/Card'

export function CompanyLinks({ company }: { company: Company }) {
  // The property `route` becomes `name` here so that the global `route` function stays callable.
  return (
    <Card title="Más de esta empresa" className="divide-y divide-border p-0!">
      {DESTINATIONS.map(({ route: name, label, icon: Icon }) => (
        <Link
          key={name}
          href={route(name, company.id)}
          className="flex min-h-11 items-center gap-3 px-4 hover:bg-muted/50 [&>svg]:size-4 [&>svg]:text-muted-foreground"
        >
          <Icon aria-hidden />
          <span className="flex-1">{label}</span>
          <ChevronRight aria-hidden />
        </Link>
      ))}
    </Card>
  )
}
