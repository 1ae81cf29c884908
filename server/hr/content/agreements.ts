/*
 * Sets up the pages, rules and texts for benefit agreements through the shared resource helper,
 * and adds a route that hands out an agreement's document. Seeing agreements and writing them are
 * separate permissions. The list drops expired agreements for readers but keeps them for those who
 * may write, as decided row by row in isOffered.
 */
import { AGREEMENT_CATEGORIES, type BenefitAgreementRecord, hasExpired } from '@/hr/model/agreements'
import { extensionIn } from '@/hr/model/documents'
import { today } from '../../core/days'
import { paginated } from '../../core/lists'
import { notFound } from '../../core/refusals'
import { resource } from '../../core/resource'
import { get } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { date, email, fileOf, list, max, min, number, oneOf, optional, required } from '../../core/validation'
import { keepingFiles, picture, webLink } from '../input'
import { MAY } from '../permissions'
import { mayNow, writingRights } from '../rights'
import { agreements } from './records'

/**
 * One source for the form's choices, the list's filter and the validation, so a category added to
 * the model is accepted in all three.
 */
const categorias = Object.keys(AGREEMENT_CATEGORIES)

/** Nobody goes to a shop for what it gives no longer; whoever writes the agreements may renew it. */
const isOffered = (agreement: BenefitAgreementRecord) =>
  !hasExpired(agreement, today()) || mayNow(MAY.writeAgreements)

export default [
  resource('rrhh.convenios', {
    records: agreements,
    also: ['show'],
    permission: MAY.writeAgreements,
    permissions: { index: MAY.seeAgreements, show: MAY.seeAgreements },
    screens: 'hr/agreements/Agreement',
    search: ['titulo', 'empresa_convenio', 'beneficio', 'descripcion'],
    filters: ['categoria'],
    sort: 'titulo',
    // Filtering has to come before paginating; the other way round, pages would come up short and
    // the totals would count agreements the reader can't see.
    shape: (rows, options) => paginated(rows.filter(isOffered), options),
    // The query calls the text search, but the page gets it back as buscar. Both filters default
    // to an empty text, so the page need not handle missing ones.
    listProps: ({ query: { search = '', categoria = '' } }) => ({
      categorias,
      filtros: { buscar: search, categoria },
      ...writingRights(MAY.writeAgreements),
    }),
    formProps: () => ({ categorias }),
    showProps: () => writingRights(MAY.writeAgreements),
    rules: {
      titulo: [required, max(255)],
      empresa_convenio: [required, max(255)],
      beneficio: [optional, max(1000)],
      descripcion: [optional, max(5000)],
      categoria: [required, oneOf(...categorias)],
      descuento_porcentaje: [number, min(0), max(100)],
      codigo_descuento: [optional, max(100)],
      url_convenio: [optional, ...webLink],
      imagen_url: [picture, max(10_240)],
      documento: [optional, fileOf('pdf', 'jpg', 'jpeg', 'png', 'webp'), max(10_240)],
      condiciones: [list, max(20)],
      'condiciones.*': [optional, max(300)],
      fecha_termino: [optional, date],
      telefono: [optional, max(50)],
      email: [optional, email, max(255)],
    },
    files: { imagen_url: 'convenios', documento: file => storePrivate(file, 'convenios') },
    labels: {
      titulo: 'título',
      fecha_termino: 'vigente hasta',
      empresa_convenio: 'empresa',
      categoria: 'categoría',
      url_convenio: 'sitio web',
      imagen_url: 'imagen',
      email: 'correo',
    },
    // Rows of the form left blank pass validation as optional and are dropped here: ['Con carnet',
    // ''] is stored as ['Con carnet'], and a missing list as an empty one.
    saving: (values, record) => ({
      ...keepingFiles(values, record, 'imagen_url', 'documento'),
      condiciones: (values.condiciones ?? []).filter(Boolean),
    }),
    texts: {
      stored: 'Convenio creado exitosamente.',
      updated: 'Convenio actualizado exitosamente.',
      destroyed: 'Convenio eliminado exitosamente.',
    },
  }),
  get(
    'rrhh.convenios.documento',
    { path: '/rrhh/convenios/{convenio}/documento', permission: MAY.seeAgreements },
    ({ params }) => {
      const { documento, titulo } = agreements.findOrFail(params.convenio)
      // The document is optional, so an agreement can exist without one; asking for it is then
      // answered as not found.
      if (!documento) throw notFound()
      // The download is named after the agreement, with the extension taken from the stored file
      // and not from the title.
      return privateFile(documento, `${titulo}.${extensionIn(documento)}`)
    },
  ),
]
