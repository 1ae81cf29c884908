/** Words that column names hold without their accents. */
const ACCENTS: Record<string, string> = {
  categoria: 'categoría',
  codigo: 'código',
  descripcion: 'descripción',
  direccion: 'dirección',
  numero: 'número',
  razon: 'razón',
  region: 'región',
  resolucion: 'resolución',
  tecnico: 'técnico',
  telefono: 'teléfono',
  titulo: 'título',
  ubicacion: 'ubicación',
  ultima: 'última',
  ultimo: 'último',
}

/** "fecha_programada" as people say it: "Fecha programada". */
export function fieldLabel(name: string): string {
  const words = name
    .replace(/_(json|id)$/, '')
    .split('_')
    .map(word => ACCENTS[word] ?? word)
    .join(' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}
