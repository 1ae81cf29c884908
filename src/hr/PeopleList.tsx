/*
 * Draws a card of avatars with names and puts the head count after the title: three people under
 * "Inscritos" give "Inscritos (3)", and an empty list still gives the card, with (0).
 */
import { Avatar } from '@/ui/Avatar'
import { Card } from '@/ui/Card'

/** Who comes to a course or an event. */
export const PeopleList = ({
  title,
  people,
}: {
  title: string
  people: { id: number; nombre: string }[]
}) => (
  <Card title={`${title} (${people.length})`}>
    <ul className="grid grid-cols-1 gap-2 phone:grid-cols-2 lg:grid-cols-3">
      {people.map(({ id, nombre }) => (
        <li key={id} className="flex min-w-0 items-center gap-2">
          <Avatar name={nombre} />
          <span className="truncate">{nombre}</span>
        </li>
      ))}
    </ul>
  </Card>
)
