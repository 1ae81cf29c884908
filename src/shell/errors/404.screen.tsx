import { Refusal } from '@/shell/errors/Refusal'

/** What someone sees who follows a link to a record that was deleted, or to an address that never was. */
export default function NotFound() {
  return (
    <Refusal code={404} title="404 - No Encontrado" heading="Esto ya no existe">
      <p className="mt-2">Puede que alguien lo haya eliminado, o que el enlace esté incompleto.</p>
    </Refusal>
  )
}
