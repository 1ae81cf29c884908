/*
 * Picks the icon, the colour and whether a preview is offered for a file, from its name and its
 * MIME type. `documentType` walks `TYPES` from the top and takes the first row that matches either
 * one, so the order of the rows matters.
 */
import { File, FileSpreadsheet, FileText, FileType, type LucideIcon, Presentation } from 'lucide-react'

type DocumentType = { icon: LucideIcon; color: string; canPreview: boolean }

const NONE: string[] = []
/**
 * Office MIME types for sheets and slides also contain 'document'; this keeps them out of the Word
 * row, which comes before theirs.
 */
const isOffice = (mime: string) => /spreadsheet|presentation/.test(mime)

/** The first that fits, by the name's ending or the kind that the channel names. */
const TYPES: [endings: string[], fits: (mime: string) => boolean, type: DocumentType][] = [
  [['pdf'], mime => mime.includes('pdf'), { icon: FileText, color: 'text-error', canPreview: true }],
  [
    ['doc', 'docx'],
    mime => mime.includes('word') || (mime.includes('document') && !isOffice(mime)),
    { icon: FileType, color: 'text-info', canPreview: false },
  ],
  [
    ['xls', 'xlsx'],
    mime => /excel|spreadsheet/.test(mime),
    { icon: FileSpreadsheet, color: 'text-success', canPreview: false },
  ],
  [
    ['ppt', 'pptx'],
    mime => /powerpoint|presentation/.test(mime),
    { icon: Presentation, color: 'text-warning', canPreview: false },
  ],
  [
    ['txt'],
    mime => mime.includes('text/plain'),
    { icon: FileText, color: 'text-muted-foreground', canPreview: true },
  ],
  [NONE, () => true, { icon: File, color: 'text-muted-foreground', canPreview: false }],
]

export function documentType(name: string, mimeType = ''): DocumentType {
  // 'BOLETA.PDF' gives 'pdf'. A name without a dot gives '', which no row lists, so the MIME type
  // decides.
  const ending = name.includes('.') ? name.split('.').at(-1)!.toLowerCase() : ''
  const mime = mimeType.toLowerCase()
  // The last row fits everything, so `find` cannot miss and the `!` holds. Keep that row last, or
  // the ones after it are never reached.
  return TYPES.find(([endings, fits]) => endings.includes(ending) || fits(mime))![2]
}
