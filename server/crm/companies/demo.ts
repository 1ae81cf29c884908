/*
 * Fills the CRM with 34 demo companies, numbered 101 to 134. Each line of the table gives the
 * fields worth choosing by hand, and the position of the line supplies the rest: id, tax number,
 * phone, mail address and age. Nothing is random, so each run yields the same companies apart from
 * the moving creation dates, and tests can refer to them by number.
 */
import { inDays } from '../../core/clock'
import { companies } from '../records'

/** Name, state, industry, size, commune, origin. */
const COMPANIES = `
  Aserraderos Pillanleufú | cliente | Comercio | grande | Valdivia | Evento
  Automotora Los Peumos | prospecto | Comercio | mediana | Rancagua | Web
  Bicicletas Pedal Sur | lead | Comercio | pequeña | Temuco | Web
  Buses Paso Nevado | cliente | Transporte | grande | Los Andes | Referido
  Cabañas Lago Escondido | prospecto | Turismo | pequeña | Pucón | Web
  Centro Dental Almendral | cliente | Salud | mediana | San Felipe | Referido
  Centro Médico Las Lilas | en_litigio | Salud | grande | Providencia | Evento
  Colegio Monte Claro | prospecto | | grande | La Reina | Evento
  Despachos Rápidos Itata | lead | Transporte | pequeña | Chillán | Web
  Distribuidora Tres Esteros | cliente | Comercio | mediana | Puerto Montt | Referido
  Excursiones Viento Blanco | lead | Turismo | pequeña | Punta Arenas | Web
  Farmacias del Barrio Yungay | cliente | Salud | mediana | Santiago | Web
  Ferretería El Yunque | inactivo | Comercio | pequeña | Talca | Referido
  Fletes Hermanos Ancavil | otro | Transporte | pequeña | Osorno | Referido
  Gimnasio Fuerza Norte | prospecto | Salud | mediana | Antofagasta | Web
  Grúas del Biobío | cliente | Transporte | grande | Talcahuano | Evento
  Hostal Cerro Mariposa | inactivo | Turismo | pequeña | Valparaíso | Web
  Importadora Jade | prospecto | Comercio | mediana | Iquique | Evento
  Jardinería Verde Limón | | | pequeña | Maipú | Web
  Juguetería Trompo | lead | Comercio | pequeña | Curicó | Web
  Kinesiología Activa | lead | Salud | pequeña | Ñuñoa | Referido
  Laboratorio Quillay | cliente | Salud | grande | Quilicura | Evento
  Lavandería Espuma | otro | | pequeña | La Florida |
  Muebles Raulí | prospecto | Comercio | mediana | Villarrica | Web
  Naviera Canal Ancho | en_litigio | Transporte | grande | Puerto Natales | Evento
  Óptica Buen Mirar | cliente | Salud | pequeña | La Serena | Referido
  Papeles y Cartones Maule | inactivo | Comercio | mediana | Linares | Web
  Posada Valle del Sol | prospecto | Turismo | mediana | Vicuña | Referido
  Repuestos Doble Eje | lead | Comercio | mediana | Estación Central | Web
  Residencia Los Aromos | prospecto | Salud | mediana | Peñalolén | Referido
  Termas Agua Mansa | cliente | Turismo | grande | Panguipulli | Evento
  Tienda Hilo y Aguja | lead | Comercio | pequeña | Quillota | Web
  Tours Desierto Abierto | cliente | Turismo | mediana | San Pedro de Atacama | Web
  Traslados Aeropuerto Sur | otro | Transporte | mediana | Pudahuel | Evento`

/**
 * The ids follow the order of the table. The company tests rely on 119, 120 and 121, which are
 * Jardinería Verde Limón, Juguetería Trompo and Kinesiología Activa, so a new line belongs at the
 * end.
 */
const FIRST_ID = 101

/** More companies than two pages hold, in every state. */
export default function demo() {
  // The table starts with a line break; without the trim the first company would have no name and
  // the ids would all move by one.
  const lines = COMPANIES.trim().split('\n')
  for (const [index, line] of lines.entries()) {
    // An empty column gives an empty text and not undefined. Jardinería Verde Limón thus has a
    // blank state, which the tests use to show that such a company counts as a lead.
    const [nombre_empresa = '', estado, industria, tamaño, comuna, origen] = line
      .split('|')
      .map(part => part.trim())
    // For Jardinería Verde Limón the index is 18: id 119, rut 77.426.464-8, created 300 days ago.
    // The factors keep the numbers distinct and their parts equally long down to the last line,
    // whose rut is 77.531.509-3. The final digit is just the index modulo 10, which is enough
    // because the rules limit the length of a rut and nothing else. Each company is five days
    // older than the one before, so a list with the newest first follows the table. A blank state
    // still leaves the company enabled.
    companies.create({
      id: FIRST_ID + index,
      nombre_empresa,
      estado,
      industria,
      tamaño,
      comuna,
      origen,
      rut: `77.${300 + index * 7}.${410 + index * 3}-${index % 10}`,
      telefono: `+562260${String(1100 + index * 31)}`,
      email: `ventas${FIRST_ID + index}@correo.test`,
      id_pais: 1,
      habilitado: estado !== 'inactivo',
      created_at: inDays(-210 - index * 5),
    })
  }
}
