import { currencyOf } from '@/finance/model/money'
import { useUser } from '@/lib/useUser'

/** What the user's company counts in: other currencies need a rate. */
export const useHomeCurrency = () => currencyOf(useUser()?.empresa?.codigo_pais)
