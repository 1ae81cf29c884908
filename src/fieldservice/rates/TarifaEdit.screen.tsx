export { TarifaForm as default } from '@/fieldservice/rates/TarifaForm'
