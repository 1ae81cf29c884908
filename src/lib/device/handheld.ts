const HANDHELD = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i

/** A phone or tablet by its own account. Layouts go by width instead: see `useDeviceDetection`. */
export const isHandheld = () => HANDHELD.test(navigator.userAgent)
