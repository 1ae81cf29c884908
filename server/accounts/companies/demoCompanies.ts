/*
 * Turns a table of text into the companies of the demo, completing those that exist and creating
 * the others with an administrator each. A company's place in the table is its id, so lines can't
 * be reordered or inserted freely. Cities are looked up by name and the password is taken from
 * user 2, so geography and people have to be filled before. At the end all companies get their
 * modules.
 */
import { inDays } from '../../core/clock'
import { roles, users } from '../../core/staff'
import { CHILE_ID, cities } from '../geography/records'
import { prepareModules } from '../modules/records'
import { people } from '../users/records'
import { type CompanyRecord, companies } from './records'

/** Name, legal name, RUT, domain, phone, address and city; the first three are those where people sign in. */
const COMPANIES = `
  Velora SpA | Velora SpA | 77.310.204-K | velora.test | +56223456700 | Av. Apoquindo 4501, piso 9 | Santiago
  Servicios Andes SpA | Servicios Andes SpA | 76.410.882-5 | serviciosandes.test | +56225550140 | Av. Irarrázaval 2401 | Santiago
  Redes del Sur Ltda. | Redes y Telecomunicaciones del Sur Limitada | 76.903.115-4 | redesdelsur.test | +56632217740 | Picarte 1180 | Valdivia
  Cordillera Clima | Climatización Cordillera SpA | 77.021.559-5 | cordilleraclima.test | +56227140220 | Los Militares 5620 | Santiago | Marcela Ibarra
  Puertos Técnicos | Servicios Portuarios y Técnicos S.A. | 76.550.017-6 | puertostecnicos.test | +56322289010 | Errázuriz 755 | Valparaíso | Raúl Astudillo
  Norte Instala | Instalaciones del Norte Limitada | 76.228.904-0 | norteinstala.test | +56552411870 | Sucre 363 | Antofagasta | Ingrid Meneses
  Aguas Claras | Mantención Sanitaria Aguas Claras EIRL | 77.415.330-6 | aguasclaras.test | +56412219044 | Barros Arana 631 | Concepción | Pablo Troncoso
  Ascensores Pacífico | Ascensores del Pacífico S.A. | 96.815.220-3 | ascensorespacifico.test | +56222047710 | San Antonio 378 | Santiago | Mónica Salinas
  Patagonia Fibra | Patagonia Fibra Óptica SpA | 77.102.846-2 | patagoniafibra.test | +56652254310 | Urmeneta 581 | Puerto Montt | Erwin Klagges
  Seguridad Maipo | Alarmas y Seguridad Maipo Limitada | 76.339.671-1 | seguridadmaipo.test | +56228571133 | Gran Avenida 5820 | Santiago | Teresa Cubillos
  Energía Elqui | Energía Solar Elqui SpA | 77.208.415-3 | energiaelqui.test | +56512213980 | Balmaceda 912 | La Serena | Andrés Rivera
  Frío Austral | Refrigeración Austral Limitada | 76.118.093-2 | frioaustral.test | +56612243390 | Bories 810 | Punta Arenas | Nelda Ojeda
  Cobre Mantención | Mantención Industrial El Cobre S.A. | 96.702.551-8 | cobremantencion.test | +56722230115 | Millán 540 | Rancagua | Sergio Pinto
  Ciudad Limpia | Servicios Urbanos Ciudad Limpia SpA | 77.300.918-K | ciudadlimpia.test | +56422221870 | 5 de Abril 646 | Chillán | Olga Fuenzalida
  Telares del Maule | Soporte de Equipos del Maule Limitada | 76.881.240-3 | telaresmaule.test | +56712233085 | 1 Norte 1204 | Talca | Hernán Albornoz
  Atacama Redes | Atacama Redes y Datos SpA | 77.519.006-K | atacamaredes.test | +56522214460 | O'Higgins 604 | Copiapó | Priscila Godoy
  Lagos Servicios | Servicios Integrales Los Lagos EIRL | 76.640.872-9 | lagosservicios.test | +56642235518 | Ramírez 980 | Osorno | Bastián Schwerter
`
/**
 * These have to match the first column of the table to the letter; a name that doesn't match
 * leaves its company active without any error.
 */
const INACTIVE = ['Telares del Maule', 'Ciudad Limpia']

/** Needs the geography of the demo, for their addresses. */
export function fillCompanies() {
  // Without trim() the line break after the opening backtick would give an empty first line and
  // move the ids by one.
  const lines = COMPANIES.trim().split('\n')
  lines.forEach((line, index) => {
    const [nombre_empresa = '', razon_social, ruc_empresa, domain, phone, address, cityName, administrator] =
      line.trim().split(' | ')
    // The search stays within Chile, so a city of the same name abroad can't match. If nothing is
    // found, region and city stay undefined and the company is saved all the same.
    const city = cities.first({ nombre_ciudad: cityName, id_pais: CHILE_ID })
    const record = {
      nombre_empresa,
      razon_social,
      ruc_empresa,
      telefono_empresa: phone,
      email_empresa: `contacto@${domain}`,
      direccion_empresa: address,
      id_pais: CHILE_ID,
      id_region: city?.id_region,
      id_ciudad: city?.id,
      sitio_web: `https://www.${domain}`,
      estado_empresa: INACTIVE.includes(nombre_empresa) ? 'Inactivo' : 'Activo',
    } satisfies Partial<CompanyRecord>
    // Index 0 stands for id 1. Once accounts/demo.ts has created companies 1 to 3, the first three
    // lines update those, and the eighth column, which they lack, isn't needed.
    const known = companies.find(index + 1)
    if (known) companies.update(known.id, record)
    else {
      // Companies further up are older, by 30 days a line. With 17 lines, index 3 gives -30 * (17
      // - 3) = -420 days, and the last, index 16, gives -30.
      const { id } = companies.create({ ...record, created_at: inDays(-30 * (lines.length - index)) })
      addAdministrator(id, administrator ?? '', `admin@${domain}`)
    }
  })
  // Runs over all companies and not just the created ones, because the updated ones need their
  // modules too.
  for (const { id } of companies.all()) prepareModules(id)
}

/**
 * Gives a new company its Admin role and the one person who holds it. The name is split at its
 * spaces and only two parts are kept, so a third word would be lost. The password is the stored
 * hash of user 2, so both sign in with the same one, and without that user findOrFail stops the
 * demo.
 */
function addAdministrator(company: number, name: string, email: string) {
  const [nombre = '', apellido = ''] = name.split(' ')
  roles.of(company).create({ name: 'Admin', permissions: [], all_permissions: true })
  people.of(company).create({
    id_empresa_pertenece: company,
    nombre,
    apellido,
    email,
    email_verified_at: '2025-03-03T12:00:00.000Z',
    password: users.findOrFail(2).password,
    estado_usuario: 'Activo',
    roles: ['Admin'],
  })
}
