export { ScheduleForm as default } from '@/hr/schedules/ScheduleForm'
