/*
 * Drives the duplicates page through a test server, signed in as 'coordinador', and calls nameKey,
 * joinHistories and findDuplicates directly. The page tests follow one path: read the groups from
 * the page's props, send a merge or an ignored pair, then read the groups or the records again.
 * They share one server and one sign-in, and none of them puts its records back, so a new test
 * should use ids that the others leave alone.
 */
import { expect, it } from 'vitest'
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import { asTenant } from '../../core/context'
import { startTestServer } from '../../core/testing'
import { clinicalRecords } from '../clinical/records'
import { joinHistories } from '../clinicalMerge'
import { activities, contacts, deals, tasks } from '../records'
import { findDuplicates, nameKey } from './findDuplicates'

const server = await startTestServer()
const coordinator = await server.signIn('coordinador')
const PAGE = '/crm/herramientas/duplicados'
/**
 * Runs the work inside tenant 2, so a test can read and write records without sending a request.
 */
const inCompany = <Result>(work: () => Result) => asTenant(2, work)

type Shown = { criterio: string; contactos: { id: number; stats: object; total_registros: number }[] }
const groups = async (): Promise<Shown[]> => (await coordinator.visit(PAGE)).props.contactosDuplicados
/**
 * Keeps the order of the group, so the comparisons below check order as well as membership.
 */
const idsOf = ({ contactos }: Shown) => contactos.map(({ id }) => id)

it('moves all that names the one that goes, and refuses a colleague who decided otherwise', async () => {
  inCompany(() => {
    const { etapa, sub_etapa } = contacts.findOrFail(901)
    // 901 must have a stage before the merge: the check on sub_etapa below is about a contact with
    // a stage but no sub-stage.
    contacts.update(901, { etapa: etapa ?? 'nuevo', sub_etapa })
    contacts.update(902, {
      cargo: 'Dueño',
      linkedin: 'https://red.test/g',
      etapa: 'otra',
      sub_etapa: 'de_otra',
    })
    tasks.create({
      titulo: 'Llamar',
      tipo_tarea: 'llamada',
      prioridad: 'media',
      estado: 'pendiente',
      todo_el_dia: true,
      crm_contacto_id: 902,
    })
    activities.create({
      actividad_type: ACTIVITY_OWNERS.contacto,
      actividad_id: 902,
      tipo: 'nota',
      descripcion: 'Pide factura',
      completada: false,
      creador_id: 4,
      archivos: [],
    })
    // 'Polen' and 'polen' differ only in case, so the joined history has to list them once, in the
    // spelling of the kept contact.
    for (const [id, alergias] of [
      [901, ['Polen']],
      [902, ['Penicilina', 'polen']],
    ] as const)
      clinicalRecords.create({ crm_contacto_id: id, alergias: [...alergias] })
  })
  const pair = (await groups()).find(group => group.criterio === 'email')!
  // The clinical record has no figure of its own and shows up as otros: 902 has 4 links, 3 of them
  // named, which leaves 1.
  expect(pair.contactos).toMatchObject([
    { id: 901, stats: { deals: 0, otros: 1 } },
    { id: 902, stats: { deals: 1, tareas: 1, actividades: 1, otros: 1 }, total_registros: 4 },
  ])

  // 'id' is not among the fields the route offers, so naming it must change nothing.
  const merge = (destino_id: number, fuente_id: number) =>
    coordinator.send('POST', `${PAGE}/fusionar-contactos`, {
      destino_id,
      fuente_id,
      campos_rellenar: ['telefono', 'apellido', 'id'],
    })
  expect((await merge(901, 902)).props.flash.success).toContain('fusionados')
  // The same pair the other way round: 902 went with the first merge, so it can't be a target any
  // more.
  expect((await merge(902, 901)).props.flash.error).toContain('ya no existe')
  expect((await merge(901, 901)).props.flash.error).toBeTruthy()

  inCompany(() => {
    expect(contacts.find(902)).toBeUndefined()
    // Only what was missing is taken.
    const kept = contacts.findOrFail(901)
    expect(kept).toMatchObject({ telefono: '+56977120034', apellido: 'Retamal Cid', cargo: 'Administrador' })
    // Nobody is asked about these. Half a pair would be wrong.
    expect(kept.linkedin).toBe('https://red.test/g')
    expect(kept.sub_etapa).toBeFalsy()
    // The first 901 is the id of a deal, the second that of the contact. The contact had no deals
    // before, so this one came from 902.
    expect(deals.find(901)!.crm_contacto_id).toBe(901)
    expect(tasks.count({ crm_contacto_id: 901 })).toBe(1)
    expect(activities.count({ actividad_type: ACTIVITY_OWNERS.contacto, actividad_id: 901 })).toBe(1)
    // Matching against a list of one also proves that a single history is left.
    expect(clinicalRecords.where({ crm_contacto_id: 901 })).toMatchObject([
      { crm_contacto_id: 901, alergias: ['Polen', 'Penicilina'] },
    ])
  })
})

it('keeps apart whom somebody told apart, and nobody else', async () => {
  const ignore = (id_1: number, id_2: number) =>
    coordinator.send('POST', `${PAGE}/ignorar`, { tipo: 'contacto', id_1, id_2 })
  const triple = async () => (await groups()).filter(group => group.criterio === 'telefono').map(idsOf)
  expect(await triple()).toContainEqual([903, 904, 905])
  // Sent with the higher id first, because the order within a pair must not matter.
  await ignore(905, 903)
  const now = await triple()
  // 904 was told apart from nobody, so it stands in both parts.
  expect(now).toContainEqual([903, 904])
  expect(now).toContainEqual([904, 905])
  expect(now).not.toContainEqual([903, 904, 905])
})

it('is closed to whoever may not decide', async () => {
  const agent = await server.signIn('agente')
  const sent = { destino_id: 1, fuente_id: 2 }
  expect((await agent.json('POST', `${PAGE}/fusionar-contactos`, sent)).status).toBe(403)
})

it('hears when two names sound alike', () => {
  // Both become 'faro ostal': the h is silent, and 'el' and 'ltda' are dropped.
  expect(nameKey('Hostal El Faro')).toBe(nameKey('Ostal Faro Ltda.'))
  // Both become 'baskes munos sesilia', since the words are sorted after their spelling is evened
  // out.
  expect(nameKey('Vásquez Muñoz, Cecilia')).toBe(nameKey('cesilia vasques munoz'))
  // 'trueke' and 'truko' stay different: qu turns into k only before e or i, and the vowels are
  // kept.
  expect(nameKey('Café Trueque')).not.toBe(nameKey('Café Truco'))
})

it('tells the doctors of facts on which two histories disagree', () => {
  // One field can't hold two blood types, so the other one is expected as a sentence in the
  // personal history.
  const kept = { id: 1, tipo_sangre: 'O+', antecedentes_personales: 'Asma', alergias: [] }
  const other = { id: 2, tipo_sangre: 'A-', antecedentes_personales: 'Migraña', alergias: ['Polen'] }
  const joined = joinHistories(kept, other)
  expect(joined.alergias).toEqual(['Polen'])
  expect(joined.antecedentes_personales).toBe(
    'Asma\nMigraña\nAl unir dos historias figuraba también tipo de sangre: A-.',
  )
})

it('finds duplicates among ten thousand without comparing every pair', () => {
  // Ids 9,000 to 9,999 repeat the addresses p0 to p999, which makes 1,000 pairs.
  const people = Array.from({ length: 10_000 }, (_, id) => ({ id, mail: `p${id % 9_000}@correo.test` }))
  const by = { criterio: 'email' as const, key: (one: { mail: string }) => one.mail, shown: () => '' }
  expect(findDuplicates(people, [by], new Map())).toHaveLength(1000)
  // An address that everybody was given, and two of them told apart.
  const alike = people.map(({ id }) => ({ id, mail: 'sin@correo.test' }))
  const apart = new Map([
    [1, new Set([2])],
    [2, new Set([1])],
  ])
  // The 9,998 others stand in both parts, each time with one of the two: 9,999 records.
  expect(findDuplicates(alike, [by], apart).map(({ records }) => records.length)).toEqual([9_999, 9_999])
})
