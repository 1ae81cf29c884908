const STEPS = 300
const CASES = 50
const LINKS = 450

export const places = Array.from({ length: STEPS }, (_, at) => ({
  x: (at % 20) * 280,
  y: Math.floor(at / 20) * 160,
}))

/** From one step to the next, from the menu to many, and on by a second way until there are enough. */
const inOrder = Array.from({ length: STEPS - 1 }, (_, at) => [at, at + 1] as const)
const fromMenu = Array.from({ length: CASES }, (_, at) => [0, at * 5 + 2] as const)
const beside = Array.from(
  { length: LINKS - inOrder.length - fromMenu.length },
  (_, at) => [at + 1, at + 21] as const,
)
export const links = [...inOrder, ...fromMenu, ...beside]

const FIRST_ID = 10_000
const idOf = (at: number) => FIRST_ID + at

/** The same as the server sends it. The first step is a menu with fifty cases. */
export const steps = places.map(({ x, y }, at) => ({
  id: idOf(at),
  nombre: at ? `Paso ${at}` : 'Menú',
  tipo: at ? 'mensaje_simple' : 'switch_case',
  posicion_x: x,
  posicion_y: y,
  configuracion: {
    siguiente_nodo_id: at < STEPS - 1 ? idOf(at + 1) : null,
    ...(at === 0 && {
      cases: fromMenu.map(([, target], row) => ({
        valor: String(row + 1),
        etiqueta: `Opción ${row + 1}`,
        nodo_destino_id: idOf(target),
      })),
    }),
    ...(at > 0 && at <= beside.length && { accion_nodo_id: idOf(at + 20) }),
  },
}))
