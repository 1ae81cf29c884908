/** "informe.final.pdf" → "informe.final" */
export const titleOf = (fileName: string) => fileName.replace(/\.[^./]+$/, '')
