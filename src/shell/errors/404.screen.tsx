import { Refusal } from '@/shell/errors/Refusal'

/** What the server says where it has nothing to say. */
const NOTHING = 'No encontrado.'

/** What someone sees who follows a link to a record that was deleted, or to an address that never was. */
export default function NotFound({ message = NOTHING }: { message?: string }) {
  const isKnown = message !== NOTHING
  return (
    <Refusal code={404} title="404 - No Encontrado" heading={isKnown ? message : 'Esto ya no existe'}>
      {!isKnown && (
        <p className="mt-2">Puede que alguien lo haya eliminado, o que el enlace esté incompleto.</p>
      )}
    </Refusal>
  )
}
