/*
 * Draws the people who can be mentioned as buttons floating over the composer, with one of them
 * highlighted. It keeps no state: the text field that renders it owns the highlighted place and
 * handles the keys, while a click here reports the person through `onChoose`.
 */
import { fullName } from '@/lib/people'
import { type Mentionable, participantInitials } from '@/messaging/engine/composer/mentions'
import { PersonCircle } from '@/messaging/thread/PersonCircle'

type MentionListProps = {
  people: readonly Mentionable[]
  /**
   * Index in `people`, counted from 0; one past the end highlights nobody.
   */
  chosen: number
  onChoose: (person: Mentionable) => void
}

/** Above the text, where its arrows and Enter choose. */
export const MentionList = ({ people, chosen, onChoose }: MentionListProps) => (
  <ul
    aria-label="Mencionar a"
    className="absolute bottom-full left-3 z-10 mb-1 w-72 max-w-[calc(100%-1.5rem)] overflow-hidden rounded-md border border-border bg-popover p-1 shadow-lg"
  >
    {people.map((person, place) => (
      <li key={person.id}>
        <button
          type="button"
          aria-current={place === chosen}
          // The text keeps the focus.
          onPointerDown={event => event.preventDefault()}
          onClick={() => onChoose(person)}
          className="flex w-full items-center gap-2 rounded-sm px-2 py-1.5 text-left text-sm hover:bg-muted aria-[current=true]:bg-muted"
        >
          <PersonCircle className="size-6 text-2xs">{participantInitials(person)}</PersonCircle>
          <span className="truncate">{fullName(person)}</span>
        </button>
      </li>
    ))}
  </ul>
)
