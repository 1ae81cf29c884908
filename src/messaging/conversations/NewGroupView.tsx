/*
 * Makes a group in two steps, with the state of both held in NewGroupView: People picks from the
 * contacts, GroupForm names the result, and each is drawn inside Step. Because the half-made group
 * lives above the steps, going back and forth loses neither the people nor the text. Changes climb
 * up through toggle and change, and create hands trimmed values to the caller. It empties the
 * group and closes the view only when a conversation comes back.
 */
import clsx from 'clsx'
import { ArrowLeft, Check, Users, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useIsHere } from '@/lib/useIsHere'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useBackStep } from '@/lib/wayBack'
import type { ChatContact, ChatConversation } from '@/messaging/model/chat'
import { NoContacts } from '@/messaging/thread/NoContacts'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { useContactSearch } from '@/messaging/thread/useContactSearch'
import { useTyped } from '@/offline/typed/useTyped'
import { Button, SubmitButton } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input, Textarea } from '@/ui/Field'
import { Loading } from '@/ui/Loading'
import { SearchBox } from '@/ui/SearchBox'

type NewGroupViewProps = {
  contactos: readonly ChatContact[]
  cargando: boolean
  onBuscar: (text: string) => void
  /** Gives the new conversation, or nothing when it wasn't made. Why not, the page says. */
  onCrearGrupo: (
    nombre: string,
    ids: number[],
    descripcion: string | null,
    filling?: string,
  ) => Promise<ChatConversation | null | undefined>
  onCerrar: () => void
}

/**
 * Whole contacts are kept, not just ids, so a chosen person still has a name to show when a later
 * search leaves them out of the list.
 */
type Group = { chosen: ChatContact[]; nombre: string; descripcion: string }
const NO_GROUP: Group = { chosen: [], nombre: '', descripcion: '' }

/** A group of colleagues: first who, then what it is called. */
export function NewGroupView({ contactos, cargando, onBuscar, onCrearGrupo, onCerrar }: NewGroupViewProps) {
  // Customers are numbered apart from colleagues, and a group is made of ids alone.
  const colleagues = contactos.filter(({ es_portal }) => !es_portal)
  // Unlike the group, the step is plain component state: a newly mounted view starts with the
  // people, whatever group useTyped gives.
  const [step, setStep] = useState<'people' | 'group'>('people')
  const [group, setGroup, filling] = useTyped('grupo', NO_GROUP)
  const { chosen, nombre, descripcion } = group
  // Merges into the newest state, not the rendered one, so changing one field can't undo a change
  // to another made since that render.
  const change = (changes: Partial<Group>) => setGroup(now => ({ ...now, ...changes }))
  const [creating, setCreating] = useState(false)
  const { text: busqueda, type: buscar, retry } = useContactSearch(onBuscar)
  const isHere = useIsHere()
  const isPhone = useMediaQuery('(width < 48rem)')
  // The device's way back would throw away whom somebody chose.
  useBackStep(isPhone && step === 'group', () => setStep('people'))

  // Sends the group as it stood at this render. The captured `group` is also what lets the end of
  // this function tell whether anything was changed while the request ran.
  const create = async () => {
    setCreating(true)
    const ids = chosen.map(({ id }) => id)
    // A description of blanks only goes out as null.
    const conversation = await onCrearGrupo(nombre.trim(), ids, descripcion.trim() || null, filling)
    // Stands before the check below, so the form can be sent again when no conversation came back.
    setCreating(false)
    if (!conversation) return
    // Whoever left it may be making another one.
    setGroup(now => (now === group ? NO_GROUP : now))
    // The ref is read after the wait, so it tells how things stand now and not when the button was
    // pressed.
    if (isHere.current) onCerrar()
  }
  // Compares by id, because a new search may bring the same person as another object. With 3 and 5
  // chosen, toggling 5 leaves 3, and toggling 8 gives 3, 5, 8: newcomers go last.
  const toggle = (contact: ChatContact) =>
    change({
      chosen: chosen.some(({ id }) => id === contact.id)
        ? chosen.filter(({ id }) => id !== contact.id)
        : [...chosen, contact],
    })

  if (step === 'people') {
    return (
      <Step
        subtitle="Selecciona participantes"
        onBack={onCerrar}
        action={
          chosen.length > 0 && <Button onClick={() => setStep('group')}>Siguiente ({chosen.length})</Button>
        }
      >
        <People {...{ contactos: colleagues, cargando, busqueda, buscar, retry, chosen }} onToggle={toggle} />
      </Step>
    )
  }
  return (
    <Step subtitle="Configura el grupo" onBack={() => setStep('people')}>
      <GroupForm {...{ group, change, creating }} onCreate={() => void create()} />
    </Step>
  )
}

type StepProps = { subtitle: string; onBack: () => void; action?: ReactNode; children: ReactNode }

/**
 * The aside is a column of full height whose header keeps its size, so the children have to take
 * up the rest and scroll by themselves.
 */
const Step = ({ subtitle, onBack, action, children }: StepProps) => (
  <aside
    aria-label="Nuevo grupo"
    className="flex h-full min-h-0 w-full flex-col border-border bg-card phone:w-80 phone:shrink-0 phone:border-r"
  >
    <header className="flex items-center gap-2 border-border border-b px-2 py-2.5">
      <Button variant="ghost" size="icon" aria-label="Volver" title="Volver" onClick={onBack}>
        <ArrowLeft />
      </Button>
      <div className="min-w-0 flex-1">
        <h2 className="font-semibold">Nuevo grupo</h2>
        <p className="truncate text-muted-foreground text-xs">{subtitle}</p>
      </div>
      {action}
    </header>
    {children}
  </aside>
)

type PeopleProps = Pick<NewGroupViewProps, 'contactos' | 'cargando'> & {
  busqueda: string
  buscar: (text: string) => void
  /**
   * Its presence alone makes the list give way to NoContacts.
   */
  retry: (() => void) | undefined
  chosen: ChatContact[]
  onToggle: (contact: ChatContact) => void
}

/**
 * The list area shows one thing at a time, in this order: loading, the offer to retry, emptiness,
 * the rows. 'Sin contactos' therefore appears only when nothing is loading and there is nothing to
 * retry. The chips stand outside that area, so somebody can be taken out again even while a search
 * runs or finds nobody.
 */
function People({ contactos, cargando, busqueda, buscar, retry, chosen, onToggle }: PeopleProps) {
  return (
    <>
      <div className="flex flex-col gap-2 px-3 py-2.5">
        {chosen.length > 0 && (
          <ul aria-label="Elegidos" className="flex max-h-24 flex-wrap gap-1.5 overflow-y-auto">
            {chosen.map(contact => (
              <li key={contact.id} className={CHIP}>
                {contact.nombre.trim().split(/\s+/)[0]}
                <button
                  type="button"
                  aria-label={`Quitar a ${contact.nombre}`}
                  onClick={() => onToggle(contact)}
                  className="-mr-1.5 rounded-full p-1 hover:bg-card max-phone:p-2"
                >
                  <X className="size-3" aria-hidden />
                </button>
              </li>
            ))}
          </ul>
        )}
        <SearchBox autoFocus value={busqueda} onChange={buscar} placeholder="Buscar contacto..." />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
        {cargando ? (
          <Loading />
        ) : retry ? (
          <NoContacts retry={retry} />
        ) : contactos.length === 0 ? (
          <EmptyState icon={Users} title="Sin contactos" />
        ) : (
          <ul>
            {contactos.map(contact => (
              <li key={contact.id}>
                <PersonRow
                  contact={contact}
                  isChosen={chosen.some(({ id }) => id === contact.id)}
                  onToggle={onToggle}
                />
              </li>
            ))}
          </ul>
        )}
      </div>
    </>
  )
}

/**
 * Shared by the chips of both steps. It is read while rendering, after the module has run, so it
 * may stand below its first use.
 */
const CHIP =
  'flex max-w-full items-center gap-1 rounded-full bg-primary-soft px-2.5 py-0.5 text-primary-ink text-xs'

type PersonRowProps = { contact: ChatContact; isChosen: boolean; onToggle: (contact: ChatContact) => void }

/**
 * The whole row is one toggle: aria-pressed tells a screen reader what the hidden circle shows to
 * the eye. Without a cargo the second line falls back to the email.
 */
const PersonRow = ({ contact, isChosen, onToggle }: PersonRowProps) => (
  <button
    type="button"
    aria-pressed={isChosen}
    onClick={() => onToggle(contact)}
    className={clsx(
      'flex min-h-12 w-full items-center gap-3 px-3 py-1.5 text-left outline-offset-[-2px]',
      isChosen ? 'bg-primary-soft' : 'hover:bg-muted',
    )}
  >
    <span
      aria-hidden
      className={clsx(
        'flex size-5 shrink-0 items-center justify-center rounded-full border',
        isChosen ? 'border-primary bg-primary-fill text-primary-foreground' : 'border-input',
      )}
    >
      {isChosen && <Check className="size-3.5" />}
    </span>
    <PersonCircle className="size-8 text-xs">{contact.iniciales || '?'}</PersonCircle>
    <span className="min-w-0">
      <span className="block truncate font-medium">{contact.nombre}</span>
      <span className="block truncate text-muted-foreground text-xs">{contact.cargo || contact.email}</span>
    </span>
  </button>
)

type GroupFormProps = {
  group: Group
  change: (changes: Partial<Group>) => void
  creating: boolean
  onCreate: () => void
}

/**
 * Keeps no state of its own: each keystroke goes up through change and comes back in group.
 */
function GroupForm({ group, change, creating, onCreate }: GroupFormProps) {
  const { chosen, nombre, descripcion } = group
  // A name of blanks doesn't count, in keeping with the trim in create.
  const isReady = nombre.trim() !== '' && chosen.length > 0
  return (
    <form
      noValidate
      className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4"
      onSubmit={event => {
        // Otherwise the browser would submit the form itself and load the page anew.
        event.preventDefault()
        // Enter in the name field submits too, so the conditions are checked here as well as on
        // the button. A second submit while one is under way would ask for a second group.
        if (isReady && !creating) onCreate()
      }}
    >
      <span className="flex size-20 items-center justify-center self-center rounded-full bg-primary-soft text-primary-ink">
        <Users className="size-9" aria-hidden />
      </span>
      <Field label="Nombre del grupo" required>
        <Input
          autoFocus
          maxLength={255}
          value={nombre}
          onChange={event => change({ nombre: event.target.value })}
          placeholder="Ej: Equipo Soporte, Proyecto Alpha..."
        />
      </Field>
      <Field label="Descripción (opcional)">
        <Textarea
          rows={3}
          maxLength={1000}
          value={descripcion}
          onChange={event => change({ descripcion: event.target.value })}
          placeholder="Describe el propósito del grupo..."
        />
      </Field>
      <section>
        <h3 className="mb-1.5 font-medium text-muted-foreground text-sm">Participantes ({chosen.length})</h3>
        <ul className="flex flex-wrap gap-1.5">
          {chosen.map(({ id, nombre }) => (
            <li key={id} className={CHIP}>
              <span className="truncate">{nombre}</span>
            </li>
          ))}
        </ul>
      </section>
      <SubmitButton busy={creating} busyText="Creando..." disabled={!isReady} className="shrink-0">
        Crear grupo
      </SubmitButton>
    </form>
  )
}
