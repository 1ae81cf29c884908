/*
 * Lets a customer check and complete the company data already on record, on a page that belongs to
 * a token. It shows either DataForm or Thanks, depending on its props alone: sending posts to the
 * route for that token, and the thanks appear once the page is rendered with enviado set or
 * without empresa. DataForm keeps the edited values, errors and busy state through useWriteForm.
 */
import { Head } from '@inertiajs/react'
import { Building2, CircleCheck } from 'lucide-react'
import type { PublicCompany } from '@/crm/model/publicForm'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { bare } from '@/shell/frames'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

type PublicCompanyFormProps = {
  token: string
  /**
   * Without it there is nothing to fill in, and the page shows the thanks even if enviado is
   * false.
   */
  empresa?: PublicCompany
  /** It has just been sent. */
  enviado?: boolean
}

/** Customers complete the data of their own company, without an account. */
export default function PublicCompanyForm({ token, empresa, enviado = false }: PublicCompanyFormProps) {
  useFlashMessages()
  return (
    <main className="flex min-h-dvh items-start justify-center bg-linear-to-br from-muted/40 to-muted px-4 py-10 [--control-height:2.5rem] max-phone:px-0 max-phone:py-0 max-phone:[--control-height:3rem]">
      <Head title="Datos de la Empresa" />
      <section className="card w-full max-w-2xl px-6 py-7 max-phone:min-h-dvh max-phone:rounded-none max-phone:border-0">
        {enviado || !empresa ? <Thanks /> : <DataForm token={token} company={empresa} />}
      </section>
    </main>
  )
}

PublicCompanyForm.layout = bare

/**
 * The role lets screen readers announce the thanks when they replace the form.
 */
const Thanks = () => (
  <div className="py-10 text-center" role="status">
    <CircleCheck className="mx-auto size-14 text-success" strokeWidth={1.5} aria-hidden />
    <h1 className="mt-4 font-semibold text-xl">¡Gracias!</h1>
    <p className="mt-2 text-muted-foreground">
      Recibimos los datos de tu empresa. Ya puedes cerrar esta página.
    </p>
  </div>
)

function DataForm({ token, company }: { token: string; company: PublicCompany }) {
  // Null becomes '' because React expects a text as the value of a controlled input. The company's
  // name is passed on as it is; it is also the one field that the form requires.
  const { fields, errors, change, send, busy } = useWriteForm(() => ({
    nombre_empresa: company.nombre_empresa,
    nombre_legal: company.nombre_legal ?? '',
    rut: company.rut ?? '',
    giro: company.giro ?? '',
    direccion: company.direccion ?? '',
    telefono: company.telefono ?? '',
    email: company.email ?? '',
    sitio_web: company.sitio_web ?? '',
    contacto_facturacion: company.contacto_facturacion ?? '',
  }))
  // Draws one labelled input bound to the field called name. It is called as a function, not used
  // as a component: a component defined in here would be a new type at each render, and its input
  // would lose focus with each letter.
  const text = (
    name: keyof typeof fields,
    label: string,
    {
      required,
      ...rest
    }: { type?: 'email' | 'tel'; required?: boolean; autoComplete?: string; hint?: string } = {},
  ) => {
    // The hint belongs to Field; what is left, type and autoComplete, goes to the input.
    const { hint, ...input } = rest
    return (
      <Field label={label} required={required} hint={hint} error={errors[name]}>
        <Input
          {...input}
          required={required}
          maxLength={255}
          value={fields[name]}
          onChange={event => change({ [name]: event.target.value })}
        />
      </Field>
    )
  }
  return (
    <form
      className="flex flex-col gap-5"
      onSubmit={event => {
        // Keeps the browser from sending the form itself and loading a new page.
        event.preventDefault()
        // The token in the route, not an id among the fields, tells the server which form this is.
        void send('POST', route('crm.formulario.store', token), {
          failed: 'No se pudieron enviar los datos',
          isEdit: true,
        })
      }}
    >
      <header className="flex items-start gap-3">
        <span className="rounded-md bg-primary-soft p-2 text-primary-ink">
          <Building2 className="size-6" aria-hidden />
        </span>
        <div>
          <h1 className="font-semibold text-xl">Datos de tu empresa</h1>
          <p className="mt-0.5 text-muted-foreground">
            Revisa lo que tenemos y completa lo que falta. Este formulario se envía una sola vez.
          </p>
        </div>
      </header>
      {text('nombre_empresa', 'Nombre de la empresa', { required: true, autoComplete: 'organization' })}
      <div className="grid gap-5 phone:grid-cols-2">
        {text('nombre_legal', 'Razón social')}
        {text('rut', 'RUT o identificación tributaria')}
        {text('giro', 'Giro')}
        {text('contacto_facturacion', 'Contacto de facturación', { hint: 'Quien recibe las facturas.' })}
      </div>
      {text('direccion', 'Dirección', { autoComplete: 'street-address' })}
      <div className="grid gap-5 phone:grid-cols-2">
        {text('telefono', 'Teléfono', { type: 'tel', autoComplete: 'tel' })}
        {text('email', 'Correo', { type: 'email', autoComplete: 'email' })}
      </div>
      {text('sitio_web', 'Sitio web', { autoComplete: 'url' })}
      <SubmitButton busy={busy} busyText="Enviando..." className="self-end max-phone:w-full">
        Enviar Datos
      </SubmitButton>
    </form>
  )
}
