/*
 * Edits the cards of a carousel template, each with a picture, a text and its own buttons. The
 * cards belong to the parent: every edit goes up as a function from the current cards to the new
 * ones, so a slow upload can't overwrite what was typed meanwhile. Cards are matched by their key
 * when changed or removed, but by their position when errors are looked up.
 */
import { Plus, Trash2 } from 'lucide-react'
import { webAddress } from '@/lib/webAddress'
import { TEMPLATE_LIMITS } from '@/messaging/model/templateDesign'
import { type CardDraft, emptyCard } from '@/messaging/templates/designFields'
import { errorOf, type PathErrors } from '@/messaging/templates/fieldErrors'
import { TemplateButtonEditor } from '@/messaging/templates/TemplateButtonEditor'
import { UploadField } from '@/shell/files/UploadField'
import { uploadTo } from '@/shell/files/useUploads'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import type { VariableGroup } from '@/ui/TextWithVariables'
import { TextWithVariables } from '@/ui/TextWithVariables'

const { CAROUSEL_MIN_CARDS, CAROUSEL_MAX_CARDS, BODY_MAX_CHARS } = TEMPLATE_LIMITS

/**
 * Cards and errors come in from outside and this editor keeps no copy of either.
 */
type CarouselEditorProps = {
  cards: CardDraft[]
  variables: VariableGroup[]
  /** Works on the cards as they are by then: pictures take their time. */
  onChange: (change: (cards: CardDraft[]) => CardDraft[]) => void
  /**
   * Holds the complaints of the whole form, under paths such as cards.0.body for the text of the
   * first card.
   */
  errors: PathErrors
  codePlaceholder: string
}

/**
 * A change is merged into the card with the same key, whatever its position by then. If that card
 * was removed while its picture was uploading, no key matches and the result is dropped. The
 * limits are read from the rendered cards: at the minimum no card gets onRemove, and at the
 * maximum the add button is disabled.
 */
export function CarouselEditor({ cards, variables, onChange, errors, codePlaceholder }: CarouselEditorProps) {
  // This one concerns the cards as a whole and stands below them. Complaints about a single card
  // are shown inside it.
  const complaint = errorOf(errors, 'cards')
  return (
    <>
      {cards.map((card, place) => (
        <CardEditor
          key={card.key}
          card={card}
          place={place}
          variables={variables}
          errors={errors}
          codePlaceholder={codePlaceholder}
          onChange={changes =>
            onChange(now => now.map(one => (one.key === card.key ? { ...one, ...changes } : one)))
          }
          onRemove={
            cards.length > CAROUSEL_MIN_CARDS
              ? () => onChange(now => now.filter(({ key }) => key !== card.key))
              : undefined
          }
        />
      ))}
      {complaint && (
        <p role="alert" className="text-error-ink text-xs">
          {complaint}
        </p>
      )}
      <Button
        variant="outline"
        disabled={cards.length >= CAROUSEL_MAX_CARDS}
        onClick={() => onChange(now => [...now, emptyCard()])}
      >
        <Plus />
        Agregar tarjeta ({cards.length}/{CAROUSEL_MAX_CARDS})
      </Button>
    </>
  )
}

type CardEditorProps = {
  card: CardDraft
  /**
   * Counts from zero, as the error paths do. The visible titles add one.
   */
  place: number
  variables: VariableGroup[]
  errors: PathErrors
  codePlaceholder: string
  /**
   * Takes only the fields that change; the parent merges them into the card.
   */
  onChange: (changes: Partial<CardDraft>) => void
  /** Left out while a carousel can't do with fewer. */
  onRemove?: () => void
}

function CardEditor({
  card,
  place,
  variables,
  errors,
  codePlaceholder,
  onChange,
  onRemove,
}: CardEditorProps) {
  // The second card has place 1, so its picture's error is looked up under cards.1.image and its
  // buttons get cards.1.buttons as their path, while its title reads Tarjeta 2.
  const path = `cards.${place}`
  const upload = uploadTo<{ url: string }>(route('whatsapp.flujos.upload-media'), 'file', { tipo: 'image' })
  // An empty image is what brings the upload field back, so changing a picture first clears the
  // old one. The picture's error belongs to the upload field and isn't shown while an image is
  // set. A card without buttons passes an empty array on to the button editor.
  return (
    <Card
      title={`Tarjeta ${place + 1}`}
      className="flex flex-col gap-4"
      action={
        onRemove && (
          <Button variant="ghost" size="icon" aria-label={`Quitar tarjeta ${place + 1}`} onClick={onRemove}>
            <Trash2 />
          </Button>
        )
      }
    >
      {card.image ? (
        <div className="flex items-center gap-3">
          <img
            src={webAddress(card.image) ?? undefined}
            alt={`Imagen de la tarjeta ${place + 1}`}
            className="h-20 w-32 rounded-md bg-muted object-cover"
          />
          <Button variant="outline" size="small" onClick={() => onChange({ image: '' })}>
            Cambiar imagen
          </Button>
        </div>
      ) : (
        <div>
          <UploadField
            label="Imagen"
            accept=".jpg,.jpeg,.png,.webp"
            maxMB={5}
            most={1}
            send={upload}
            onSent={({ url }) => onChange({ image: url })}
          />
          {errors[`${path}.image`] && (
            <p role="alert" className="mt-1.5 text-error-ink text-xs">
              {errors[`${path}.image`]}
            </p>
          )}
        </div>
      )}
      <TextWithVariables
        label="Texto"
        rows={3}
        maxLength={BODY_MAX_CHARS}
        groups={variables}
        value={card.body}
        error={errors[`${path}.body`]}
        onChange={body => onChange({ body })}
      />
      <TemplateButtonEditor
        buttons={card.buttons ?? []}
        errors={errors}
        path={`${path}.buttons`}
        codePlaceholder={codePlaceholder}
        onChange={buttons => onChange({ buttons })}
      />
    </Card>
  )
}
