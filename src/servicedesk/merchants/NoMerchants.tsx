import { NothingToChoose } from '@/shell/forms/NothingToChoose'

/** The hint of a choice among merchants while the company has none: they come from a list. `prop` tells of them. */
export function NoMerchants({ prop }: { prop: string }) {
  return (
    <NothingToChoose
      prop={prop}
      permission="importar comercios"
      href={route('qpl.import.create')}
      linkText="Importa tu lista"
    >
      Todavía no hay comercios.
    </NothingToChoose>
  )
}
