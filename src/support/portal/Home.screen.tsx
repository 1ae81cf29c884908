import { Head, usePage } from '@inertiajs/react'
import { SoporteClienteLayout, type SupportPortalPageProps } from '@/support/portal/SoporteClienteLayout'

export default function Home() {
  const { usuario } = usePage<SupportPortalPageProps>().props
  return (
    <>
      <Head title="Inicio - Portal de Clientes" />
      <h1 className="font-semibold text-xl">Hola, {usuario?.nombre}</h1>
    </>
  )
}
Home.layout = SoporteClienteLayout
