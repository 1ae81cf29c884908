/*
 * Supplies sample attachments and a signature, drawn as SVG text in the code so that no image
 * files are needed. The attachments go through private storage each time they are asked for, and
 * their addresses are built from what the storage returns. The signature is instead encoded once,
 * when the module loads.
 */
import type { WhatsAppMediaItem } from '@/servicedesk/model/incident'
import { storePrivateBytes } from '../../core/storage'

/**
 * The viewBox has the same size as the picture, so coordinates in the body are pixels.
 */
const drawing = (body: string, width = 480, height = 360) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`

const TERMINAL = drawing(
  '<rect width="480" height="360" fill="#d8cfc2"/><rect x="150" y="40" width="180" height="290" rx="22" fill="#27303f"/><rect x="172" y="66" width="136" height="92" rx="6" fill="#8fb8a8"/><g fill="#55617a"><rect x="172" y="180" width="38" height="26" rx="5"/><rect x="221" y="180" width="38" height="26" rx="5"/><rect x="270" y="180" width="38" height="26" rx="5"/><rect x="172" y="218" width="38" height="26" rx="5"/><rect x="221" y="218" width="38" height="26" rx="5"/><rect x="270" y="218" width="38" height="26" rx="5"/></g><circle cx="318" cy="52" r="5" fill="#e23b3b"/>',
)

const SIGNATURE = drawing(
  '<path d="M24 96c22-40 44-72 52-60s-20 62-6 64 28-54 40-52-10 46 6 46 22-38 34-36 2 34 18 32 26-30 44-30 30 22 64 8" fill="none" stroke="#0f172a" stroke-width="3" stroke-linecap="round"/>',
  300,
  130,
)

/** What the merchant sent of a broken terminal: with a picture that got lost and a document without a name. */
export function demoMedia(): WhatsAppMediaItem[] {
  // Only this picture and the note have contents behind them. The names and sizes in the list are
  // written by hand and not measured from what is stored.
  const photo = `/storage/${storePrivateBytes(TERMINAL, 'incidentes', '.svg')}`
  const note = `/storage/${storePrivateBytes('Luz roja junto al cable. Reiniciamos dos veces.', 'incidentes', '.txt')}`
  return [
    { id: 1, tipo: 'image', url: photo, nombre: 'terminal.jpg', tamano: 84_213 },
    { id: 2, tipo: 'image', url: null, nombre: 'boleta.jpg', tamano: null },
    { id: 3, tipo: 'document', url: note, nombre: null, tamano: 1_310_720 },
    { id: 4, tipo: 'audio', url: null, nombre: 'audio-0412.ogg', tamano: 48_000 },
  ]
}

/** Within the page, so that it is there without a connection. */
export const DEMO_SIGNATURE = `data:image/svg+xml;base64,${Buffer.from(SIGNATURE).toString('base64')}`
