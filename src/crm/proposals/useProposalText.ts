import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { ProposalDocument } from '@/crm/model/proposals'
import { fitted } from '@/crm/proposals/fitted'
import type { ProposalFields } from '@/crm/proposals/proposalFields'
import { fillTemplate, sampleValues } from '@/crm/proposals/template'
import type { useAlertModal } from '@/crm/proposals/useAlertModal'
import { readNumber } from '@/lib/amounts'
import { request, serverMessage } from '@/lib/http'
import { appToast } from '@/ui/toast'

type Filled = { success?: boolean; variables?: Record<string, unknown>; numero_propuesta?: string }
type Converted = { success?: boolean; html?: string; visor?: ProposalDocument; titulo?: string }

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
  useLayoutEffect(() => {
    now.current = fields
  })
  /** Known at once: a result that comes before the next drawing must find the last key pressed. */
  const write = (changes: Partial<ProposalFields>) => {
    now.current = { ...now.current, ...changes }
    change(changes)
  }
  const newest = useRef(0)
  // Whoever left the page has no use for what comes.
  useEffect(
    () => () => {
      newest.current += 1
    },
    [],
  )
  /** What came by itself, and may go in the same way. */
  const placed = useRef({ text: '', title: '', isTemplate: false })

  const begin = (work: typeof working) => {
    newest.current += 1
    setWorking(work)
    return newest.current
  }
  const place = (text: string, title: string | null, more: Partial<ProposalFields>, told: () => void) => {
    const enter = () => {
      const { titulo } = now.current
      const isTyped = titulo.trim() !== '' && titulo !== placed.current.title
      const next = title === null || isTyped ? titulo : title
      placed.current = { text, title: isTyped ? placed.current.title : next, isTemplate: false }
      write({ contenido_propuesta: text, titulo: next, documento_id: null, ...more })
      told()
    }
    if (now.current.contenido_propuesta === placed.current.text) return enter()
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

  const filled = () => {
    placed.current.isTemplate = true
    setDocument(null)
  }

  const fill = async (dealId: string) => {
    const turn = begin('filling')
    const body = { deal_id: dealId || null }
    const reply = await request<Filled>('POST', route('crm.propuestas.procesar-plantilla-base'), {
      body,
    }).catch(() => undefined)
    if (turn !== newest.current) return
    setWorking(undefined)
    const { success, variables, numero_propuesta = '' } = reply?.ok ? reply.data : {}
    if (success && variables) {
      const more = { numero_propuesta }
      return place(fitted(fillTemplate(variables)), `Propuesta ${numero_propuesta}`, more, filled)
    }
    const { numero, values } = sampleValues({ valor_total: readNumber(now.current.valor_total), moneda })
    place(fitted(fillTemplate(values)), `Propuesta ${numero}`, { numero_propuesta: numero }, () => {
      filled()
      appToast.warning('La propuesta contiene datos de ejemplo', 'Reemplázalos antes de enviarla al cliente.')
    })
  }

  /** The template names its deal's customer. Another deal gets its own, unless somebody has written into the text. */
  const follow = (dealId: string) => {
    const { text, isTemplate } = placed.current
    const isUntouched = isTemplate && now.current.contenido_propuesta === text
    if (working === 'filling' || isUntouched) void fill(dealId)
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
    if (!reply || typeof reply.data !== 'object') return appToast.error('Error al cargar el documento')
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
    placed.current = { ...placed.current, text: '' }
    write({ contenido_propuesta: '', documento_id: null })
    setDocument(null)
  }
  return { working, document, write, fill, follow, convert, empty }
}
