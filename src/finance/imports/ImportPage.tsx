/*
 * Lays out an import page: the upload that the caller passes as children, and beside or below it
 * one open section for each group of columns. The groups decide what is shown and in what order,
 * and each picks its own columns out of the full list by category.
 */
import { Head } from '@inertiajs/react'
import { Building2, CircleDollarSign, Table2, Tag } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ImportColumn } from '@/finance/model/importColumns'
import { counted } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { FoldingSection } from '@/ui/FoldingSection'

/**
 * Keyed by the category of a group, not by its title. The groups of the expense import are all
 * here; those of the invoice import are not and get the table icon.
 */
const ICONS = { gasto: CircleDollarSign, proveedor: Building2, clasificacion: Tag }

type ImportPageProps = {
  title: string
  subtitle: string
  backHref: string
  /**
   * Within a group the columns keep the order of this list.
   */
  columns: readonly ImportColumn[]
  /** What each group of columns is about, in the order in which the groups stand. */
  groups: readonly (readonly [category: string, title: string])[]
  /**
   * The upload panel, which stands in the card «Archivo».
   */
  children: ReactNode
}

/** The upload, and below it what each column of the file may say. */
export function ImportPage({ title, subtitle, backHref, columns, groups, children }: ImportPageProps) {
  return (
    <AppLayout header={<PageHeader title={title} subtitle={subtitle} actions={[backAction(backHref)]} />}>
      <Head title={title} />
      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-2">
        <Card title="Archivo">{children}</Card>
        <div className="flex flex-col gap-3">
          {groups.map(([category, name]) => {
            // A column whose category is in no group is not shown at all, while a group that
            // matches no column still gets its section, with a count of 0.
            const own = columns.filter(column => column.category === category)
            // The cast is for the compiler only: a category can be any string. 'proveedor' finds
            // Building2, 'factura' finds nothing and falls back to Table2.
            const Icon = ICONS[category as keyof typeof ICONS] ?? Table2
            return (
              <FoldingSection
                key={category}
                defaultOpen
                title={name}
                aside={
                  <span className="text-muted-foreground text-sm">{counted(own.length, 'columna')}</span>
                }
              >
                <ul className="divide-y divide-border">
                  {own.map(column => (
                    <li key={column.name} className="flex gap-3 py-2.5">
                      <Icon className="mt-0.5 size-4 shrink-0 text-muted-foreground" aria-hidden />
                      <div className="min-w-0">
                        <p className="flex flex-wrap items-center gap-2">
                          <code className="font-semibold">{column.name}</code>
                          {column.required && <Badge tone="error">Obligatoria</Badge>}
                        </p>
                        <p>{column.description}</p>
                        <p className="wrap-anywhere text-muted-foreground text-xs">
                          Ejemplo: {column.example}
                          {column.format && ` · Formato: ${column.format}`}
                          {column.values && ` · Valores: ${column.values.join(', ')}`}
                        </p>
                      </div>
                    </li>
                  ))}
                </ul>
              </FoldingSection>
            )
          })}
        </div>
      </div>
    </AppLayout>
  )
}
