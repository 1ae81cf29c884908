/*
 * Builds the JSON addresses for the CRM's lists and for the contact field labels. The catalogue
 * function wraps the general resource with shared permissions, name rules and hooks, and each list
 * adds its own way of counting use. Contacts and company states refer to an entry by a slug that
 * stays, so a rename costs nothing there; industries, sizes and origins are held by name, so a
 * rename is carried into the companies. Custom fields are matched by id. An entry in use can't be
 * removed.
 */
import { CAMPO_LABELS, type CampoKey } from '@/crm/model/catalogues'
import { companyState } from '@/crm/model/companies'
import { customDefinition } from '../core/customFields'
import type { Collection, Stored } from '../core/records'
import { invalid, refused } from '../core/refusals'
import { type ResourceOptions, resource } from '../core/resource'
import { put, type Route } from '../core/routes'
import { fold } from '../core/text'
import { idOf, matches, max, optional, record, required, unique, validate } from '../core/validation'
import {
  campoLabels,
  companyIndustries,
  companyOrigins,
  companySizeEntries,
  companyStateEntries,
  contactStages,
  contactSubStages,
  contactTypes,
  customFields,
  decisionRoles,
  storedLabels,
} from './catalogueRecords'
import { MAY } from './permissions'
import { companies, contacts } from './records'

type Named = Stored & { nombre: string }
type Options<T extends Named> = Pick<ResourceOptions<T>, 'rules' | 'show' | 'saving'> & {
  /** How many records name the entry: it can't go while some do. */
  used: (entry: T) => number
  /**
   * Called while the entry still has its old name, which is what finds the records to change.
   */
  renamed?: (before: T, name: string) => void
  /** Records store the entry's slug, which is given once. */
  slugged?: boolean
}

const LOOK = { color: [optional, matches(/^#[0-9a-f]{6}$/i)], descripcion: [optional, max(500)] }
const labels = { descripcion: 'descripción', etapa_id: 'etapa', opciones: 'opciones' }

/** Those whose forms offer the lists, and those who keep them. */
const READERS = [MAY.seeContacts, MAY.seeCompanies, MAY.configure]

/** A list that the company keeps for its CRM, behind JSON addresses: whoever works there reads it, few change it. */
function catalogue<T extends Named>(path: string, records: Collection<T>, options: Options<T>): Route[] {
  const { used, renamed, slugged, saving, rules, show } = options
  return resource<T>(`api.v1.crm.${path}`, {
    records,
    only: ['index', 'store', 'update', 'destroy'],
    permission: MAY.configure,
    permissions: { index: READERS },
    // Clients find the rows under a data key, not as a bare array.
    shape: rows => ({ data: rows }),
    show,
    labels,
    rules: {
      nombre: [required, max(100), unique(records, 'nombre')],
      ...rules,
    },
    // The list's own hook goes first, so that its refusal comes before a rename touches other
    // records. Renaming happens just for an existing entry whose name really changes. A slug is
    // added on creation and not on update, because records already point to it.
    saving: (sent, entry, visit) => {
      const values = saving?.(sent, entry, visit) ?? sent
      if (entry && values.nombre && values.nombre !== entry.nombre) renamed?.(entry, values.nombre)
      return slugged && !entry ? { ...values, slug: freeSlug(records.all(), values.nombre!) } : values
    },
    // With two companies in an industry the answer is '2 registros lo usan' and the entry stays;
    // at zero the removal goes on.
    removing: entry => {
      const count = used(entry)
      if (count > 0) throw refused(`No se puede eliminar: ${uses(count)}.`)
    },
  })
}

const uses = (count: number) => (count === 1 ? 'un registro lo usa' : `${count} registros lo usan`)

/**
 * Turns a name into a slug that no entry of the list has: 'En Negociación' gives en_negociacion,
 * and a second one en_negociacion_2. A name without a Latin letter or digit falls back to
 * 'entrada'.
 */
function freeSlug(entries: readonly object[], name: string): string {
  const base =
    fold(name)
      .replace(/[^a-z0-9]+/g, '_')
      .replace(/^_|_$/g, '') || 'entrada'
  // Entries without a slug put false in the set, which equals no candidate.
  const taken = new Set(entries.map(entry => 'slug' in entry && entry.slug))
  // Ends by itself, since the taken slugs are finite and the number keeps growing.
  for (let number = 1; ; number++) {
    const slug = number === 1 ? base : `${base}_${number}`
    if (!taken.has(slug)) return slug
  }
}

/**
 * Takes the contact field first and the entry later, so the result can serve directly as a list's
 * used.
 */
const contactsWith = (field: 'etapa' | 'sub_etapa' | 'tipo_contacto' | 'rol_decision') => (entry: object) =>
  contacts.count({ [field]: (entry as { slug: string }).slug })

/** Companies hold the entry's name: it follows when the entry is called otherwise. */
const inCompanies = (field: 'industria' | 'tamaño' | 'origen') => ({
  // Compares names exactly, so this count is right only while each rename is carried into the
  // companies.
  used: ({ nombre }: Named) => companies.count({ [field]: nombre }),
  renamed: ({ nombre }: Named, next: string) => {
    for (const company of companies.where({ [field]: nombre }))
      companies.update(company.id, { [field]: next })
  },
})

export default [
  ...catalogue('contacto-etapas', contactStages, {
    slugged: true,
    rules: LOOK,
    // Sub-stages count as use too: two contacts and one sub-stage make 3.
    used: stage => contactsWith('etapa')(stage) + contactSubStages.count({ etapa_id: stage.id }),
    show: stage => ({ ...stage, sub_etapas_count: contactSubStages.count({ etapa_id: stage.id }) }),
  }),
  ...catalogue('contacto-sub-etapas', contactSubStages, {
    slugged: true,
    rules: { ...LOOK, etapa_id: [required, idOf(contactStages)] },
    used: contactsWith('sub_etapa'),
    // A contact stores its stage and sub-stage separately, so moving a sub-stage would leave its
    // contacts with a pair that doesn't match. A new sub-stage, or one that keeps its stage, gives
    // 0 and passes.
    saving: (sent, entry) => {
      const count = entry && sent.etapa_id !== entry.etapa_id ? contactsWith('sub_etapa')(entry) : 0
      if (count > 0) throw invalid({ etapa_id: `No se puede cambiar: ${uses(count)}.` })
      return sent
    },
  }),
  ...catalogue('contacto-tipos', contactTypes, {
    slugged: true,
    rules: LOOK,
    used: contactsWith('tipo_contacto'),
  }),
  ...catalogue('contacto-roles-decision', decisionRoles, {
    slugged: true,
    rules: LOOK,
    used: contactsWith('rol_decision'),
  }),
  ...catalogue('contacto-campos-custom', customFields, {
    ...customDefinition,
    // A blank answer doesn't hold the field: a contact counts once it has some value for this id.
    used: ({ id }) =>
      contacts.where(({ valores_custom }) =>
        valores_custom.some(({ crm_campo_custom_id, valor }) => crm_campo_custom_id === id && valor !== ''),
      ).length,
  }),
  ...catalogue('empresa-industrias', companyIndustries, { rules: LOOK, ...inCompanies('industria') }),
  ...catalogue('empresa-tamanos', companySizeEntries, {
    rules: { ...LOOK, rango_empleados: [optional, max(50)] },
    ...inCompanies('tamaño'),
  }),
  ...catalogue('empresa-estados', companyStateEntries, {
    slugged: true,
    rules: LOOK,
    // The state is worked out by companyState for each company, so a plain count on a stored field
    // wouldn't do.
    used: ({ slug }) => companies.where(company => companyState(company) === slug).length,
  }),
  ...catalogue('empresa-origenes', companyOrigins, { rules: LOOK, ...inCompanies('origen') }),

  put(
    'api.v1.crm.campo-labels.update',
    { path: '/api/v1/crm/campo-labels', permission: MAY.configure },
    () => {
      const { labels: sent } = validate({ labels: [required, record] })
      // Just these keys get through; others that were sent are dropped without an error.
      const known = Object.keys(CAMPO_LABELS) as CampoKey[]
      const next = Object.fromEntries(
        known.filter(key => typeof sent[key] === 'string').map(key => [key, String(sent[key]).trim()]),
      )
      // Measured after trimming, so surrounding spaces don't count towards the 100.
      if (Object.values(next).some(label => label.length > 100))
        throw invalid({ labels: 'Un nombre puede tener hasta 100 caracteres.' })
      const stored = storedLabels.all()[0]
      // Sent labels win and the others stay, so a request may carry just the ones that changed.
      const merged = { ...campoLabels(), ...next }
      if (stored) storedLabels.update(stored.id, { labels: merged })
      else storedLabels.create({ labels: merged })
      return { success: true, labels: merged }
    },
  ),
]
