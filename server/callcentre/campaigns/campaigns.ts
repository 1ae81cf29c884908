/*
 * Serves the page of the campaigns, their list by type, and the two routes that start and stop
 * one. A campaign is known outside by its type and number together, not by the id of its record.
 */
import { campaignTypes } from '@/callcentre/model/channels'
import { notFound } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { answered } from '../centre/connection'
import { MAY } from '../permissions'
import { campaigns } from '../records'

const permission = MAY.manageCampaigns

const turn = (action: 'start' | 'stop') =>
  post(
    `admin.central.campanas.${action}`,
    { path: `/admin/central/campanas/{type}/{campaignId}/${action}`, permission },
    answered(({ params }) => {
      const number = Number(params.campaignId)
      // A number alone is not enough, since two types may share it. Text such as abc becomes NaN,
      // which equals nothing, and ends in the 404.
      const campaign = campaigns.first(one => one.type === params.type && one.number === number)
      if (!campaign) throw notFound()
      campaigns.update(campaign.id, { active: action === 'start' })
    }),
  )

export default [
  get('admin.central.campanas.index', { permission }, () =>
    page('callcentre/campaigns/CentralCampaignsPage'),
  ),
  get(
    'admin.central.api.campanas',
    { permission },
    answered(({ query }) => {
      const type = String(query.type ?? '')
      if (!campaignTypes.has(type)) throw notFound('No hay campañas de ese tipo.')
      // The number goes out as id, and the start and stop addresses take it back as campaignId.
      return campaigns.where({ type }).map(({ number, name, active }) => ({ id: number, name, active }))
    }),
  ),
  turn('start'),
  turn('stop'),
]
