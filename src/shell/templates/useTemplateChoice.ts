import { useEffect, useState } from 'react'
import { request } from '@/lib/http'
import { useLookup } from '@/lib/useLookup'
import type { WhatsAppNumber, WhatsAppTemplate } from '@/shell/templates/templates'

const TEMPLATES_OF_NUMBER = '/whatsapp/chat-oficial/templates-por-numero'

/**
 * The official numbers and the approved templates of the chosen one. `isNeeded`: asks only then, and anew each time.
 * Draw it with `NumberField` and `TemplateField`.
 */
export function useTemplateChoice(isNeeded: boolean) {
  const { numbers, failed, reload: reloadNumbers } = useNumbers(isNeeded)
  const [picked, setPicked] = useState<string>()
  const [template, chooseTemplate] = useState<WhatsAppTemplate>()
  const [wasNeeded, setWasNeeded] = useState(isNeeded)
  if (isNeeded !== wasNeeded) {
    setWasNeeded(isNeeded)
    setPicked(undefined)
    chooseTemplate(undefined)
  }

  const usual = numbers?.find(({ es_predeterminado }) => es_predeterminado) ?? numbers?.[0]
  const number = picked ?? usual?.phone_number_id ?? ''
  const answer = useLookup<{ templates?: WhatsAppTemplate[] }>(
    isNeeded ? templatesAddress(numbers, number) : null,
  )

  return {
    numbers: numbers ?? [],
    /** Its `phone_number_id`; empty while none is chosen, or where the company has none. */
    number,
    /** Templates belong to their number: the chosen one doesn't go along. */
    chooseNumber: (id: string) => {
      setPicked(id)
      chooseTemplate(undefined)
    },
    templates: answer.data?.templates ?? [],
    template,
    chooseTemplate,
    loading: !failed && (numbers === undefined || answer.loading),
    failed: failed || answer.error !== undefined,
    reload: () => (failed ? reloadNumbers() : answer.reload()),
  }
}

export type TemplateChoice = ReturnType<typeof useTemplateChoice>

function templatesAddress(numbers: WhatsAppNumber[] | undefined, number: string): string | null {
  if (!numbers) return null
  if (!numbers.length) return route('whatsapp.chat-oficial.templates-aprobados')
  return number ? `${TEMPLATES_OF_NUMBER}?${new URLSearchParams({ phone_number_id: number })}` : null
}

/** None is an answer too: then the templates of the whole company are offered. */
function useNumbers(isNeeded: boolean) {
  const [numbers, setNumbers] = useState<WhatsAppNumber[]>()
  const [failed, setFailed] = useState(false)
  const [tries, setTries] = useState(0)

  useEffect(() => {
    if (!isNeeded) return
    const asking = new AbortController()
    const load = async () => {
      const numbers = await readNumbers(asking.signal).catch(() => undefined)
      if (asking.signal.aborted) return
      setNumbers(numbers)
      setFailed(numbers === undefined)
    }
    void load()
    return () => asking.abort()
  }, [isNeeded, tries])

  const reload = () => {
    setFailed(false)
    setTries(tries + 1)
  }
  return { numbers, failed, reload }
}

async function readNumbers(signal: AbortSignal): Promise<WhatsAppNumber[]> {
  type Reply = { success?: boolean; numeros?: WhatsAppNumber[] }
  const { ok, status, data } = await request<Reply>('GET', route('whatsapp.chat-oficial.numeros.index'), {
    signal,
  })
  if (!ok) throw new Error(`HTTP ${status}`)
  return (data.success && data.numeros) || []
}
