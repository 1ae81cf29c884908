/*
 * Runs the imports and reveals that a search result offers, each behind a confirmation. The
 * functions that open the dialog store what was chosen in confirmDialog, the screen shows its
 * dialog from that state, and executeAction hands the stored data to the matching entry of
 * ACTIONS. That entry posts to the server and reports through a toast; a reveal also passes the
 * value to onRevealed. Refusals are told by the entry itself, thrown errors by executeAction, and
 * the dialog closes either way.
 */
import { router } from '@inertiajs/react'
import { useState } from 'react'
import { OWNER_LINKS } from '@/crm/model/activities'
import type { ApolloOrganization, ApolloPerson } from '@/crm/prospecting/apollo'
import { apolloPost, messageOf } from '@/crm/prospecting/apolloPost'
import type { SharedPageProps } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { currentPage } from '@/offline/queue/currentUser'
import { appToast, toast } from '@/ui/toast'

export type RevealType = 'email' | 'phone'

/**
 * What waits for a yes: type picks the entry in ACTIONS, and the rest is what the dialog and that
 * entry work with.
 */
export type Confirmation =
  | { type: 'import_person'; person: ApolloPerson; organizationId?: string | null; organizationName: string }
  | { type: 'import_org'; organization: ApolloOrganization }
  | { type: 'reveal'; person: ApolloPerson; revealType: RevealType }

export type ConfirmationState = { open: boolean; loading: boolean; data?: Confirmation }

type Reply = {
  success?: boolean
  error?: string
  message?: string
  /** It was imported before: this is what stands in the CRM. */
  existente?: boolean
  contacto?: { id: number; empresa?: { nombre_legal?: string | null } | null }
  empresa?: { id: number; pais?: { nombre?: string | null } | null }
  data?: { email?: string | null; phone_number?: string | null }
}

type Options = {
  /** The value was paid for: it has to stay in sight. */
  onRevealed: (id: string, known: Partial<ApolloPerson>) => void
}

const CLOSED: ConfirmationState = { open: false, loading: false }

/** What can be done with a result: each is confirmed first, as some cost credits. */
export function useApolloActions({ onRevealed }: Options) {
  const [confirmDialog, setConfirmDialog] = useState(CLOSED)
  const open = (data: Confirmation) => setConfirmDialog({ open: true, loading: false, data })

  const executeAction = async () => {
    const { data, loading } = confirmDialog
    // There is nothing to do without a choice, and a confirm that comes while loading is set is
    // dropped, as an action may cost credits.
    if (!data || loading) return
    setConfirmDialog({ ...confirmDialog, loading: true })
    try {
      // TypeScript can't tie data.type to the parameter of its handler, hence the cast. The import
      // handlers ignore the second argument.
      await ACTIONS[data.type](data as never, onRevealed)
    } catch (error) {
      appToast.error(messageOf(error, 'Error de conexión con el servidor'))
    }
    setConfirmDialog(CLOSED)
  }

  return {
    confirmDialog,
    // The defaults step in for undefined alone: an organizationId passed as null stays null.
    openImportPerson: (
      person: ApolloPerson,
      organizationId = person.organization_id,
      organizationName = person.organization?.name || 'Sin empresa',
    ) => open({ type: 'import_person', person, organizationId, organizationName }),
    openImportOrg: (organization: ApolloOrganization) => open({ type: 'import_org', organization }),
    openReveal: (person: ApolloPerson, revealType: RevealType) =>
      open({ type: 'reveal', person, revealType }),
    // A dialog can't be closed while its action runs. The updater reads the newest state, so a
    // callback from an earlier render can't overlook that.
    closeDialog: (isOpen = false) =>
      setConfirmDialog(now => (now.loading ? now : isOpen ? { ...now, open: true } : CLOSED)),
    executeAction,
  }
}

type Of<Type extends Confirmation['type']> = Extract<Confirmation, { type: Type }>

const ACTIONS = {
  import_person: async ({ person, organizationId }: Of<'import_person'>) => {
    const reply = await send('crm.apollo.import.person', {
      apollo_id: person.id,
      person_data: person,
      apollo_organization_id: organizationId,
    })
    if (!reply.success) return fail(reply, 'Error al importar el contacto')
    const company = reply.contacto?.empresa?.nombre_legal
    const name = [person.first_name, person.last_name].filter(Boolean).join(' ')
    tellImport(
      `Contacto "${name}"`,
      'importado correctamente',
      company,
      reply.existente,
      'contacto',
      reply.contacto?.id,
    )
  },

  import_org: async ({ organization }: Of<'import_org'>) => {
    const reply = await send('crm.apollo.import.organization', {
      apollo_id: organization.id,
      organization_data: organization,
    })
    if (!reply.success) return fail(reply, 'Error al importar la empresa')
    const country = reply.empresa?.pais?.nombre
    tellImport(
      `Empresa "${organization.name}"`,
      'importada correctamente',
      country,
      reply.existente,
      'empresa',
      reply.empresa?.id,
    )
  },

  reveal: async ({ person, revealType }: Of<'reveal'>, onRevealed: Options['onRevealed']) => {
    const isEmail = revealType === 'email'
    const reply = await send('crm.apollo.reveal.person', {
      apollo_id: person.id,
      [isEmail ? 'reveal_email' : 'reveal_phone']: true,
    })
    if (!reply.success) return fail(reply, isEmail ? 'Error al revelar email' : 'Error al revelar teléfono')
    const value = isEmail ? reply.data?.email : reply.data?.phone_number
    // A success may come without a value; then the results stay as they are and the toast says
    // 'obtenido'.
    if (value) onRevealed(person.id, isEmail ? { email: value } : { phone_number: value })
    appToast.success(`${isEmail ? 'Email revelado' : 'Teléfono revelado'}: ${value || 'obtenido'}`)
    // Fetches the creditos prop alone, so the balance is renewed while the page's other props
    // stay.
    router.reload({ only: ['creditos'] })
  },
}

const send = (name: string, body: object) => apolloPost<Reply>(route(name), body)

/**
 * Returns undefined, so that a handler can end with it. The reply's error comes before its
 * message, and the fixed text is the last resort.
 */
const fail = ({ error, message }: Reply, otherwise: string) =>
  void appToast.error(error || message || otherwise)

function tellImport(
  what: string,
  done: string,
  detail: string | null | undefined,
  isKnown: boolean | undefined,
  kind: 'contacto' | 'empresa',
  id: number | undefined,
) {
  const { family, permission } = OWNER_LINKS[kind]
  const mayOpen = can((currentPage().props as SharedPageProps).auth?.user, permission)
  // The link needs an id, the permission and a known route; with one the toast stays 8 seconds
  // instead of 3. A company "Sur" with existente set and the country Chile reads 'Empresa "Sur" ya
  // estaba en el CRM (Chile)'.
  const href = id && mayOpen ? routeIfKnown(`crm.${family}.show`, [id]) : undefined
  const text = isKnown ? `${what} ya estaba en el CRM` : `${what} ${done}`
  toast.success(detail ? `${text} (${detail})` : text, {
    duration: href ? 8000 : 3000,
    action: href && { label: 'Abrir', onClick: () => router.visit(href) },
  })
}
