/*
 * Checks formatText by writing its stretches as one line and comparing that with the expected one.
 * A bar stands between stretches, so each row also fixes where the text is cut. The last test
 * looks at time instead of results, for texts made by repeating one unit.
 */
import { expect, it } from 'vitest'
import { formatText } from '@/messaging/gateway/message/formatText'
import { growth, IN_PROPORTION } from '@/test/growth'

/** `[bold:text]`, `<address>text`. */
const shown = (text: string) =>
  formatText(text)
    .map(({ text, marks, href }) => {
      // A link's target goes before its text, and the marks go around both, so a bold link reads
      // [bold:<href>text].
      const words = href ? `<${href}>${text}` : text
      return marks.length > 0 ? `[${marks.join('+')}:${words}]` : words
    })
    .join('|')

// Marks may nest or cross. In '*cruza _por* el medio_' only 'por' lies in both, so it becomes a
// stretch of its own. An empty pair or a lone sign stays as text.
it.each([
  ['hola *uno* _dos_ ~tres~ ```cuatro```', 'hola |[bold:uno]| |[italic:dos]| |[struck:tres]| |[mono:cuatro]'],
  ['nada entre ** y _ sola', 'nada entre ** y _ sola'],
  ['*muy _junto_ todo*', '[bold:muy ]|[bold+italic:junto]|[bold: todo]'],
  ['*cruza _por* el medio_', '[bold:cruza ]|[bold+italic:por]|[italic: el medio]'],
  ['<b>no</b> & *sí*', '<b>no</b> & |[bold:sí]'],
])('shows the marks of %s', (text, expected) => expect(shown(text)).toBe(expected))

// Signs within an address mark nothing. Mobiles come out with +56 whether or not it was typed,
// while longer runs of digits stay as they are. An underscore right after a number is accepted
// only where it ends a mark, as in '_912345678_'.
it.each([
  [
    've https://a.cl/guia_de_uso_2?x=*1 ya',
    've |<https://a.cl/guia_de_uso_2?x=*1>https://a.cl/guia_de_uso_2?x=*1| ya',
  ],
  ['*Mira https://a.cl/x.*', '[bold:Mira ]|[bold:<https://a.cl/x>https://a.cl/x]|[bold:.]'],
  ['https://a.cl/?de=ana@b.cl', '<https://a.cl/?de=ana@b.cl>https://a.cl/?de=ana@b.cl'],
  ['a juan_luis_soto@x-y.cl.', 'a |<mailto:juan_luis_soto@x-y.cl>juan_luis_soto@x-y.cl|.'],
  ['a@b c@ @d.cl a@b@c.cl', 'a@b c@ @d.cl a@|<mailto:b@c.cl>b@c.cl'],
  [
    'al 56 912345678 o al 912345678',
    'al |<tel:+56912345678>+56912345678| o al |<tel:+56912345678>+56912345678',
  ],
  ['56 912345678_ y *912345678*', '56 912345678_ y |[bold:<tel:+56912345678>+56912345678]'],
  ['_912345678_', '[italic:<tel:+56912345678>+56912345678]'],
  ['serie 4410912345678 y 9123456789', 'serie 4410912345678 y 9123456789'],
])('finds the addresses and numbers of %s', (text, expected) => expect(shown(text)).toBe(expected))

// Repeated, these units offer a possible start of a mark or address again and again. A search that
// ran on to the end from each of them would take time by the square of the length.
it.each(['*', '_', '@a ', 'a.', 'a@', '`', 'https://a '])(
  'takes its time in proportion to a text of %j',
  unit => expect(growth(formatText, unit)).toBeLessThan(IN_PROPORTION),
)
