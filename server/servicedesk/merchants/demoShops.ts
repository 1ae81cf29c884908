/*
 * Builds sixty made-up merchants by walking the lists of shop names, places and owners with steps
 * derived from one index, so the same records come out on every run. The lists differ in length
 * (30 names, 13 places, 9 owners), which keeps the combinations from repeating in step. The tax
 * number gets its check figure from rutOf; numbers, units and coordinates are plain arithmetic on
 * the index. Ids, codes and order hang on that index, so inserting or moving an entry in a list
 * changes the shops that tests and other demo data refer to.
 */
import type { MerchantRecord } from '@/servicedesk/model/merchant'

/** Communes with a street of theirs and a point on it. */
const PLACES: [region: string, city: string, commune: string, street: string, lat: number, lng: number][] = [
  ['Metropolitana de Santiago', 'Santiago', 'Las Condes', 'Av. Apoquindo', -33.4103, -70.5672],
  ['Metropolitana de Santiago', 'Santiago', 'Maipú', 'Av. Pajaritos', -33.5101, -70.7572],
  ['Metropolitana de Santiago', 'Santiago', 'Recoleta', 'Av. Recoleta', -33.4142, -70.6417],
  ['Metropolitana de Santiago', 'Santiago', 'La Florida', 'Av. Walker Martínez', -33.5226, -70.5989],
  ['Metropolitana de Santiago', 'Santiago', 'Quinta Normal', 'Av. Carrascal', -33.4262, -70.7013],
  ['Metropolitana de Santiago', 'Puente Alto', 'Puente Alto', 'Av. Concha y Toro', -33.6117, -70.5758],
  ['Valparaíso', 'Valparaíso', 'Valparaíso', 'Av. Pedro Montt', -33.0472, -71.6127],
  ['Valparaíso', 'Viña del Mar', 'Viña del Mar', 'Av. Libertad', -33.0153, -71.55],
  ['Valparaíso', 'Quilpué', 'Quilpué', 'Av. Los Carrera', -33.0472, -71.4425],
  ['Biobío', 'Concepción', 'Concepción', 'Barros Arana', -36.8269, -73.0498],
  ['Biobío', 'Talcahuano', 'Talcahuano', 'Av. Colón', -36.7249, -73.1169],
  ['Coquimbo', 'La Serena', 'La Serena', 'Balmaceda', -29.9045, -71.2489],
  ['Coquimbo', 'Coquimbo', 'Coquimbo', 'Aldunate', -29.9533, -71.3395],
]

const SHOPS =
  `Panadería La Espiga|Alimentos; Botillería El Turco|Bebidas; Farmacia Santa Elvira|Salud; Ferretería El Martillo|Hogar
Almacén Doña Berta|Alimentos; Carnicería Los Ángeles|Alimentos; Peluquería Tijeras|Belleza; Óptica Central|Salud
Librería El Lápiz|Educación; Restaurante Donde Lucho|Gastronomía; Café Altura|Gastronomía; Heladería Copihue|Gastronomía
Zapatería Pasos|Vestuario; Boutique Amanda|Vestuario; Juguetería Trompo|Regalos; Florería Violeta|Regalos
Veterinaria Huellas|Salud; Gimnasio Pulso|Deporte; Bicicletas Rueda Libre|Deporte; Taller Mecánico Soto|Automotriz
Lubricentro Norte|Automotriz; Vulcanización Rápida|Automotriz; Minimarket 24/7|Alimentos; Verdulería La Huerta|Alimentos
Pescadería Caleta|Alimentos; Sushi Kento|Gastronomía; Pizzería Napoli|Gastronomía; Sanguchería Barros Luco|Gastronomía
Centro Dental Sonríe|Salud; Laboratorio Clínico Sur|Salud`
    .split(/;|\n/)
    .map(shop => shop.trim().split('|') as [name: string, category: string])

const OWNERS = [
  'Muñoz',
  'Sepúlveda',
  'Contreras',
  'Valdés',
  'Espinoza',
  'Carrasco',
  'Fuentes',
  'Tapia',
  'Olivares',
]

/** "76.123.456-0": the last figure follows from the others. */
function rutOf(number: number): string {
  // Figures are weighted from the right by 2 to 7, then from 2 again. For 76123456 that is 12 + 15
  // + 16 + 15 + 12 + 7 + 12 + 21 = 110.
  let sum = 0
  for (
    let rest = number, factor = 2;
    rest > 0;
    rest = Math.floor(rest / 10), factor = factor === 7 ? 2 : factor + 1
  ) {
    sum += (rest % 10) * factor
  }
  // 110 leaves 0 on division by 11, so check is 11 and the figure "0". A check of 10 has no single
  // figure and becomes "K".
  const check = 11 - (sum % 11)
  const figure = check === 11 ? '0' : check === 10 ? 'K' : String(check)
  // Where the runtime groups thousands with commas, they are turned into the dots that a RUT is
  // written with.
  return `${number.toLocaleString('es-CL').replaceAll(',', '.')}-${figure}`
}

/** Sixty shops in four regions. Two pairs belong to one owner each. */
export const DEMO_SHOPS: Omit<MerchantRecord, 'contactos'>[] = Array.from({ length: 60 }, (_, index) => {
  const [name, categoria] = SHOPS[index % SHOPS.length]!
  // 5 and 13 share no divisor, so thirteen shops in a row stand in thirteen different places.
  const [region, ciudad, comuna, direccion, latitud, longitud] = PLACES[(index * 5) % PLACES.length]!
  const owner = OWNERS[index % OWNERS.length]!
  const numero = String(120 + ((index * 137) % 2800))
  // These two take the number of the shop thirty places earlier: 31 repeats the RUT of 1, and 47
  // that of 17.
  const isSecondShop = index === 31 || index === 47
  // From index 30 on the names come round again and get the commune added: 30 is "Panadería La
  // Espiga Viña del Mar". The coordinates move by -0.008 to +0.0076 degrees around the street's
  // point, so that shops of one street don't all lie on one spot.
  return {
    id: 101 + index,
    // Some codes of the acquirer's hold more than letters and figures.
    codigo_comercio: index === 59 ? 'C-3060/B #2' : `C-${3001 + index}`,
    nombre_fantasia: index < SHOPS.length ? name : `${name} ${comuna}`,
    razon_social: `${owner} e Hijos ${index % 2 ? 'Limitada' : 'SpA'}`,
    rut: rutOf(76_100_311 + (isSecondShop ? index - 30 : index) * 7919),
    categoria,
    region,
    comuna,
    ciudad,
    direccion,
    numero,
    local: index % 7 === 3 ? `Local ${1 + (index % 9)}` : null,
    dir_concat: `${direccion} ${numero}, ${comuna}`,
    latitud: latitud + ((index * 37) % 40) / 2500 - 0.008,
    longitud: longitud + ((index * 53) % 40) / 2500 - 0.008,
  }
})
