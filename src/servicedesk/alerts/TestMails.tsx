/*
 * Sends either of the two alert mails as a test to a typed address. One function serves both
 * buttons: the kind picks the route and also the flag that marks that button as sending. The
 * outcome is told in a toast, with the server's own message on success.
 */
import { Send } from 'lucide-react'
import { useState } from 'react'
import { useTyped } from '@/offline/typed/useTyped'
import { judgedCall } from '@/shell/forms/judgedCall'
import { whyNot } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/**
 * These strings are the last part of the route names as well as the keys of `sending`, so they
 * must match the routes exactly.
 */
type Kind = 'enviar-prueba' | 'enviar-prueba-tickets-del-dia'

/** Both mails, as they would go out right now, to one address. */
export function TestMails() {
  const [email, setEmail] = useTyped('correo de prueba', '')
  // One flag per kind, so both tests can run side by side. A kind not sent yet has no entry, which
  // reads as not sending.
  const [sending, setSending] = useState<Partial<Record<Kind, boolean>>>({})
  const send = async (kind: Kind) => {
    if (!email.includes('@')) return appToast.error('Por favor ingresa un email válido para la prueba')
    // The updater form matters because the two sends can overlap: spreading the `sending` of an
    // older render could undo the other button's flag.
    setSending(now => ({ ...now, [kind]: true }))
    const outcome = await judgedCall<{ message: string }>('POST', route(`qpl.acciones.${kind}`), {
      body: { email },
    })
    setSending(now => ({ ...now, [kind]: false }))
    // A request without an answer has no reason to give, so it gets a fixed text; for the other
    // failures `whyNot` supplies the wording.
    if (outcome.kind === 'recorded') appToast.success(outcome.data.message)
    else appToast.error(outcome.kind === 'unanswered' ? 'Error al enviar email de prueba' : whyNot(outcome))
  }
  const button = (kind: Kind, text: string) => (
    <Button variant="outline" disabled={sending[kind]} onClick={() => void send(kind)}>
      <Send /> {sending[kind] ? 'Enviando...' : text}
    </Button>
  )
  return (
    <Card title="Correo de prueba" className="flex flex-col gap-3">
      <Field label="Correo para la prueba">
        <Input
          type="email"
          placeholder="nombre@empresa.cl"
          value={email}
          onChange={event => setEmail(event.target.value)}
        />
      </Field>
      <div className="flex flex-wrap gap-2">
        {button('enviar-prueba', 'Probar tickets vencidos')}
        {button('enviar-prueba-tickets-del-dia', 'Probar tickets del día')}
      </div>
    </Card>
  )
}
