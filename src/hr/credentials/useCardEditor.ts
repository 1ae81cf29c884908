import { useMemo, useRef, useState } from 'react'
import { smallLogo, squarePhoto } from '@/hr/credentials/cardPictures'
import {
  type CardDesign,
  type CustomField,
  documentKind,
  EMPTY_FORM,
  FIRST_DESIGN,
  type IdCardEmployee,
  type IdCardForm,
  type IdCardRecord,
  openedCard,
  type ShownCard,
} from '@/hr/model/cards'
import { call } from '@/lib/http'
import { newKey } from '@/offline/connection/writeKeys'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { draftKey, dropDraft } from '@/shell/visits/keptDraft'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'
import { ask } from '@/ui/ask'
import { appToast, toast } from '@/ui/toast'

export type SavedCard = {
  success: boolean
  message?: string
  credencial: IdCardRecord
  /** With a no: somebody has deleted it meanwhile. */
  eliminada?: boolean
}

/** Side of the photo on the card, in pixels. */
const PHOTO = 200

type Photo = { address: string | null; square: string | null }
const NO_PHOTO: Photo = { address: null, square: null }

/** What the editor says takes the place of what it said before. */
const SAID = { id: 'credencial', duration: 4000 }

const DRAFT = draftKey('credencial')

export type CardEditor = ReturnType<typeof useCardEditor>

/** The one card on the table: typed, reopened, or the row that a batch is at. */
export function useCardEditor(onSaved: () => void) {
  const [form, setForm] = useState<IdCardForm>(EMPTY_FORM)
  const [design, setDesign] = useState<CardDesign>(FIRST_DESIGN)
  const [camposCustom, setCamposCustom] = useState<CustomField[]>([])
  const [photo, setPhoto] = useState(NO_PHOTO)
  const [employeeId, setEmployeeId] = useState<number | null>(null)
  const [edited, setEdited] = useState<number | null>(null)
  const [filling, setFilling] = useState(newKey)
  const [isChanged, setChanged] = useState(false)
  useUnsavedInput(isChanged)
  /** Which card lies on the table, what was asked for last, and how much was changed: answers may come late. */
  const turn = useRef({ card: 0, opening: 0, photo: 0, change: 0 })
  const { busy: saving, run } = useBusy<Awaited<ReturnType<typeof send>>>()
  const draft = useMemo(
    () => ({ form, design, camposCustom, foto: photo.address, employeeId, edited, filling }),
    [form, design, camposCustom, photo.address, employeeId, edited, filling],
  )
  useKeptDraft(DRAFT, draft, isChanged, found => {
    setForm(found.form)
    setDesign(found.design)
    setCamposCustom(found.camposCustom)
    setEmployeeId(found.employeeId)
    setEdited(found.edited)
    setFilling(found.filling ?? newKey())
    setChanged(true)
    void showPhoto(found.foto)
  })
  const touch = () => {
    turn.current.change++
    setChanged(true)
  }
  /** The card is stored, or given up. */
  const settle = () => {
    setFilling(newKey)
    setChanged(false)
    dropDraft(DRAFT)
  }

  /** The photo follows its address; one that comes late belongs to nobody any more. */
  const showPhoto = async (address: string | null | undefined) => {
    turn.current.photo++
    setPhoto({ address: address ?? null, square: null })
    if (!address) return
    const square = await squarePhoto(address, PHOTO)
    setPhoto(now => (now.address === address ? { address, square } : now))
  }

  const pick = (employee: IdCardEmployee) => {
    const name = employee.nombre_completo || employee.nombre || ''
    setEmployeeId(employee.id)
    setForm(now => ({
      ...now,
      nombre: name,
      documento: employee.documento_numero ?? '',
      pais: employee.pais || 'chile',
      cargo: employee.cargo ?? '',
      departamento: employee.departamento ?? '',
      whatsapp: employee.whatsapp ?? '',
    }))
    touch()
    void showPhoto(employee.foto_url)
    toast.success(`Colaborador ${name} seleccionado`, SAID)
  }

  /** Another card takes the place of the one on the table only when its person says so. */
  const mayReplace = async () =>
    !isChanged ||
    ask({
      title: '¿Dejar esta credencial sin guardar?',
      description: 'Los cambios que escribiste se perderán.',
      confirmText: 'Dejar sin guardar',
      variant: 'destructive',
    })

  const open = async (id: number) => {
    if (!(await mayReplace())) return false
    const asked = ++turn.current.opening
    try {
      const { credencial } = await call<SavedCard>('GET', route('rrhh.credenciales.ver', id))
      // Another one was opened meanwhile.
      if (turn.current.opening !== asked) return false
      const card = openedCard(credencial, design)
      turn.current.card++
      setForm(card.form)
      setDesign(card.design)
      setCamposCustom(card.camposCustom)
      setEmployeeId(credencial.usuario_colaborador_id ?? null)
      setEdited(credencial.id)
      settle()
      void showPhoto(credencial.foto_url)
      toast.info(`Editando credencial ${credencial.numero_credencial}`, SAID)
      return true
    } catch {
      appToast.error('Error al cargar la credencial')
      return false
    }
  }

  /** An empty card in the same design. */
  const clear = () => {
    turn.current.card++
    turn.current.photo++
    setForm(now => ({
      ...EMPTY_FORM,
      mensajeCredencial: now.mensajeCredencial,
      textoFooter: now.textoFooter,
    }))
    setEmployeeId(null)
    setEdited(null)
    setPhoto(NO_PHOTO)
    settle()
  }

  /** The card was deleted. What is on the table stays, and can be stored as a new one. */
  const release = (id: number) => {
    if (id !== edited) return
    setEdited(null)
    setForm(now => ({ ...now, qrData: '' }))
    touch()
  }

  /** A batch goes on with the design alone: whoever was being entered is given up. */
  const mayStartBatch = async () => !(form.nombre || form.documento || photo.address) || mayReplace()

  /** For somebody else: what the fields of the last card said was about its holder. */
  const startNew = async () => {
    if (!(await mayReplace())) return
    clear()
    setCamposCustom(now => now.map(field => ({ ...field, valor: '' })))
  }

  const send = () => {
    const body = {
      ...personFields(form),
      foto_url: photo.address,
      usuario_colaborador_id: employeeId,
      campos_custom: JSON.stringify(camposCustom),
      datos_json: JSON.stringify({ ...design, formData: form, camposCustom, textoFooter: form.textoFooter }),
    }
    const failed = 'Error al guardar credencial'
    return edited
      ? writeJson<SavedCard>('PUT', route('rrhh.credenciales.actualizar', edited), body, {
          success: 'Credencial actualizada correctamente',
          failed,
        })
      : writeJson<SavedCard>('POST', route('rrhh.credenciales.guardar'), body, {
          success: 'Credencial guardada correctamente',
          failed,
          filling,
        })
  }

  const save = async () => {
    if (!form.nombre || !form.documento || !form.cargo) {
      toast.error('Completa los campos obligatorios: nombre, documento y cargo', SAID)
      return
    }
    toast.dismiss(SAID.id)
    const { card, change } = turn.current
    const outcome = await run(send)
    // Number and code belong to the card that was sent, not to one that was opened since.
    if (turn.current.card !== card) {
      if (outcome.kind === 'recorded') onSaved()
      return
    }
    if (outcome.kind === 'refused' && outcome.data.eliminada && edited) release(edited)
    if (outcome.kind !== 'recorded') return
    const { id, numero_credencial, qr_data } = outcome.data.credencial
    setEdited(id)
    setForm(now => ({ ...now, numeroCredencial: numero_credencial, qrData: qr_data ?? '' }))
    // What was typed while it was being stored still has to be.
    if (turn.current.change === change) settle()
    else setFilling(newKey)
    onSaved()
  }

  const change = (changes: Partial<IdCardForm>) => {
    setForm(now => ({ ...now, ...changes }))
    touch()
  }

  const card: ShownCard = { form, design, camposCustom, photo: photo.square ?? photo.address }
  return {
    card,
    form,
    design,
    camposCustom,
    photo,
    employeeId,
    edited,
    saving,
    pick,
    open,
    clear,
    mayStartBatch,
    release,
    startNew,
    save,
    change,
    /** A row of a batch: nobody has typed it. */
    showRow: (row: Partial<IdCardForm>) => setForm(now => ({ ...now, ...row })),
    restyle: (changes: Partial<CardDesign>) => {
      setDesign(now => ({ ...now, ...changes }))
      touch()
    },
    changeCustom: (fields: CustomField[]) => {
      setCamposCustom(fields)
      touch()
    },
    choosePhoto: async (file: File) => {
      const body = new FormData()
      body.append('foto', file, file.name)
      const asked = ++turn.current.photo
      const outcome = await writeJson<{ url: string }>('POST', route('rrhh.credenciales.foto'), body, {
        failed: 'No se pudo subir la foto',
      })
      // Meanwhile somebody else's card may lie here: nobody gets another one's face.
      if (outcome.kind !== 'recorded' || turn.current.photo !== asked) return
      touch()
      await showPhoto(outcome.data.url)
    },
    chooseLogo: async (field: 'logoPreview' | 'footerLogoPreview', file: File) => {
      try {
        const logo = await smallLogo(file)
        setDesign(now => ({ ...now, [field]: logo }))
        touch()
      } catch {
        appToast.error('No se pudo abrir la imagen. Elige otra, en JPG o PNG')
      }
    },
  }
}

/** What the record keeps of a card's words. */
export const personFields = (form: IdCardForm) => ({
  numero_credencial: form.numeroCredencial,
  nombre_colaborador: form.nombre,
  tipo_documento: documentKind(form.pais),
  documento_numero: form.documento,
  pais: form.pais,
  cargo: form.cargo,
  departamento: form.departamento,
  whatsapp: form.whatsapp,
  mensaje_credencial: form.mensajeCredencial,
})
