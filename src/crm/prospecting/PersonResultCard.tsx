/*
 * Draws one person from a search as a list item: who they are, where they work and how to reach
 * them. Contact data is shown when it is known; when it is only known to exist, a button offers to
 * reveal it through the caller's onReveal. The card keeps no state, so a revealed address appears
 * once the caller passes in a person that contains it.
 */
import { Building2, Eye, Mail, MapPin, Phone, UserPlus } from 'lucide-react'
import { type ApolloPerson, hasDirectPhone, placeOf } from '@/crm/prospecting/apollo'
import type { FilterOptions } from '@/crm/prospecting/filters'
import type { RevealType } from '@/crm/prospecting/useApolloActions'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * Both actions are optional, and leaving one out removes its buttons: without onReveal, contact
 * data that is merely available is not mentioned at all.
 */
type PersonResultCardProps = {
  person: ApolloPerson
  filterOptions?: Partial<FilterOptions>
  onImport?: (person: ApolloPerson) => void
  onReveal?: (person: ApolloPerson, what: RevealType) => void
}

/**
 * Each contact line has three outcomes. For email, a known address becomes a mail link; otherwise
 * has_email together with onReveal gives the reveal button; otherwise there is nothing. The phone
 * follows the same order with hasDirectPhone, except that a known number is plain text. Since the
 * known value is tested first, the button goes away as soon as the data is there.
 */
export function PersonResultCard({ person, filterOptions, onImport, onReveal }: PersonResultCardProps) {
  const { first_name, title, organization, email, phone_number, linkedin_url, seniority } = person
  const lastName = person.last_name || person.last_name_obfuscated
  // A full name wins; else the parts that exist are joined, so 'Ana' without any surname gives
  // 'Ana' with no trailing space.
  const name = person.name || [first_name, lastName].filter(Boolean).join(' ')
  const place = placeOf(person)
  return (
    <li className="card flex min-w-0 gap-3 p-4">
      <Avatar
        src={person.photo_url}
        name={`${first_name?.[0] ?? ''} ${lastName?.[0] ?? ''}`}
        className="size-11 bg-muted! text-muted-foreground! text-sm!"
      />
      <div className="wrap-anywhere min-w-0 flex-1">
        <div className="flex items-start gap-2">
          <div className="mr-auto min-w-0">
            <h3 className="font-semibold">{name}</h3>
            {title && <p className="text-muted-foreground">{title}</p>}
          </div>
          {onImport && (
            <Button
              variant="outline"
              size="icon"
              title="Importar al CRM"
              aria-label={`Importar al CRM: ${name}`}
              onClick={() => onImport(person)}
            >
              <UserPlus />
            </Button>
          )}
        </div>
        <div className="mt-2 flex flex-wrap items-center gap-x-4 gap-y-1.5 text-xs [&_svg]:size-3.5 [&_svg]:shrink-0">
          {organization?.name && (
            <span className="inline-flex items-center gap-1">
              <Building2 aria-hidden /> {organization.name}
            </span>
          )}
          {place && (
            <span className="inline-flex items-center gap-1">
              <MapPin aria-hidden /> {place}
            </span>
          )}
          {email ? (
            <a
              href={`mailto:${email}`}
              className="inline-flex items-center gap-1 text-primary-ink hover:underline"
            >
              <Mail aria-hidden /> {email}
            </a>
          ) : (
            person.has_email &&
            onReveal && (
              <RevealButton title="Revelar email (usa créditos)" onClick={() => onReveal(person, 'email')}>
                <Mail aria-hidden /> Email disponible
              </RevealButton>
            )
          )}
          {phone_number ? (
            <span className="inline-flex items-center gap-1">
              <Phone aria-hidden /> {phone_number}
            </span>
          ) : (
            hasDirectPhone(person) &&
            onReveal && (
              <RevealButton title="Revelar teléfono (usa créditos)" onClick={() => onReveal(person, 'phone')}>
                <Phone aria-hidden /> Tel disponible
              </RevealButton>
            )
          )}
          {linkedin_url && <OutsideLink address={linkedin_url}>LinkedIn</OutsideLink>}
        </div>
        <div className="mt-2 flex flex-wrap gap-1.5 empty:hidden">
          {seniority && (
            <Badge icon={null} tone="info">
              {filterOptions?.seniorities?.[seniority] ?? seniority}
            </Badge>
          )}
          {person.departments?.map(department => (
            <Badge key={department} icon={null}>
              {department}
            </Badge>
          ))}
        </div>
      </div>
    </li>
  )
}

type RevealButtonProps = { title: string; onClick: () => void; children: React.ReactNode }

/**
 * The explicit button type keeps a press from submitting a form, should the card ever stand inside
 * one. The eye icon is hidden from screen readers, so the children have to carry text.
 */
const RevealButton = ({ title, onClick, children }: RevealButtonProps) => (
  <button
    type="button"
    title={title}
    onClick={onClick}
    className="inline-flex items-center gap-1 rounded-sm bg-success-soft px-2 py-0.5 font-medium text-success-ink hover:brightness-95 max-phone:py-2"
  >
    <Eye aria-hidden /> {children}
  </button>
)
