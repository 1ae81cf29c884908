/*
 * Chooses between a tenant's picture and the application's mark with a name beside it, from the
 * branding in the shared page props.
 */
import { usePage } from '@inertiajs/react'
import { useState } from 'react'
import { APP_NAME } from '@/lib/brand'
import type { SharedPageProps } from '@/lib/page'
import { ApplicationLogo } from '@/ui/ApplicationLogo'

/** Whose door this is: the company's own logo, or ours. */
export function TenantLogo() {
  const { branding } = usePage<SharedPageProps>().props
  // Set when the picture fails to load and never set back, so the mark stays until the component
  // mounts anew.
  const [broken, setBroken] = useState(false)
  // The login logo goes first, then the general one; || also passes over an empty path.
  const picture = branding?.logo_login_path || branding?.logo_path
  const name = branding?.app_name || APP_NAME
  if (typeof picture === 'string' && !broken) {
    return (
      <img
        src={picture}
        alt={name}
        onError={() => setBroken(true)}
        className="h-9 max-w-48 object-contain object-left"
      />
    )
  }
  return (
    <span className="flex items-center gap-2.5 font-semibold text-lg">
      <ApplicationLogo aria-hidden className="size-7 text-primary" />
      {name}
    </span>
  )
}
