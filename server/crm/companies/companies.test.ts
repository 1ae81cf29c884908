/*
 * Drives the company screens, the spreadsheet import and the public form through a test server,
 * signed in as staff of different roles or as an anonymous visitor. The server is started once and
 * shared, so what one test creates or deletes is there for the next, and their order matters. Most
 * checks read the props of the page that comes back, others the status of a JSON reply.
 */
import { expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { startTestServer } from '../../core/testing'
import { invoices } from '../../finance/records'

const server = await startTestServer()
const agent = await server.signIn('agente')
const list = async (query: string) => {
  const { props } = await agent.visit(`/crm/empresas?${query}`)
  return props.empresas as { data: { id: number; nombre_empresa: string }[]; meta: { total: number } }
}

it('counts a company without a state as a lead, and offers states that nobody has yet', async () => {
  const { props } = await agent.visit('/crm/empresas')
  expect(props.estadosExistentes).toEqual(['lead', 'prospecto', 'cliente', 'inactivo', 'otro', 'en_litigio'])
  // Finds Jardinería Verde Limón, whose state is blank in the demo data, by a search without its
  // accent. The next test deletes this company, number 119, so this check has to run first.
  expect((await list('estado=lead&search=verde limon')).data).toHaveLength(1)
  const page = await agent.send('PATCH', '/crm/empresas/change-estado/1', { estado: 'inventado' })
  expect(page.props.errors).toHaveProperty('estado')
})

it('keeps a company to which something belongs', async () => {
  const refused = await agent.send('DELETE', '/crm/empresas/1')
  expect(refused.props.flash.error).toMatch(/tiene \d+ contactos, /)
  // Nothing belongs to 119, so the same request that was refused for company 1 goes through here.
  await agent.send('DELETE', '/crm/empresas/119')
  expect((await agent.json('GET', '/crm/empresas/119')).status).toBe(404)
  const stranger = await server.signIn('tecnico')
  expect((await stranger.json('DELETE', '/crm/empresas/120')).status).toBe(403)
})

it('imports the good rows of a file and names the others, also when it is sent again', async () => {
  const rows = [
    'Nombre;RUT;Estado;País',
    'Quesos Loica;1-9;En litigio;Chile',
    ';2-7;;',
    'Miel Ulmo;;raro;',
    // Left from the template.
    'Vinos del Maule;76.123.456-0;;',
  ]
  const send = (text: string) => {
    const body = new FormData()
    body.append('file', new File([text], 'empresas.csv', { type: 'text/csv' }))
    return agent.send('POST', '/crm/empresas/import/excel', body)
  }
  const { import_result } = (await send(rows.join('\n'))).props.flash
  expect(import_result).toMatchObject({ creadas: 1, rechazadas: [{ fila: 3 }, { fila: 4 }, { fila: 5 }] })
  // Quesos Loica is now in the CRM, so its row is refused as well.
  expect((await send(rows.join('\n'))).props.flash.import_result.creadas).toBe(0)
  expect((await list('search=loica&estado=en_litigio')).meta.total).toBe(1)
  expect((await send('Fono\n123')).props.errors.file).toContain('Nombre')
})

it('lets a customer complete its own data once, and nothing else', async () => {
  const fields = { enviar_email: true, email_destino: 'flota@cordillera.test', mensaje_personalizado: 'Hola' }
  const page = await agent.send('POST', '/crm/empresas/generar-formulario/5', fields)
  const path = new URL(page.props.flash.formulario_url).pathname

  const [customer, colleague] = [server.visitor(), server.visitor()]
  // Opened before the customer answers: the later POST comes from a form that could still be used
  // when it was shown.
  await colleague.visit(path)
  const { component, props } = await customer.visit(path)
  expect(component).toBe('crm/publicForm/PublicCompanyForm')
  expect(props.empresa).not.toHaveProperty('estado')
  // The customer also sends a state and a flag that are not theirs to set. The last check of the
  // company finds lead and true, so both were ignored.
  const sent = { nombre_empresa: 'Cordillera Baja', giro: 'Carga', estado: 'cliente', habilitado: false }
  expect((await customer.send('POST', path, sent)).props.enviado).toBe(true)

  const second = await colleague.send('POST', path, { nombre_empresa: 'Otra' })
  expect(second).toMatchObject({ component: 'crm/publicForm/FormLinkUnavailable', props: { razon: 'usado' } })
  const { empresa } = (await agent.visit('/crm/empresas/5')).props
  expect(empresa).toMatchObject({ nombre_empresa: 'Cordillera Baja', estado: 'lead', habilitado: true })

  // A token that nobody issued gets the same answer as one that has run out.
  for (const [token, razon] of [
    ['demo-expirado', 'expirado'],
    ['demo-usado', 'usado'],
    ['inventado', 'expirado'],
  ])
    expect((await customer.visit(`/formulario-empresa/${token}`)).props.razon).toBe(razon)
})

it('tells which invoices of a company are overdue, and takes a void one for neither owed nor paid', async () => {
  asTenant(2, () => {
    // The copies leave out the id of the invoice they are made from, and differ from each other in
    // nothing but the collection state.
    const { id: _, ...one } = invoices.all()[0]!
    const due = { crm_empresa_id: 121, estado_aprobacion: 'aprobado', fecha_vencimiento: '2020-01-31' }
    for (const estado_cobro of ['pendiente', 'anulada'])
      invoices.create({ ...one, ...due, estado_cobro, pagos: [], retenciones: [] })
  })
  const { empresa, cuentaCorriente } = (await agent.visit('/crm/empresas/121')).props
  const states = empresa.facturaciones.map(({ estado_cobro }: { estado_cobro: string }) => estado_cobro)
  // The pending copy fell due in 2020 and therefore shows as overdue, while the void one keeps its
  // own state.
  expect(states.sort()).toEqual(['anulada', 'vencida'])
  expect(cuentaCorriente).toMatchObject({ saldos: [{ cobrado: 0 }], pendientes: [{ vencida: true }] })
  expect(cuentaCorriente.pendientes).toHaveLength(1)
})
