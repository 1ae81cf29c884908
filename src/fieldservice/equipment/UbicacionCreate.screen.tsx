export { UbicacionForm as default } from '@/fieldservice/equipment/UbicacionForm'
