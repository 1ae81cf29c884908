/** Who may do what with the books. Whoever sees a page works on it. */
export const MAY = {
  seeAccounts: 'ver plan de cuentas',
  seeJournals: 'ver diarios contables',
  seeEntries: 'ver asientos contables',
  seePeriods: 'ver periodos fiscales',
  seeReports: 'ver reportes contables',
  seeBanks: 'ver bancos contables',
  reconcile: 'conciliar bancos',
  transfer: 'ver transferencias bancarias',
  configure: 'configurar contabilidad',
} as const
