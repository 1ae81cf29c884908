/** The product goes by three names in its own texts; each stays where users know it. */
export const APP_NAME = 'Velora'
export const SENDER_NAME = 'Corvanta'
export const DEVICE_SETTINGS_NAME = 'KVR'
