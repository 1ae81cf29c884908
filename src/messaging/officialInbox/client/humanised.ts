/** "en_proceso" → "en proceso" */
export const withSpace = (state: string) => state.replace('_', ' ')

export const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

/** "en_proceso" → "En Proceso" */
export const humanised = (state: string) => withSpace(state).split(' ').map(capital).join(' ')
