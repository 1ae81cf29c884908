export { UsuarioPortalForm as default } from '@/fieldservice/servicePoints/UsuarioPortalForm'
