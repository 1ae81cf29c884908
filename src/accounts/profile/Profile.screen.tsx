/*
 * Lays out the account page in two columns: photo, personal data and sessions on one side,
 * security, signature, push and Google on the other. The page holds no state of its own and passes
 * each card the part of the server's props it needs. Two values come from hooks instead: the
 * connection state and whether Google is linked.
 */
import { Head } from '@inertiajs/react'
import type { SessionRecord } from '@/accounts/model/sessions'
import { GoogleIntegration } from '@/accounts/profile/GoogleIntegration'
import { PersonalData } from '@/accounts/profile/PersonalData'
import { ProfilePhoto } from '@/accounts/profile/ProfilePhoto'
import { SecurityCard } from '@/accounts/profile/SecurityCard'
import { SignatureCard } from '@/accounts/profile/SignatureCard'
import { PushNotificationsCard } from '@/accounts/push/PushNotificationsCard'
import { ActiveSessions } from '@/accounts/sessions/ActiveSessions'
import type { EditedUser } from '@/accounts/users/UserFields'
import { fullName } from '@/lib/people'
import { useUser } from '@/lib/useUser'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import type { Country } from '@/shell/places/geography'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

type ProfileProps = {
  /**
   * The line under the name shows cargo's nombre_cargo, or else the name of the first role. With
   * neither, its paragraph stays empty.
   */
  usuario: EditedUser & { cargo?: { nombre_cargo: string } | null; google_email?: string | null }
  /**
   * The optional lists default to empty arrays in the signature, so the cards below get an array
   * when the server leaves one out. A default replaces undefined only, not null.
   */
  sessions?: SessionRecord[]
  passwordRequirements?: string[]
  paises?: Country[]
}

/** The signed-in user's own account. */
export default function Profile({
  usuario,
  sessions = [],
  passwordRequirements = [],
  paises = [],
}: ProfileProps) {
  // Read once here and used twice, so the badge in the header and the list of sessions agree.
  const { isOnline } = useOnlineStatus()
  // The link's state comes from the signed-in user, while the account's address comes from the
  // usuario prop. With no user it counts as not linked.
  const isLinked = useUser()?.google_linked ?? false
  const name = fullName(usuario)
  return (
    <AppLayout header={<PageHeader title="Mi Perfil" badge={<ConnectionBadge isOnline={isOnline} />} />}>
      <Head title="Mi Perfil" />
      <div className="grid max-w-6xl items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <section className="card flex items-center gap-5 p-4">
            <ProfilePhoto name={name} photo={usuario.foto_perfil_url} />
            <div className="min-w-0">
              <h3 className="font-semibold text-lg">{name}</h3>
              <p>{usuario.cargo?.nombre_cargo ?? usuario.roles?.[0]?.name}</p>
              <p className="truncate text-muted-foreground">{usuario.email_corporativo}</p>
            </div>
          </section>
          <PersonalData user={usuario} countries={paises} />
          <ActiveSessions sessions={sessions} isOnline={isOnline} />
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          <SecurityCard passwordRequirements={passwordRequirements} />
          <SignatureCard signature={usuario.firma_usuario_url} />
          <PushNotificationsCard />
          <GoogleIntegration linked={isLinked} account={usuario.google_email} />
        </div>
      </div>
    </AppLayout>
  )
}
