import { useEffect, useState } from 'react'

/** An address under which the page can show a file that it holds: `<img src={useObjectUrl(photo)} />`. */
export function useObjectUrl(file: Blob | null | undefined): string | undefined {
  const [shown, setShown] = useState<{ file: Blob; url: string }>()
  useEffect(() => {
    if (!file) return
    const url = URL.createObjectURL(file)
    setShown({ file, url })
    return () => URL.revokeObjectURL(url)
  }, [file])
  // The address of the file before is revoked already.
  return shown?.file === file ? shown?.url : undefined
}
