import type { GatewayFileKind } from '@/messaging/model/messageKinds'

export const MOST_BYTES = 10 * 1024 * 1024

/** What the gateway takes a file for, by its MIME type; nothing for one that it doesn't take. */
export function fileKind(type: string): GatewayFileKind | undefined {
  if (type.startsWith('image/')) return 'imagen'
  if (type.startsWith('audio/')) return 'audio'
  return type === 'application/pdf' || /document|spreadsheet|text\//.test(type) ? 'documento' : undefined
}
