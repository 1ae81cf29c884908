const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** Texts of templates and tickets, ready to stand between tags or in an attribute. */
export const escaparHtml = (value: unknown): string =>
  String(value ?? '').replace(/[&<>"]/g, sign => ENTITIES[sign]!)

/**
 * A colour or width for a style, if it is one. Anything that could end the attribute, or load something for everybody
 * who opens the page, counts as missing.
 */
export function styleValue(value: unknown): string | undefined {
  const text = typeof value === 'number' ? String(value) : value
  return typeof text === 'string' && text.trim() && /^[\w #(),.%-]+$/.test(text) ? text : undefined
}

export function sizeValue(value: unknown, fallback: number): number {
  const size = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof size === 'number' && Number.isFinite(size) ? size : fallback
}
