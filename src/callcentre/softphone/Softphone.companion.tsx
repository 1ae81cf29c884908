import { usePage } from '@inertiajs/react'
import { useEffect, useRef, useSyncExternalStore } from 'react'
import { endWithSession } from '@/callcentre/softphone/endWithSession'
import { SoftphoneWidget } from '@/callcentre/softphone/SoftphoneWidget'
import { softphoneService } from '@/callcentre/softphone/softphoneService'
import type { SharedPageProps } from '@/lib/page'

const subscribe = (heard: () => void) => softphoneService.subscribe(heard)

/** Beside every screen of users who have an extension at the call centre. Each page starts with it closed. */
export default function Softphone() {
  const { props, url } = usePage<SharedPageProps>()
  const { softphone } = props
  const extension = softphone?.extension_id
  const former = useRef(extension)
  const isInCall = useSyncExternalStore(subscribe, softphoneService.isInCall)
  useEffect(endWithSession, [])
  // An extension that was taken away or exchanged meanwhile would go on ringing where nobody sees it.
  useEffect(() => {
    if (extension === undefined || extension !== former.current) softphoneService.signOffAfterCall()
    former.current = extension
  }, [extension])
  if (!softphone && !isInCall) return null
  return <SoftphoneWidget key={url.split('?')[0]} agentConfig={softphone} />
}
