export { ClienteForm as default } from '@/fieldservice/clients/ClienteForm'
