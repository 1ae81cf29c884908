/*
 * Form for creating or editing a WhatsApp template, with a live preview at its side. One set of
 * fields holds both formats, a plain message and a carousel, and the chosen format decides which
 * editors are rendered. The presence of a design switches between creating and editing: it fills
 * the fields, locks some of them and picks the route. The function that turns fields into a
 * template serves both the submission and the preview, so the two are built by the same rules.
 */
import type { ReactNode } from 'react'
import { CATEGORIES, LANGUAGES, TEMPLATE_LIMITS, type TemplateDesign } from '@/messaging/model/templateDesign'
import { CarouselEditor } from '@/messaging/templates/CarouselEditor'
import { asName, type DesignFields, designOf, emptyCard, fieldsOf } from '@/messaging/templates/designFields'
import type { PathErrors } from '@/messaging/templates/fieldErrors'
import { TemplateButtonEditor } from '@/messaging/templates/TemplateButtonEditor'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { TemplatePreview } from '@/shell/templates/TemplatePreview'
import { numberTitle, type WhatsAppNumber } from '@/shell/templates/templates'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'
import type { VariableGroup } from '@/ui/TextWithVariables'
import { TextWithVariables } from '@/ui/TextWithVariables'

const { BODY_MAX_CHARS, FOOTER_MAX_CHARS, HEADER_TEXT_MAX_CHARS, CAROUSEL_MIN_CARDS } = TEMPLATE_LIMITS

/**
 * Turns a record into select options in the order of its entries: { TEXT: 'Texto' } becomes [{
 * value: 'TEXT', label: 'Texto' }].
 */
const optionsOf = (names: Record<string, string>) =>
  Object.entries(names).map(([value, label]) => ({ value, label }))

/**
 * The keys are the values kept in fields.format, and the comparisons below depend on their
 * spelling.
 */
const FORMATS = optionsOf({ message: 'Mensaje', carousel: 'Carrusel de tarjetas' })
/**
 * No entry stands for the lack of a header; the select's placeholder covers that case. TEXT is the
 * one type whose content is written here.
 */
const HEADERS = optionsOf({ TEXT: 'Texto', IMAGE: 'Imagen', VIDEO: 'Video', DOCUMENT: 'Documento' })

/**
 * What the pages for creating and editing both receive and pass on.
 */
export type DesignPageProps = { numeros: WhatsAppNumber[]; variables: VariableGroup[] }

/**
 * The pages add their own wording and, when editing, the template itself.
 */
type DesignFormProps = DesignPageProps & {
  /** Left out for a new template. */
  design?: TemplateDesign
  /**
   * Reaches the code buttons by two ways: directly in a message, and through CarouselEditor in a
   * carousel.
   */
  codePlaceholder: string
  help?: ReactNode
}

/** A template in its parts, with the message that they make beside them. */
export function DesignForm({ design, numeros, variables, codePlaceholder, help }: DesignFormProps) {
  // The number marked as default comes first, then the first of the list. With no numbers this is
  // undefined and the field starts as an empty string, which makes the select show its
  // placeholder.
  const usual = numeros.find(({ es_predeterminado }) => es_predeterminado) ?? numeros[0]
  // The starting fields come from a function of the design and the usual number. They matter most
  // when there is exactly one number: its select is then hidden, so the value filled in here is
  // what gets sent.
  const form = useWriteForm<DesignFields>(() => fieldsOf(design, usual?.phone_number_id ?? ''), {
    isEdit: design !== undefined,
  })
  const { fields, change, busy } = form
  // Typed as PathErrors so that nested paths, such as those of cards and buttons, can be looked up
  // beside the plain field names.
  const errors: PathErrors = form.errors
  const { format, header, body, cards } = fields
  // An existing template goes by PUT to its own address, a new one by POST to the collection.
  const submit = () => {
    // The function itself is passed, not its result, leaving it to the form to apply it to the
    // fields.
    const data = designOf
    if (design) void form.send('PUT', route('whatsapp.chat-oficial.plantillas.update', design.id), { data })
    else void form.send('POST', route('whatsapp.chat-oficial.plantillas.store'), { data })
  }
  // Changing the format never discards what was written. Header, footer, buttons and cards stay in
  // the fields while their editors are hidden, and come back with their format.
  const chooseFormat = (format: string) => {
    // Any value other than carousel counts as message.
    if (format !== 'carousel') return change({ format: 'message' })
    // Tops the cards up to the minimum. If that were 2, one existing card would give 1 missing,
    // and three would give -1, which Math.max turns into 0 so that nothing is added.
    const missing = Math.max(0, CAROUSEL_MIN_CARDS - cards.length)
    // Format and cards change in one call, so the carousel editor isn't rendered with too few
    // cards in between. Existing cards stay in front and the empty ones follow.
    change({ format, cards: [...cards, ...Array.from({ length: missing }, emptyCard)] })
  }

  // When editing, name, number and language are disabled, while category and format stay open. The
  // number select is left out with exactly one number, unless there is an error to show on it. An
  // error on the header goes to the text input for a TEXT header and to the type select otherwise.
  // The body is shared by both formats. The carousel's changes run through a function on the
  // current fields, because its uploads end later. The preview adds an id of 0 and no variables
  // just to complete the type that it takes.
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] items-start gap-4 xl:grid-cols-[minmax(0,42rem)_minmax(20rem,28rem)]">
      <FormCard
        draft={form.draft}
        waiting={form.waiting}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={route('whatsapp.chat-oficial.plantillas.index')}
            submitText="Enviar a revisión"
            busyText="Enviando..."
            busy={busy}
          />
        }
      >
        <Card title="Plantilla" action={help} className="grid gap-4 phone:grid-cols-2">
          <Field
            label="Nombre"
            required
            error={errors.name}
            hint={design ? 'No se puede cambiar' : 'Minúsculas, números y guiones bajos'}
            className="phone:col-span-2"
          >
            <Input
              maxLength={512}
              disabled={design !== undefined}
              placeholder="visita_confirmada"
              value={fields.name}
              onChange={event => change({ name: asName(event.target.value) })}
            />
          </Field>
          {(numeros.length !== 1 || errors.phone_number_id) && (
            <Field
              label="Número de WhatsApp"
              required
              error={errors.phone_number_id}
              hint={
                !numeros.length && (
                  <NothingToChoose
                    prop="numeros"
                    permission="conectar numeros whatsapp"
                    href={route('whatsapp.embedded-signup.index')}
                    linkText="Conecta el primero"
                  >
                    Todavía no hay números conectados.
                  </NothingToChoose>
                )
              }
            >
              <NativeSelect
                disabled={design !== undefined}
                placeholder={fields.phone_number_id ? undefined : 'Elige un número'}
                value={fields.phone_number_id}
                options={numeros.map(number => ({
                  value: number.phone_number_id,
                  label: `${numberTitle(number)} (${number.numero_telefono})`,
                }))}
                onChange={event => change({ phone_number_id: event.target.value })}
              />
            </Field>
          )}
          <Field label="Idioma" required error={errors.language}>
            <NativeSelect
              disabled={design !== undefined}
              value={fields.language}
              options={optionsOf(LANGUAGES)}
              onChange={event => change({ language: event.target.value })}
            />
          </Field>
          <Field label="Categoría" required error={errors.category}>
            <NativeSelect
              value={fields.category}
              options={optionsOf(CATEGORIES)}
              onChange={event => change({ category: event.target.value })}
            />
          </Field>
          <Field label="Formato" required>
            <NativeSelect
              value={format}
              options={FORMATS}
              onChange={event => chooseFormat(event.target.value)}
            />
          </Field>
        </Card>

        <Card title="Mensaje" className="flex flex-col gap-4">
          {format === 'message' && (
            <div className="grid gap-4 phone:grid-cols-2">
              <Field
                label="Encabezado"
                error={header.type === 'TEXT' ? undefined : errors.header}
                hint={header.type && header.type !== 'TEXT' ? 'El archivo se elige en cada envío' : undefined}
              >
                <NativeSelect
                  placeholder="Sin encabezado"
                  value={header.type}
                  options={HEADERS}
                  onChange={event => change({ header: { ...header, type: event.target.value } })}
                />
              </Field>
              {header.type === 'TEXT' && (
                <Field
                  label="Texto del encabezado"
                  required
                  error={errors.header}
                  hint={`${header.text.length}/${HEADER_TEXT_MAX_CHARS}`}
                >
                  <Input
                    maxLength={HEADER_TEXT_MAX_CHARS}
                    value={header.text}
                    onChange={event => change({ header: { ...header, text: event.target.value } })}
                  />
                </Field>
              )}
            </div>
          )}
          <TextWithVariables
            label="Texto"
            maxLength={BODY_MAX_CHARS}
            groups={variables}
            placeholder="Hola {{nombre_contacto}}, tu visita quedó confirmada."
            value={body}
            error={errors.body}
            onChange={body => change({ body })}
          />
          {format === 'message' && (
            <>
              <Field label="Pie" error={errors.footer} hint={`${fields.footer.length}/${FOOTER_MAX_CHARS}`}>
                <Input
                  maxLength={FOOTER_MAX_CHARS}
                  value={fields.footer}
                  onChange={event => change({ footer: event.target.value })}
                />
              </Field>
              <TemplateButtonEditor
                buttons={fields.buttons}
                errors={errors}
                path="buttons"
                codePlaceholder={codePlaceholder}
                onChange={buttons => change({ buttons })}
              />
            </>
          )}
        </Card>
        {format === 'carousel' && (
          <CarouselEditor
            variables={variables}
            cards={cards}
            errors={errors}
            codePlaceholder={codePlaceholder}
            onChange={next => change(now => ({ cards: next(now.cards) }))}
          />
        )}
      </FormCard>
      <aside className="xl:sticky xl:top-[calc(8.5rem+var(--banner))]">
        <Card title="Vista previa">
          <TemplatePreview template={{ ...designOf(fields), id: 0, variables: [] }} />
        </Card>
      </aside>
    </div>
  )
}
