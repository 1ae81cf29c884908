import { type CentralCampaign, campaignTypes } from '@/callcentre/model/channels'
import { call, HttpError } from '@/lib/http'

/** Campaigns of different types may share an id. */
export type TypedCampaign = CentralCampaign & { type: string }

/** One type after the other. Those that the call centre refuses are passed over, unless it refuses every one. */
export async function readCampaigns(type: string, signal: AbortSignal): Promise<TypedCampaign[]> {
  const types = type === 'all' ? campaignTypes.values : [type]
  const found: TypedCampaign[] = []
  const refusals: unknown[] = []
  for (const one of types) {
    try {
      const reply = await call<unknown>('GET', route('admin.central.api.campanas', { type: one }), { signal })
      found.push(...campaignsIn(reply).map(campaign => ({ ...campaign, type: one })))
    } catch (error) {
      if (!isRefusal(error)) throw error
      refusals.push(error)
    }
  }
  if (refusals.length === types.length) throw refusals[0]
  return found
}

const isRefusal = (error: unknown) =>
  error instanceof HttpError && typeof error.data === 'object' && error.data !== null

function campaignsIn(reply: unknown): CentralCampaign[] {
  if (typeof reply !== 'object' || reply === null) throw new Error('The answer holds no list.')
  const { success, data } = reply as { success?: unknown; data?: unknown }
  if (success !== true || !Array.isArray(data)) return []
  return data.filter(row => typeof row === 'object' && row !== null)
}
