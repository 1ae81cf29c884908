import { useState } from 'react'
import { documentTypeOf } from '@/accounts/model/documents'
import { PersonalDataDialog } from '@/accounts/profile/PersonalDataDialog'
import type { EditedUser } from '@/accounts/users/UserFields'
import type { Country } from '@/shell/places/geography'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

export function PersonalData({ user, countries }: { user: EditedUser; countries: Country[] }) {
  const [editing, setEditing] = useState(false)
  const place = [user.ciudad?.nombre_ciudad, user.pais?.nombre_pais].filter(Boolean).join(', ')
  return (
    <Card
      title="Datos personales"
      action={
        <Button variant="ghost" size="small" className="text-primary-ink" onClick={() => setEditing(true)}>
          Editar
        </Button>
      }
    >
      <Facts
        className="phone:grid phone:grid-cols-2 phone:gap-x-6"
        facts={[
          ['Nombre', user.nombre],
          ['Apellido', user.apellido],
          [documentTypeOf(countries, user.id_pais).label, user.numero_documento],
          ['Teléfono', user.telefono_corporativo],
          ['Ciudad', place],
          ['Dirección', user.direccion],
        ]}
      />
      {editing && <PersonalDataDialog user={user} countries={countries} onClose={() => setEditing(false)} />}
    </Card>
  )
}
