/*
 * Gives a React component the shared softphone's state together with the actions it may take.
 * State flows in through a subscription, and actions go straight to the service, so unmounting
 * ends neither the line nor the call. connect alone adds work of its own: it gathers the
 * extension's settings and password first.
 */
import { useEffect, useState } from 'react'
import { endWithSession } from '@/callcentre/softphone/endWithSession'
import { serverHost } from '@/callcentre/softphone/serverAddress'
import { softphoneService } from '@/callcentre/softphone/softphoneService'
import { call } from '@/lib/http'
import type { SoftphoneAgentConfig } from '@/lib/page'

/** The client's one softphone, as the agent of this page uses it. */
export function useSoftphone(agentConfig?: SoftphoneAgentConfig | null) {
  const [state, setState] = useState(softphoneService.getState)
  useEffect(() => {
    // Read again because the state may have changed between the first render and this effect,
    // before anyone was subscribed.
    setState(softphoneService.getState())
    return softphoneService.subscribe(setState)
  }, [])

  const connect = async () => {
    if (!agentConfig?.extension_id || !agentConfig.wss_url) return
    const { extension_id, wss_url, realm } = agentConfig
    const password = agentConfig.sip_password || (await storedPassword())
    if (!password) return
    // A missing or empty realm falls back to the host taken from wss_url.
    const config = { extension: extension_id, server: wss_url, realm: realm || serverHost(wss_url), password }
    endWithSession()
    await softphoneService.connect(config, password)
  }

  return {
    ...state,
    isConnected: state.status === 'registered',
    isInCall: state.callStatus !== 'idle',
    connect,
    disconnect: () => softphoneService.disconnect(),
    call: (number: string) => softphoneService.call(number),
    answer: () => softphoneService.answer(),
    hangup: () => softphoneService.hangup(),
    toggleMute: () => softphoneService.toggleMute(),
    toggleHold: () => softphoneService.toggleHold(),
    sendDTMF: (key: string) => softphoneService.sendDTMF(key),
    transfer: (target: string) => softphoneService.transfer(target),
  }
}

/** The server sends it only when asked, never with a page. */
async function storedPassword(): Promise<string | undefined> {
  // A failed request counts as no password, and connect then stops without touching the service.
  try {
    const { success, data } = await call<{ success?: boolean; data?: { sip_password?: string } }>(
      'GET',
      route('qpl.central.webbar.sip-password'),
    )
    return success ? data?.sip_password : undefined
  } catch {
    return undefined
  }
}
