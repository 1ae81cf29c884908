/*
 * Lays out the employee portal page from a single portal prop that holds one list per section. The
 * greeting comes first, then a wide and a narrow column, then the agreements across the full
 * width. News and birthdays are imported with the page, while the other sections are fetched as
 * separate modules. The birthday list is used twice, by the greeting and by its own section.
 */
import { Head } from '@inertiajs/react'
import type { PortalLists } from '@/hr/model/portal'
import { Greeting } from '@/hr/portal/Greeting'
import { PortalBirthdaysSection } from '@/hr/portal/PortalBirthdaysSection'
import { PortalNewsSection } from '@/hr/portal/PortalNewsSection'
import { AppLayout } from '@/shell/AppLayout'
import { useFreshProps } from '@/shell/useFreshProps'
import { onDemand } from '@/ui/onDemand'

// They stand below the news or at the foot of a column: the page doesn't wait for them.
const PortalEventsSection = onDemand(() =>
  import('@/hr/portal/PortalEventsSection').then(file => file.PortalEventsSection),
)
/**
 * The import picks out the named export, so the promise yields the component itself. A static
 * import of the same module in this file would put it back into the page's own bundle.
 */
const PortalCoursesSection = onDemand(() =>
  import('@/hr/portal/PortalCoursesSection').then(file => file.PortalCoursesSection),
)
const PortalAgreementsSection = onDemand(() =>
  import('@/hr/portal/PortalAgreementsSection').then(file => file.PortalAgreementsSection),
)
const PortalDocumentsSection = onDemand(() =>
  import('@/hr/portal/PortalDocumentsSection').then(file => file.PortalDocumentsSection),
)
const PortalQuickLinksSection = onDemand(() =>
  import('@/hr/portal/PortalQuickLinksSection').then(file => file.PortalQuickLinksSection),
)

/**
 * Without min-w-0 a grid column can't get narrower than its content, and the wide card row of the
 * courses would stretch the page instead of scrolling.
 */
const COLUMN = 'flex min-w-0 flex-col gap-4'

/**
 * With no portal prop the page still renders, and every section gets an empty list.
 */
export default function EmployeePortalHome({ portal = {} }: { portal?: PortalLists }) {
  // The defaults stand in for a missing list, not for null: a null would reach the sections, which
  // read length or call filter on it.
  const { cumpleanios = [], noticias = [], eventos = [], cursos = [] } = portal
  const { documentos = [], convenios = [], favoritos = [] } = portal
  // The name must match the prop that this page receives.
  useFreshProps('portal')
  return (
    <AppLayout
      header={
        <h2 className="flex min-h-14 items-center font-semibold text-lg max-phone:min-h-13">
          Portal del Empleado
        </h2>
      }
    >
      <Head title="Portal del Empleado" />
      <div className="flex flex-col gap-4 transition-[opacity,translate] duration-500 starting:translate-y-2 starting:opacity-0 motion-reduce:transition-none">
        <Greeting birthdays={cumpleanios} />
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[2fr_1fr]">
          <div className={COLUMN}>
            <PortalNewsSection items={noticias} />
            <PortalEventsSection items={eventos} />
            <PortalCoursesSection items={cursos} />
          </div>
          <div className={COLUMN}>
            <PortalBirthdaysSection items={cumpleanios} />
            <PortalQuickLinksSection stored={favoritos} />
            <PortalDocumentsSection items={documentos} />
          </div>
        </div>
        <PortalAgreementsSection items={convenios} />
      </div>
    </AppLayout>
  )
}
