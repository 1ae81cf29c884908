/*
 * Shows a user's personal data as a list of facts, with a button that opens a dialog for editing
 * them. The button sets editar to datos and closing empties it again, and the dialog is mounted
 * only in between. The facts are read from user alone, so an edit shows once the parent passes new
 * data.
 */
import { documentTypeOf } from '@/accounts/model/documents'
import { PersonalDataDialog } from '@/accounts/profile/PersonalDataDialog'
import type { EditedUser } from '@/accounts/users/UserFields'
import { useInAddress } from '@/shell/lists/useInAddress'
import type { Country } from '@/shell/places/geography'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

export function PersonalData({ user, countries }: { user: EditedUser; countries: Country[] }) {
  // In the address: whoever had to type the password first comes back to what was entered.
  const [{ editar }, choose] = useInAddress({ editar: '' })
  // Missing parts are dropped before joining, so a country without a city stands alone, with no
  // stray comma, and with neither the result is an empty string.
  const place = [user.ciudad?.nombre_ciudad, user.pais?.nombre_pais].filter(Boolean).join(', ')
  return (
    <Card
      title="Datos personales"
      action={
        <Button
          variant="ghost"
          size="small"
          className="text-primary-ink"
          onClick={() => choose({ editar: 'datos' })}
        >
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
      {editar === 'datos' && (
        <PersonalDataDialog user={user} countries={countries} onClose={() => choose({ editar: '' })} />
      )}
    </Card>
  )
}
