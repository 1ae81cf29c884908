import { registerEntries } from '@/servicedesk/model/fieldTask'
import type { ClosedDevice } from '../visit/readClosing'
import type { FieldTask } from './fieldTasks'

const asStored = (serial: string) => serial.trim().toUpperCase()

/** The task's register with the terminals that its technician took away, for supervisors to correct. */
export function withTaken(task: FieldTask, devices: ClosedDevice[]) {
  const taken = devices.map(device => ({ ...device, serie: asStored(device.serie), estado: 'Retirada' }))
  const serials = new Set(taken.map(({ serie }) => serie))
  const others = registerEntries(task).filter(({ serie }) => !serials.has(asStored(serie)))
  return [...others.map(({ index: _, ...entry }) => entry), ...taken]
}
