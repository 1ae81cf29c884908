/** How to install where the browser makes no offer, by its user-agent text. */
export function manualHint(userAgent: string): string {
  const has = (name: string) => userAgent.includes(name)
  if (has('Chrome') || has('Edg'))
    return 'Haz clic en el ícono de instalar (⊕) en la barra de direcciones de tu navegador'
  if (has('Safari')) return 'En Safari: toca el botón Compartir y luego "Agregar a pantalla de inicio"'
  if (has('Firefox')) return 'Firefox no soporta instalación de PWA. Te recomendamos usar Chrome o Edge.'
  return 'Busca la opción "Instalar" o "Agregar a pantalla de inicio" en el menú de tu navegador'
}
