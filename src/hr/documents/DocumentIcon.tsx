/*
 * Picks a coloured icon by looking for words in a file's type, with a plain grey one for a missing
 * or unknown type.
 */
import { File, FileImage, FileSpreadsheet, FileText } from 'lucide-react'

/** The first that fits counts: spreadsheets often call themselves documents too. */
export function DocumentIcon({ type }: { type: string | null | undefined }) {
  const kind = type ?? ''
  if (kind.includes('pdf')) return <FileText className="size-5 text-error" aria-hidden />
  // The xlsx type, `application/vnd.openxmlformats-officedocument.spreadsheetml.sheet`, contains
  // "document" as well, so this test has to stay above that one.
  if (/spreadsheet|excel/.test(kind)) return <FileSpreadsheet className="size-5 text-success" aria-hidden />
  if (kind.includes('image')) return <FileImage className="size-5 text-info" aria-hidden />
  if (/word|document/.test(kind)) return <FileText className="size-5 text-info" aria-hidden />
  return <File className="size-5 text-muted-foreground" aria-hidden />
}
