/*
 * Fills the gaps in the drawing kit's Spanish while the client is built. When the bundler loads
 * the kit's language file, the plugin imports the original in Node, merges the missing words into
 * it and hands back newly written source in its place. Words that the kit already has win over
 * those here, so an entry that a later kit translates itself simply stops counting. When the
 * modules have been gathered, a last check stops the build if the kit is in it but its language
 * file was never recognised.
 */
import { pathToFileURL } from 'node:url'

/** What the drawing kit's own Spanish lacks; it would show these in English. */
const MISSING = {
  buttons: { copyLink: 'Copiar enlace', systemMode: 'Como el dispositivo' },
  colorPicker: { shades: 'Tonos', noShades: 'Este color no tiene tonos' },
  commandPalette: {
    title: 'Paleta de comandos',
    shortcuts: { select: 'Elegir', confirm: 'Confirmar', close: 'Cerrar' },
    recents: 'Usados hace poco',
    search: { placeholder: 'Buscar menús y comandos', noMatch: 'Ningún comando coincide...' },
    itemNotAvailable: 'Este comando no está disponible...',
    shortcutHint: 'Para la paleta de comandos, usa {{shortcut}}',
  },
  element: {
    rectangle: 'Rectángulo',
    diamond: 'Rombo',
    ellipse: 'Elipse',
    arrow: 'Flecha',
    line: 'Línea',
    freedraw: 'Trazo',
    text: 'Texto',
    image: 'Imagen',
    group: 'Grupo',
    frame: 'Marco',
    selection: 'Selección',
  },
  elementLink: {
    title: 'Enlazar a un objeto',
    desc: 'Haz clic en una figura del lienzo o pega un enlace.',
    notFound: 'El objeto enlazado ya no está en el lienzo.',
  },
  fontList: {
    badge: { old: 'antigua' },
    sceneFonts: 'En este dibujo',
    availableFonts: 'Letras disponibles',
    empty: 'No se encontraron letras',
  },
  helpDialog: {
    createFlowchart: 'Crear un diagrama de flujo desde una figura',
    navigateFlowchart: 'Recorrer un diagrama de flujo',
    cropStart: 'Recortar imagen',
    cropFinish: 'Terminar el recorte',
  },
  hints: {
    dismissSearch: 'Escape para cerrar la búsqueda',
    arrowTool:
      'Haz clic para varios puntos, arrastra para una sola línea. Pulsa {{arrowShortcut}} otra vez para cambiar el tipo de flecha.',
    createFlowchart: 'Mantén Ctrl y pulsa una flecha del teclado para crear un diagrama de flujo',
    enterCropEditor: 'Haz doble clic en la imagen o pulsa ENTER para recortarla',
    leaveCropEditor: 'Haz clic fuera de la imagen o pulsa ENTER o ESCAPE para terminar el recorte',
  },
  labels: {
    changeStroke: 'Cambiar el color del trazo',
    changeBackground: 'Cambiar el color de fondo',
    arrowhead_crowfoot_many: 'Pata de gallo (muchos)',
    arrowhead_crowfoot_one: 'Pata de gallo (uno)',
    arrowhead_crowfoot_one_or_many: 'Pata de gallo (uno o muchos)',
    more_options: 'Más opciones',
    arrowtypes: 'Tipo de flecha',
    arrowtype_sharp: 'Flecha recta',
    arrowtype_round: 'Flecha curva',
    arrowtype_elbowed: 'Flecha en ángulo',
    clearCanvas: 'Borrar el lienzo',
    toggleGrid: 'Mostrar u ocultar la cuadrícula',
    loadScene: 'Abrir un dibujo desde un archivo',
    showFonts: 'Mostrar las letras',
    theme: 'Apariencia',
    link: { hint: 'Escribe o pega aquí el enlace', goToElement: 'Ir al objeto' },
    lineEditor: { editArrow: 'Editar flecha' },
    zoomToFitViewport: 'Ajustar a la ventana',
    zoomToFitSelection: 'Ajustar a la selección',
    zoomToFit: 'Ajustar para ver todo',
    autoResize: 'Ajustar el ancho del texto solo',
    imageCropping: 'Recorte de imagen',
    unCroppedDimension: 'Tamaño sin recortar',
    copyElementLink: 'Copiar enlace al objeto',
    linkToElement: 'Enlazar a un objeto',
    wrapSelectionInFrame: 'Poner la selección en un marco',
  },
  quickSearch: { placeholder: 'Búsqueda rápida' },
  search: {
    title: 'Buscar en el lienzo',
    noMatch: 'Nada coincide...',
    singleResult: 'resultado',
    multipleResults: 'resultados',
    placeholder: 'Buscar texto en el lienzo...',
  },
  stats: {
    shapes: 'Figuras',
    fullTitle: 'Propiedades del lienzo y las figuras',
    generalStats: 'General',
    elementProperties: 'Propiedades de la figura',
  },
  toast: { elementLinkCopied: 'Enlace copiado' },
  toolBar: { frame: 'Marco' },
}

/** @param {Record<string, any>} texts @param {Record<string, any>} missing @returns {Record<string, any>} */
const filled = (texts, missing) => ({
  ...missing,
  ...texts,
  ...Object.fromEntries(
    Object.entries(missing)
      .filter(([name, part]) => typeof part === 'object' && typeof texts[name] === 'object')
      .map(([name, part]) => [name, filled(texts[name], part)]),
  ),
})

/**
 * The last part, `[^/]*`, keeps the match within one file name, so a name such as
 * `es-ES-ABC123.js` fits whatever its ending, while an id with a query after `.js` does not.
 * `load` and `buildEnd` share this pattern; without a `g` flag, `test` remembers nothing between
 * calls.
 */
const LANGUAGE = /@excalidraw.+locales.es-ES-[^/]*\.js$/

/** Completes the language file that whiteboards fetch. @returns {import('vite').Plugin} */
export const drawingWords = () => ({
  name: 'drawing-words',
  apply: 'build',
  // Returning undefined leaves every other module to the usual loading. The path becomes a file
  // URL because Node's `import()` takes no bare Windows path such as `C:\...`. The default export
  // is dropped, since `default` can't be the name of a constant. Each remaining group is written
  // as an export of its own, for instance `export const toast = {"elementLinkCopied":"Enlace
  // copiado"}`, so group names must be valid identifiers and their contents must survive JSON.
  async load(id) {
    if (!LANGUAGE.test(id)) return undefined
    const { default: _, ...texts } = await import(pathToFileURL(id).href)
    const groups = Object.entries(filled(texts, MISSING))
    return groups.map(([name, words]) => `export const ${name} = ${JSON.stringify(words)}`).join('\n')
  },
  // An error from earlier in the build is left to speak for itself, and a build without the kit
  // passes. The ids come as an iterator that can be read only once, so they are spread into an
  // array for the two searches.
  buildEnd(error) {
    const files = [...this.getModuleIds()]
    if (
      !error &&
      files.some(id => id.includes('@excalidraw/excalidraw')) &&
      !files.some(id => LANGUAGE.test(id))
    )
      this.error('The drawing kit keeps its Spanish elsewhere now: half of it would be English.')
  },
})
