/*
 * Rerenders the hook as a dialog's parent would, changing `open` and the record's agent, to show
 * when present values win over the form's own.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useDialogForm } from '@/shell/forms/useDialogForm'

vi.mock('@inertiajs/react', () => ({ router: { visit: vi.fn() } }))

test('an opening takes the present values, unless something typed waits to be sent', () => {
  const hook = renderHook(({ open, agent }) => useDialogForm(open, () => ({ agente_id: agent })), {
    initialProps: { open: false, agent: 4 },
  })
  hook.rerender({ open: true, agent: 7 })
  expect(hook.result.current.fields.agente_id).toBe(7)

  // Already open, so no opening resets it: `useWriteForm` itself follows the 9.
  hook.rerender({ open: true, agent: 9 })
  expect(hook.result.current.fields.agente_id).toBe(9)

  act(() => hook.result.current.change({ agente_id: 5 }))
  hook.rerender({ open: false, agent: 9 })
  hook.rerender({ open: true, agent: 9 })
  expect(hook.result.current.fields.agente_id).toBe(5)
})
