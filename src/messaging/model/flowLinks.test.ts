/*
 * Checks how links are written into a step's configuration, cleared from it and moved, on plain
 * objects alone.
 */
import { expect, it } from 'vitest'
import { exitFor, linksOf, redirected, withoutNode, withTarget } from '@/messaging/model/flowLinks'

it('a drawn connection takes the exit of its kind, button or answer', () => {
  const buttons = exitFor({ tipo: 'mensaje_interactivo_botones' }, 'siguiente', 'si')
  const first = withTarget(withTarget({ texto: 'a' }, buttons, 5), exitFor({ tipo: 'x' }, 'timeout', null), 6)
  // The second write to `si` replaces the route to 5 instead of adding another, and leaves the
  // timeout link alone.
  expect(withTarget(first, buttons, 7)).toEqual({
    texto: 'a',
    timeout_nodo_id: 6,
    rutas: [{ valor: 'si', siguiente_nodo_id: 7, tipo_conexion: 'siguiente' }],
  })
  expect(exitFor({ tipo: 'condicion' }, 'siguiente', 'falso')).toEqual({ key: 'nodo_si_falso' })
  expect(exitFor({ tipo: 'bifurcacion' }, 'accion', null)).toEqual({ key: 'accion_nodo_id' })
})

it('a step that is gone leaves its branch and takes its route; copies lead to their own steps', () => {
  const config = {
    siguiente_nodo_id: 3,
    rutas: [{ valor: 'a', siguiente_nodo_id: 3, tipo_conexion: 'accion' }],
    ramas: [{ etiqueta: 'x', nodo_destino_id: 3 }],
    cases: [{ valor: '1', nodo_destino_id: 4 }],
  }
  // Branches are addressed by position, so the row stays with an empty target; a route is found by
  // its value and can go.
  expect(withoutNode(config, 3)).toEqual({
    siguiente_nodo_id: null,
    rutas: [],
    ramas: [{ etiqueta: 'x', nodo_destino_id: null }],
    cases: [{ valor: '1', nodo_destino_id: 4 }],
  })
  // Targets come in the order of `linksOf`: plain key, route, branch, case.
  expect(linksOf(redirected(config, id => id + 100)).map(({ target }) => target)).toEqual([
    103, 103, 103, 104,
  ])
})
