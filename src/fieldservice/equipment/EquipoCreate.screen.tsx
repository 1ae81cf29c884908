export { EquipoForm as default } from '@/fieldservice/equipment/EquipoForm'
