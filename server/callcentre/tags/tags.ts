/*
 * Serves the page of tags and dispositions and the routes for both lists. catalogue makes those
 * routes from the same rules, but allows update for tags only.
 */
import { isTagColor } from '@/callcentre/model/catalogues'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { max, optional, type Rule, required } from '../../core/validation'
import { catalogue } from '../centre/catalogue'
import { MAY } from '../permissions'
import { dispositions, tags } from '../records'

const permission = MAY.manageTags

/**
 * Answers false for a good colour and the message for a bad one, so #3b82f6 passes and blue is
 * refused.
 */
const color: Rule = {
  check: value => !isTagColor(value) && 'Escribe # y seis cifras o letras de la A a la F.',
}
const rules = { name: [required, max(120)], color: [required, color], description: [optional, max(500)] }

export default [
  get('admin.central.tags.index', { permission }, () => page('callcentre/tags/CentralTagsDispositionsPage')),
  ...catalogue('admin.central.api.tags', {
    permission,
    records: tags,
    param: 'tagId',
    can: ['update', 'destroy'],
    rules,
  }),
  ...catalogue('admin.central.api.dispositions', {
    permission,
    records: dispositions,
    param: 'dispositionId',
    can: ['destroy'],
    rules,
  }),
]
