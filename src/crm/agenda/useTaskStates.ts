import { useState } from 'react'
import { type AgendaTask, stateLabel, type TaskState } from '@/crm/agenda/agenda'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'

const DOUBLE_PRESS = 500

/**
 * Changes the states of the tasks that the server sent. One that waits for the connection shows already, until the
 * server sends them anew.
 */
export function useTaskStates(sent: unknown) {
  const { busy, run } = useBusy()
  const [waiting, setWaiting] = useState({ sent, states: new Map<number, TaskState>() })
  const states = waiting.sent === sent ? waiting.states : new Map<number, TaskState>()

  const change = (task: AgendaTask, estado: TaskState) =>
    run(async () => {
      const outcome = await write(
        'PATCH',
        route('crm.agenda.change-estado', task.id),
        { estado },
        { queuedAs: { title: `${task.titulo}: ${stateLabel(estado)}` } },
      )
      if (outcome.kind === 'queued') setWaiting({ sent, states: new Map(states).set(task.id, estado) })
      // The next step appears where this one was: a double press isn't meant for it.
      await new Promise(resolve => setTimeout(resolve, DOUBLE_PRESS))
    })
  return {
    busy,
    change,
    shown: <Task extends AgendaTask>(task: Task): Task => ({
      ...task,
      estado: states.get(task.id) ?? task.estado,
    }),
  }
}
