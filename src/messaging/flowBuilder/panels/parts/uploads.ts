import { useEffect } from 'react'

let running = 0

/** Of a panel whose file is on its way: it ends with the panel, so whoever leaves is asked. */
export function useRunningUpload(isRunning: boolean): void {
  useEffect(() => {
    if (!isRunning) return
    running++
    return () => {
      running--
    }
  }, [isRunning])
}

export const isUploading = (): boolean => running > 0
