/*
 * Wraps the rich text editor for e-mail bodies and adds a row of buttons that insert merge
 * variables. The text belongs to the parent and travels through `value` and `onChange`; the
 * buttons go around that path and reach the editor through a ref. The editor is mounted only when
 * it comes near the visible area, so the ref can be empty for a while.
 */
import { Braces } from 'lucide-react'
import { useRef } from 'react'
import { WhenInSight } from '@/messaging/campaigns/steps/WhenInSight'
import { campaignMergeVariables } from '@/messaging/model/campaigns'
import { Button } from '@/ui/Button'
import { RichText } from '@/ui/RichText'
import type { RichTextHandle } from '@/ui/richText/Editor'
import type { Tool, ToolMenu } from '@/ui/richText/tools'

/**
 * Each group is spread with `as const` to keep the names as literals; as plain strings they would
 * not fit `Tool[]`. The order is the order of the toolbar.
 */
const TOOLS: Tool[] = [
  ...(['undo', 'redo', '|', 'block', 'font', 'size', '|', 'bold', 'italic', 'underline', 'strike'] as const),
  ...(['|', 'color', 'ground', '|', 'left', 'center', 'right', '|', 'bullets', 'numbers'] as const),
  ...(['outdent', 'indent', '|', 'link', 'picture', 'table', '|'] as const),
  ...(['symbol', 'source', 'fullScreen', 'preview'] as const),
]
/**
 * Some tools are reachable from here alone, such as `search`, `clear`, `rule`, `date` and the row
 * and column tools. Removing one from a menu takes it away altogether.
 */
const MENUS: ToolMenu[] = [
  { label: 'Editar', tools: ['undo', 'redo', 'search'] },
  { label: 'Ver', tools: ['blocks', 'source', 'preview', 'fullScreen'] },
  { label: 'Insertar', tools: ['link', 'picture', 'symbol', 'rule', 'date'] },
  { label: 'Formato', tools: ['bold', 'italic', 'underline', 'strike', 'clear'] },
  { label: 'Herramientas', tools: ['search', 'source'] },
  { label: 'Tabla', tools: ['table', 'row', 'column', 'noTable'] },
]

type CampanaEmailEditorProps = {
  value?: string
  onChange?: (html: string) => void
  label?: string
  /**
   * Adds the star beside the label and checks nothing.
   */
  required?: boolean
  error?: string
  /** In pixels. */
  height?: number
  /**
   * Has to reach both the variable buttons and the editor, as the buttons sit outside it.
   */
  disabled?: boolean
}

/** The body of an e-mail, with what stands for each reader's own data. */
export function CampanaEmailEditor({
  value = '',
  onChange = () => {},
  label = 'Contenido del Email',
  required = false,
  error,
  height = 400,
  disabled,
}: CampanaEmailEditorProps) {
  // Null until the editor is mounted, so a variable button pressed before then does nothing. The
  // placeholder is 150 pixels taller than the editor's `height`: with 350 it keeps 500 free, which
  // limits how far the form jumps.
  const editor = useRef<RichTextHandle>(null)
  return (
    <div className="flex min-w-0 flex-col gap-2">
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        <span className="font-medium text-muted-foreground text-sm">
          {label}
          {required && <span className="text-error-ink"> *</span>}
        </span>
        <span className="flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs">
          <Braces className="size-3.5" aria-hidden /> Variables:
          {campaignMergeVariables.map(({ key, label, description }) => (
            <Button
              key={key}
              variant="outline"
              size="small"
              title={description}
              disabled={disabled}
              // The cursor stays where it is.
              onMouseDown={event => event.preventDefault()}
              onClick={() => editor.current?.insert(key)}
            >
              {label}
            </Button>
          ))}
        </span>
      </div>
      <WhenInSight height={height + 150}>
        <RichText
          label={label}
          value={value}
          onChange={onChange}
          tools={TOOLS}
          menus={MENUS}
          handle={editor}
          look="mail"
          height={height}
          counts
          disabled={disabled}
        />
      </WhenInSight>
      <p className="text-muted-foreground text-xs">
        Editor HTML completo. Usa las variables para personalizar cada email. El ancho máximo es 600px
        (estándar email).
      </p>
      {error && (
        <p role="alert" className="text-error-ink text-xs">
          {error}
        </p>
      )}
    </div>
  )
}
