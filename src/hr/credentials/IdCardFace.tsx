/*
 * Draws the front and back of an ID card from one record of form values, design, extra fields and
 * photo. IdCardFace sets the size, colours and pattern from the design and hands the inside to
 * Front or Back; CardFaces stacks both sides in an element that can be turned into pictures. Sizes
 * are worked out from the card's millimetres, so a face keeps its measures wherever it is shown,
 * and content that doesn't fit is cut off instead of stretching it.
 */
import clsx from 'clsx'
import { UserRound } from 'lucide-react'
import type { Ref } from 'react'
import { patternStyle } from '@/hr/credentials/cardPattern'
import { QrCode } from '@/hr/credentials/QrCode'
import { type CardDesign, documentKind, orientationOf, type ShownCard } from '@/hr/model/cards'
import { storageUrl } from '@/lib/storageUrl'
import { isLightColor } from '@/shell/theme/colors'

export type Face = 'frente' | 'dorso'

/** Pixels for each millimetre of the printed card. */
const SCALE = 4.5

/** On screen, with the edge around it. */
export const faceWidth = ({ cardOrientation }: CardDesign) => orientationOf(cardOrientation).pdfW * SCALE + 2

/** One side of a card, the same on screen, on paper and on its holder's phone: white, whatever the theme. */
export function IdCardFace({ face, card }: { face: Face; card: ShownCard }) {
  const { design } = card
  // Millimetres, turned into pixels by SCALE: a width of 80 would give 360 pixels, and 362 from
  // faceWidth, which adds one for the edge on either side.
  const { pdfW, pdfH } = orientationOf(design.cardOrientation)
  const { theme } = design
  // Both sides take the same props, so the choice of face comes down to which component is drawn.
  const Side = face === 'frente' ? Front : Back
  // The pattern's styles are spread last, so any property they share with the ones above wins, the
  // white background included. A square card doesn't count as tall and gets the layout side by
  // side.
  return (
    <div
      data-face={face}
      className="flex shrink-0 flex-col overflow-hidden text-[12px] leading-4"
      style={{
        width: pdfW * SCALE,
        height: pdfH * SCALE,
        color: theme.texto,
        backgroundColor: '#fff',
        ...patternStyle(design.bgPattern, theme.principal),
      }}
    >
      <Side card={card} isTall={pdfH > pdfW} />
    </div>
  )
}

/**
 * isTall changes the arrangement inside a face, not its size: picture above the words when tall,
 * beside them otherwise.
 */
type SideProps = { card: ShownCard; isTall: boolean }

/** Words on the card's main colour, and words in it: a light one takes the dark of the rest. */
const inksOf = ({ principal, texto }: CardDesign['theme']) =>
  isLightColor(principal) ? { on: texto, of: texto } : { on: '#fff', of: principal }

function Front({ card: { form, design, camposCustom, photo }, isTall }: SideProps) {
  const { principal, acento } = design.theme
  // 'on' is for words in the coloured bar and 'of' for the job title on white. A dark main colour
  // gives white and the colour itself; a light one gives the text colour for both, as it would be
  // hard to read on white.
  const inks = inksOf(design.theme)
  // The number of lines is capped because the face has a fixed height. A tall card allows the name
  // four lines, a wide one two, since there the picture takes up part of the width. Missing name
  // and job title show sample words, so an empty form still looks like a card. min-h-0 lets the
  // middle part shrink below its content, keeping the bar at full height.
  return (
    <>
      <div
        className="flex h-12 shrink-0 items-center justify-between gap-2 px-3"
        style={{ color: inks.on, backgroundColor: principal, borderBottom: `3px solid ${acento}` }}
      >
        {design.logoPreview ? (
          <img src={storageUrl(design.logoPreview)} alt="" className="max-h-8 max-w-28 object-contain" />
        ) : (
          <span className="font-semibold text-[13px]">Credencial</span>
        )}
        <span className="font-mono text-[11px]">{form.numeroCredencial}</span>
      </div>
      <div
        className={clsx(
          'flex min-h-0 flex-1 gap-3 p-3',
          isTall ? 'flex-col items-center text-center' : 'items-center',
        )}
      >
        <span
          className="flex size-24 shrink-0 items-center justify-center overflow-hidden rounded-lg bg-slate-100 text-slate-400"
          style={{ border: `2px solid ${principal}` }}
        >
          {photo ? (
            <img src={storageUrl(photo)} alt="" className="size-full object-cover object-top" />
          ) : (
            <UserRound className="size-12" aria-hidden />
          )}
        </span>
        <div className="w-full min-w-0 flex-1 overflow-hidden">
          <p
            className={clsx(
              'wrap-anywhere font-bold text-[16px] leading-5',
              isTall ? 'line-clamp-4' : 'line-clamp-2',
            )}
          >
            {form.nombre || 'Nombre del colaborador'}
          </p>
          <p className="line-clamp-2 font-semibold" style={{ color: inks.of }}>
            {form.cargo || 'Cargo'}
          </p>
          <p className="truncate">{form.departamento}</p>
          <p className="mt-1 truncate">
            {documentKind(form.pais)}: {form.documento || '—'}
          </p>
          {camposCustom.slice(0, 2).map(({ etiqueta, valor }, index) => (
            <p key={`${index}${etiqueta}`} className="truncate">
              {etiqueta}: {valor}
            </p>
          ))}
        </div>
      </div>
    </>
  )
}

function Back({ card: { form, design, camposCustom }, isTall }: SideProps) {
  // The back uses the main colour for its bottom bar and leaves out the accent.
  const { principal } = design.theme
  // The code needs qrData, so a card without it shows a note of the same size in its place and the
  // layout doesn't shift when the code arrives. The extra fields go on from where the front stops:
  // of six, numbers one and two are in front and three to six here. A seventh would not be drawn.
  // An empty WhatsApp number takes up no line.
  return (
    <>
      <div
        className={clsx(
          'flex min-h-0 flex-1 gap-3 p-3',
          isTall ? 'flex-col items-center text-center' : 'items-center',
        )}
      >
        {form.qrData ? (
          <QrCode text={form.qrData} className="size-28 shrink-0" />
        ) : (
          <span className="flex size-28 shrink-0 items-center justify-center rounded border border-slate-300 border-dashed p-2 text-center text-[11px] text-slate-500">
            El código aparece al guardar
          </span>
        )}
        <div className="flex w-full min-w-0 flex-1 flex-col gap-1.5 overflow-hidden">
          <p className="wrap-anywhere line-clamp-4">{form.mensajeCredencial}</p>
          {form.whatsapp && <p className="truncate font-semibold">WhatsApp: {form.whatsapp}</p>}
          {camposCustom.slice(2, 6).map(({ etiqueta, valor }, index) => (
            <p key={`${index}${etiqueta}`} className="truncate">
              {etiqueta}: {valor}
            </p>
          ))}
        </div>
      </div>
      <div
        className="flex h-9 shrink-0 items-center justify-center gap-2 px-3"
        style={{ color: inksOf(design.theme).on, backgroundColor: principal }}
      >
        {design.footerLogoPreview && (
          <img
            src={storageUrl(design.footerLogoPreview)}
            alt=""
            className="max-h-6 max-w-20 object-contain"
          />
        )}
        <span className="truncate">{form.textoFooter}</span>
      </div>
    </>
  )
}

/** Both sides, ready to be drawn into pictures. */
export const CardFaces = ({ card, ref }: { card: ShownCard; ref?: Ref<HTMLDivElement> }) => (
  <div ref={ref} className="flex w-fit flex-col gap-4">
    {(['frente', 'dorso'] as const).map(face => (
      // The edge isn't part of the card.
      <div key={face} className="w-fit border border-border">
        <IdCardFace face={face} card={card} />
      </div>
    ))}
  </div>
)
