/*
 * Asks for confirmation before a person or company is imported or a contact detail is revealed.
 * The parent owns the state: the dialog reports through `onConfirm` and `onClose`, and shows
 * progress while `loading` is set. It keeps a copy of the last open state, from which it draws
 * once `open` is false. Revealing gets a warning look, as it uses credits.
 */
import { AlertDialog } from '@base-ui/react/alert-dialog'
import { CircleCheck, LoaderCircle, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import type { Confirmation, ConfirmationState } from '@/crm/prospecting/useApolloActions'
import { Button } from '@/ui/Button'
import { DialogFooter } from '@/ui/Dialog'
import { Settling } from '@/ui/Settling'

/**
 * Keyed by the `type` of a `Confirmation`; a new type needs its title here and its wording in
 * `Body`.
 */
const TITLES = {
  import_person: 'Importar Contacto',
  import_org: 'Importar Empresa',
  reveal: 'Revelar Información',
}

type ApolloConfirmDialogProps = { dialog: ConfirmationState; onClose: () => void; onConfirm: () => void }

export function ApolloConfirmDialog({ dialog, onClose, onConfirm }: ApolloConfirmDialogProps) {
  const { open } = dialog
  // The words stay while the dialog fades away.
  const [shown, setShown] = useState(dialog)
  // Setting state while rendering makes React render again at once, before anything is painted.
  // The comparison ends that: on the second pass `shown` is already `dialog`. Without the `open`
  // check, the closed state would overwrite the words that are still fading.
  if (open && dialog !== shown) setShown(dialog)
  // While open, the live state counts, so a change of `loading` reaches the buttons without delay.
  const { loading, data } = open ? dialog : shown
  const costs = data?.type === 'reveal'
  // A request to close, such as the Escape key, is ignored while loading, just as both buttons are
  // disabled then. `onClose` runs only when `isOpen` and `loading` are both false.
  return (
    <AlertDialog.Root open={open} onOpenChange={isOpen => isOpen || loading || onClose()}>
      <AlertDialog.Portal>
        <AlertDialog.Backdrop className="backdrop z-40" />
        <AlertDialog.Popup className="floating dialog">
          <header className="px-5 pt-5 pb-4">
            <AlertDialog.Title className="flex items-center gap-2 font-semibold text-base [&>svg]:size-5">
              {costs ? (
                <TriangleAlert className="text-warning" aria-hidden />
              ) : (
                data && <CircleCheck className="text-success" aria-hidden />
              )}
              {data ? TITLES[data.type] : 'Confirmar'}
            </AlertDialog.Title>
            {data && (
              <AlertDialog.Description className="wrap-anywhere mt-2 text-muted-foreground">
                <Body data={data} />
              </AlertDialog.Description>
            )}
          </header>
          <DialogFooter>
            <Button variant="outline" disabled={loading} onClick={onClose}>
              Cancelar
            </Button>
            <Settling>
              <Button
                disabled={loading}
                aria-busy={loading}
                onClick={onConfirm}
                className={costs ? '[--fill:color-mix(in_srgb,hsl(32_95%_40%)_88%,black)]' : undefined}
              >
                {loading && <LoaderCircle className="animate-spin" aria-hidden />}
                {loading ? 'Procesando...' : costs ? 'Revelar (usa créditos)' : 'Importar'}
              </Button>
            </Settling>
          </DialogFooter>
        </AlertDialog.Popup>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  )
}

const Strong = ({ children }: { children: string }) => (
  <b className="font-semibold text-foreground">{children}</b>
)

/**
 * The order of the checks matters to the types: once `import_org` has returned, the remaining
 * kinds both carry a `person`.
 */
function Body({ data }: { data: Confirmation }) {
  if (data.type === 'import_org') {
    return (
      <>
        ¿Deseas importar la empresa <Strong>{data.organization.name}</Strong> al CRM?
      </>
    )
  }
  // Either name may be missing: the empty part is dropped before joining, so a first name alone
  // gets no trailing space.
  const { first_name, last_name } = data.person
  const name = <Strong>{[first_name, last_name].filter(Boolean).join(' ')}</Strong>
  if (data.type === 'import_person') {
    return (
      <>
        ¿Deseas importar a {name} al CRM? Se asociará con la empresa <Strong>{data.organizationName}</Strong>.
      </>
    )
  }
  // What is left is a reveal. Any `revealType` other than `email` is worded as a phone number.
  return (
    <>
      ¿Deseas revelar el <Strong>{data.revealType === 'email' ? 'email' : 'teléfono'}</Strong> de {name}?
      <span className="mt-1 block text-warning-ink">Esta acción consume créditos de Apollo.</span>
    </>
  )
}
