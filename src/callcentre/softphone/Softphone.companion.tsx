import { usePage } from '@inertiajs/react'
import { SoftphoneWidget } from '@/callcentre/softphone/SoftphoneWidget'
import type { SharedPageProps } from '@/lib/page'

/** Beside every screen of users who have an extension at the call centre. Each page starts with it closed. */
export default function Softphone() {
  const { props, url } = usePage<SharedPageProps>()
  if (!props.softphone) return null
  return <SoftphoneWidget key={url.split('?')[0]} agentConfig={props.softphone} />
}
