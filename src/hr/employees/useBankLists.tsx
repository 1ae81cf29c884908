import { type ReactNode, useState } from 'react'
import type { FileLists } from '@/hr/employees/fileFields'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { BancosManager } from '@/shell/catalogue/BancosManager'
import { TiposCuentaManager } from '@/shell/catalogue/TiposCuentaManager'

type BankLists = Pick<FileLists, 'bancos' | 'tiposCuenta'>

/** A file's lists, with the gears by which whoever configures the area changes banks and kinds of account on the spot. */
export function useBankLists(sent: FileLists) {
  const [changed, setChanged] = useState<BankLists>({})
  const keep = (list: BankLists) => setChanged(now => ({ ...now, ...list }))
  const lists: FileLists = { ...sent, ...changed }
  const gears: Partial<Record<string, ReactNode>> = can(useUser(), 'configurar rrhh')
    ? {
        id_banco: <BancosManager bancos={lists.bancos} onBancosChange={bancos => keep({ bancos })} />,
        id_tipo_cuenta_banco: (
          <TiposCuentaManager
            tipos={lists.tiposCuenta}
            onTiposChange={tiposCuenta => keep({ tiposCuenta })}
          />
        ),
      }
    : {}
  return { lists, gears }
}
