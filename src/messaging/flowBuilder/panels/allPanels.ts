/** Loading a panel registers it. */
export const allPanels = import.meta.glob('./**/*.panel.tsx', { eager: true })
