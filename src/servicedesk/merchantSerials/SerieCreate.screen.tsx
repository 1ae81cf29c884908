export { SerieForm as default } from '@/servicedesk/merchantSerials/SerieForm'
