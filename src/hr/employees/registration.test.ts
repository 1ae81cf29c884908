/*
 * Checks the registration form's rules without drawing it: what its body contains, how rows are
 * numbered, and how titles and expiry follow a choice.
 */
import { expect, it } from 'vitest'
import {
  mustExpire,
  newDocument,
  newStudy,
  registrationBody,
  startingRegistration,
  titlesFor,
} from '@/hr/employees/registration'

// No account is given, so `user_id` and `fecha_ingreso` are empty and stay out. The false of
// `tiene_apv` does go, as the string 'false'.
it('an untouched form sends only what it starts with', () => {
  expect(Object.fromEntries(registrationBody(startingRegistration()))).toEqual({
    tipo_sueldo: 'mensual',
    forma_pago: 'transferencia',
    moneda_pago: 'CLP',
    sistema_salud: 'fonasa',
    tiene_apv: 'false',
    seguro_cesantia: 'true',
    dias_vacaciones_base: '15',
    dias_vacaciones_progresivos: '0',
    dias_vacaciones_pendientes: '0',
    cargas_simples: '0',
    cargas_maternales: '0',
    cargas_invalidas: '0',
  })
})

it('rows keep their places: those without a file or a word are left out', () => {
  const form = startingRegistration({ id: 6 })
  const archivo = new File(['x'], 'contrato.pdf')
  // The middle row has `clave` 2 but index 1, and the expected names use the index. Its empty
  // dates are expected too, since a document with a file sends all its fields.
  form.documentos = [newDocument(1), { ...newDocument(2), id_tipo_documento: '3', archivo }, newDocument(3)]
  form.estudios = [newStudy(1), { ...newStudy(2), nivel: 'media' }]
  // The bracket picks out the row entries, leaving aside plain ones such as `user_id`.
  const names = [...registrationBody(form).keys()].filter(name => name.includes('['))
  expect(names).toEqual([
    'estudios[1][nivel]',
    'documentos[1][archivo]',
    'documentos[1][id_tipo_documento]',
    'documentos[1][fecha_documento]',
    'documentos[1][fecha_vencimiento]',
    'documentos[1][observaciones]',
  ])
})

it('titles follow the level, and expiry the kind of document', () => {
  const titles = [
    { id: 1, nombre: 'Electricidad', nivel: 'tecnica' },
    { id: 2, nombre: 'Psicología', nivel: 'universitaria' },
  ]
  expect(titlesFor(titles, '')).toHaveLength(2)
  expect(titlesFor(titles, 'tecnica')).toEqual([{ value: '1', label: 'Electricidad' }])
  const kinds = [{ id: 3, nombre: 'Licencia', requiere_vencimiento: true }]
  // In turn: a kind that needs a date, no choice at all, and an id that no kind has.
  expect([mustExpire(kinds, '3'), mustExpire(kinds, ''), mustExpire(kinds, '4')]).toEqual([
    true,
    false,
    false,
  ])
})
