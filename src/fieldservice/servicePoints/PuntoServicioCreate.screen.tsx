export { PuntoServicioForm as default } from '@/fieldservice/servicePoints/PuntoServicioForm'
