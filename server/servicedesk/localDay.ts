const day = new Intl.DateTimeFormat('sv-SE', { timeZone: 'America/Santiago' })

/** The date that the company's calendar shows at a moment, as `2025-03-07`. */
export const localDay = (moment: string | number) => day.format(new Date(moment))
