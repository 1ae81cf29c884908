import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { ProposalDocument } from '@/crm/model/proposals'
import { fitted } from '@/crm/proposals/fitted'
import type { ProposalFields } from '@/crm/proposals/proposalFields'
import { fillTemplate, sampleValues } from '@/crm/proposals/template'
import type { useAlertModal } from '@/crm/proposals/useAlertModal'
import { formatMoney } from '@/lib/format'
import { request, serverMessage } from '@/lib/http'
import { keptInput } from '@/offline/typed/keptInput'
import { appToast } from '@/ui/toast'

type Values = Record<string, unknown>
type Filled = { success?: boolean; variables?: Values; numero_propuesta?: string }
type Converted = { success?: boolean; html?: string; visor?: ProposalDocument; titulo?: string }

/** What came by itself, and may go in the same way. `values`: of the template, when that is what stands there. */
type Placed = { text: string; title: string; values?: Values }
/** They outlive the page as its draft does: else nobody could tell them from what somebody wrote. */
const placedTexts = keptInput<Placed>('texto puesto', { text: '', title: '' }, { guardsItself: true })

type Options = {
  fields: ProposalFields
  change: (changes: Partial<ProposalFields>) => void
  /** Of the deal's amounts. */
  moneda?: string | null
  showAlert: ReturnType<typeof useAlertModal>['showAlert']
}

/**
 * The text of a proposal out of the template or a document. Both take their time: a result enters only where nobody has
 * written meanwhile, else the user decides, and only the newest one counts.
 */
export function useProposalText({ fields, change, moneda, showAlert }: Options) {
  const [working, setWorking] = useState<'filling' | 'converting'>()
  const [document, setDocument] = useState<ProposalDocument | null>(null)
  const now = useRef(fields)
  const currency = useRef(moneda)
  useLayoutEffect(() => {
    now.current = fields
    currency.current = moneda
  })
  /** Known at once: a result that comes before the next drawing must find the last key pressed. */
  const write = (changes: Partial<ProposalFields>) => {
    now.current = { ...now.current, ...changes }
    change(changes)
  }
  /** On this page, since its text came. */
  const isTyped = useRef(false)
  const typeText = (html: string) => {
    isTyped.current = html !== ''
    write({ contenido_propuesta: html })
  }
  const newest = useRef(0)
  // Whoever left the page has no use for what comes.
  useEffect(
    () => () => {
      newest.current += 1
    },
    [],
  )
  const [key] = useState(() => location.pathname)
  const placed = () => placedTexts.read(key)
  const note = (changes: Partial<Placed>) => placedTexts.change(key, { ...placed(), ...changes })

  const begin = (work: typeof working) => {
    newest.current += 1
    setWorking(work)
    return newest.current
  }
  const place = (
    text: string,
    title: string | null,
    more: Partial<ProposalFields>,
    told: () => void,
    isAskedFor = true,
  ) => {
    const enter = () => {
      const { titulo } = now.current
      const isOwn = titulo.trim() !== '' && titulo !== placed().title
      const next = title === null || isOwn ? titulo : title
      note({ text, values: undefined, ...(!isOwn && { title: next }) })
      isTyped.current = false
      write({ contenido_propuesta: text, titulo: next, documento_id: null, ...more })
      told()
    }
    const present = now.current.contenido_propuesta
    if (present === '' || present === placed().text) return enter()
    // The draft of an earlier visit is there to be gone on with.
    if (!isAskedFor && !isTyped.current) return
    showAlert({
      type: 'warning',
      title: 'Reemplazar contenido',
      message: 'La propuesta tiene texto escrito por ti. ¿Quieres reemplazarlo?',
      confirmText: 'Sí, reemplazar',
      cancelText: 'Conservar lo escrito',
      showCancel: true,
      onConfirm: enter,
    })
  }

  /** The template with the total of the form, which somebody may have agreed on since the deal was estimated. */
  const textOf = (values: Values): string => {
    const total = formatMoney(now.current.valor_total, currency.current, { empty: '' })
    const agreed = total !== '' && { MONTO_TOTAL: total }
    return fitted(fillTemplate({ ...values, ...agreed }))
  }
  const placeTemplate = (values: Values, numero: string, isAskedFor: boolean, told?: () => void) => {
    const enter = () => {
      note({ values })
      setDocument(null)
      told?.()
    }
    place(textOf(values), `Propuesta ${numero}`, { numero_propuesta: numero }, enter, isAskedFor)
  }
  const isUntouchedTemplate = () =>
    placed().values !== undefined && now.current.contenido_propuesta === placed().text

  /** `isAskedFor`: not by the page as it opens. */
  const fill = async (dealId: string, isAskedFor = true) => {
    const turn = begin('filling')
    await placedTexts.restore(key)
    const body = { deal_id: dealId || null }
    const reply = await request<Filled>('POST', route('crm.propuestas.procesar-plantilla-base'), {
      body,
    }).catch(() => undefined)
    if (turn !== newest.current) return
    setWorking(undefined)
    const { success, variables, numero_propuesta = '' } = (reply?.ok && reply.data) || {}
    if (success && variables) return placeTemplate(variables, numero_propuesta, isAskedFor)
    const { valor_total } = now.current
    const { numero, values } = sampleValues({ valor_total, moneda: currency.current })
    placeTemplate(values, numero, isAskedFor, () =>
      appToast.warning(
        'La propuesta contiene datos de ejemplo',
        'Reemplázalos antes de enviarla al cliente.',
      ),
    )
  }

  /** The template names its deal's customer. Another deal gets its own, unless somebody has written into the text. */
  const follow = (dealId: string) => {
    if (working === 'filling' || isUntouchedTemplate()) void fill(dealId)
  }

  /** An untouched template names the new total at once: customers would read one and sign another. */
  const writeTotal = (valor_total: string) => {
    const values = isUntouchedTemplate() ? placed().values : undefined
    write({ valor_total })
    if (!values) return
    const text = textOf(values)
    note({ text })
    write({ contenido_propuesta: text })
  }

  const convert = async (file: File) => {
    const turn = begin('converting')
    const body = new FormData()
    body.append('documento', file)
    const reply = await request<Converted>('POST', route('crm.propuestas.convertir-documento'), {
      body,
    }).catch(() => undefined)
    if (turn !== newest.current) return
    setWorking(undefined)
    if (!reply?.data || typeof reply.data !== 'object') return appToast.error('Error al cargar el documento')
    const { ok, data } = reply
    if (!ok || !data.success) return appToast.error(serverMessage(data) ?? 'Error al procesar el documento')
    const title = `Propuesta - ${file.name.replace(/\.[^.]*$/, '')}`
    const { html, visor } = data
    if (html)
      return place(fitted(html), data.titulo ? null : title, {}, () => {
        setDocument(null)
        appToast.success('Documento cargado exitosamente')
      })
    if (visor)
      return place('', title, { documento_id: visor.id }, () => {
        setDocument(visor)
        appToast.success('Documento cargado en modo visor')
      })
    appToast.error(serverMessage(data) ?? 'Error al convertir documento')
  }

  /** Back to an empty editor. */
  const empty = () => {
    note({ text: '', values: undefined })
    isTyped.current = false
    write({ contenido_propuesta: '', documento_id: null })
    setDocument(null)
  }
  return {
    working,
    document,
    write,
    typeText,
    writeTotal,
    fill,
    follow,
    convert,
    empty,
  }
}
