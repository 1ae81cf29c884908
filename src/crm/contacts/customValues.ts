/** How forms and servers write the yes of a box. */
export const isYes = (value: unknown) => value === '1' || value === 'true' || value === true
