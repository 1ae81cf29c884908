import { useEffect, useEffectEvent } from 'react'
import { SCAN_BOX } from '@/lib/device/barcode/frames'
import type { BarcodeScanner, OnDetected } from '@/lib/device/useBarcodeScanner'

type LiveScanViewProps = { scanner: BarcodeScanner; onDetected: OnDetected }

/** The camera with a frame for the code. It reads as long as it is on the page, and hides when there is no camera. */
export function LiveScanView({ scanner, onDetected }: LiveScanViewProps) {
  const { containerId, isScanning, startStreamScanning, stopScanning } = scanner
  const detected = useEffectEvent<OnDetected>(onDetected)

  useEffect(() => {
    void startStreamScanning((...read) => detected(...read))
    return stopScanning
  }, [startStreamScanning, stopScanning])

  return (
    <div
      hidden={!isScanning}
      className="relative aspect-4/3 w-full overflow-hidden rounded-md bg-slate-950 max-phone:aspect-auto max-phone:h-[50dvh]"
    >
      <div id={containerId} className="size-full" />
      <div
        className="absolute inset-0 m-auto rounded-md border-2 border-white shadow-[0_0_0_100vmax_rgb(2_6_23/0.45)]"
        style={{ width: `${SCAN_BOX.width * 100}%`, height: `${SCAN_BOX.height * 100}%` }}
        aria-hidden
      />
    </div>
  )
}
