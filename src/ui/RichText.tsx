import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'
import type { RichTextProps } from '@/ui/richText/Editor'

/**
 * A field for text with headings, lists, links, tables and pictures, as HTML. `SafeHtml` shows it.
 *
 * ```tsx
 * <Field label="Contenido" error={errors.contenido}>
 *   <RichText label="Contenido" value={fields.contenido} onChange={contenido => change({ contenido })}
 *     upload={file => storePicture(file)} onUploading={setUploading} />
 * </Field>
 * ```
 *
 * Keep the form's button off while `onUploading` says `true`: pictures are in the text only when they are stored.
 * `tools` and `menus` choose what can be done, `handle` writes at the cursor: `handle.current?.insert('{{nombre}}')`. Whole
 * e-mails, with nested tables and styles of their own, are written in as they look and keep all that nobody touched;
 * give `look="mail"` where mails are written.
 */
export const RichText = onDemand<RichTextProps>(
  () => import('@/ui/richText/Editor').then(({ Editor }) => Editor),
  () => <Loading />,
)
