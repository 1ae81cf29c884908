/*
 * Fills the calculator with three sample estimates, one in each of three currencies, two tied to
 * demo projects and one to none. Together they show monthly, yearly and half-yearly payments, and
 * estimates without staff.
 */
import { estimates } from '../records'

export default function demo() {
  // Belongs to the first demo project, the hotel's network. The yearly licence counts as 1,200,000
  // / 12 = 100,000 a month, so infrastructure comes to 280,000; the setup is 28 × 96,000 + 900 ×
  // 610 = 3,237,000.
  estimates.create({
    nombre: 'Red del hotel',
    descripcion: 'Instalación y un año de soporte',
    moneda: 'CLP',
    meses_proyeccion: 12,
    proyecto_id: 1,
    recursos_humanos: [
      { cargo: 'Técnico de redes', sueldo_liquido: 950_000, costo_empresa: 1.8, cantidad: 2 },
      { cargo: 'Coordinación', sueldo_liquido: 1_400_000, costo_empresa: 1.6, cantidad: 1 },
    ],
    infraestructura: [
      { item: 'Enlace de fibra', cantidad: 1, precio_unitario: 180_000, frecuencia_pago: 'mensual' },
      { item: 'Licencia del controlador', cantidad: 1, precio_unitario: 1_200_000, frecuencia_pago: 'anual' },
    ],
    implementacion: [
      { item: 'Puntos de acceso', descripcion: 'Uno por pasillo', cantidad: 28, precio_unitario: 96_000 },
      { item: 'Cable', descripcion: 'Categoría 6, por metro', cantidad: 900, precio_unitario: 610 },
    ],
  })
  // Stands without a project or a description, so it shows up in the calculator but on no
  // project's page.
  estimates.create({
    nombre: 'Plataforma de monitoreo',
    moneda: 'USD',
    meses_proyeccion: 24,
    proyecto_id: null,
    recursos_humanos: [],
    infraestructura: [
      { item: 'Servidores', cantidad: 3, precio_unitario: 84.5, frecuencia_pago: 'mensual' },
      { item: 'Soporte', cantidad: 1, precio_unitario: 1500, frecuencia_pago: 'semestral' },
    ],
    implementacion: [
      { item: 'Migración', descripcion: 'Con los datos de 2025', cantidad: 1, precio_unitario: 4200 },
    ],
  })
  // Tied to project 3, the warehouse in Concepción. The deposit is two months' rent, 2 × 62.5 =
  // 125.
  estimates.create({
    nombre: 'Arriendo en Concepción',
    descripcion: 'Bodega y oficina',
    moneda: 'UF',
    meses_proyeccion: 36,
    proyecto_id: 3,
    recursos_humanos: [],
    infraestructura: [{ item: 'Arriendo', cantidad: 1, precio_unitario: 62.5, frecuencia_pago: 'mensual' }],
    implementacion: [{ item: 'Garantía', descripcion: 'Dos meses', cantidad: 2, precio_unitario: 62.5 }],
  })
}
