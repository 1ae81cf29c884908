/*
 * Defines which HTML the editor can represent. `TextPaper` edits with this list and `holds`
 * converts through it to see what would be lost, so a change here affects both. Whatever no
 * extension knows is dropped when HTML is read.
 */
import { Extension, mergeAttributes, Node } from '@tiptap/core'
import { Image } from '@tiptap/extension-image'
import { TableKit } from '@tiptap/extension-table'
import { TextAlign } from '@tiptap/extension-text-align'
import { TextStyleKit } from '@tiptap/extension-text-style'
import { Selection } from '@tiptap/extensions'
import { StarterKit } from '@tiptap/starter-kit'
import { linkAddress } from '@/ui/richText/linkAddress'
import { videoAddress } from '@/ui/richText/videos'

/** A place that links lead to. */
const Anchor = Node.create({
  name: 'anchor',
  group: 'inline',
  inline: true,
  atom: true,
  addAttributes: () => ({ id: {} }),
  // Only anchors without `href` match, so a link that has an id stays a link. The priority is
  // above the default of 50, so this rule is tried before ordinary ones.
  parseHTML: () => [{ tag: 'a[id]:not([href])', priority: 60 }],
  renderHTML: ({ HTMLAttributes }) => ['a', HTMLAttributes],
})

/** Cells keep the look that they were given. */
const CellStyle = Extension.create({
  name: 'cellStyle',
  addGlobalAttributes: () => [
    {
      types: ['tableCell', 'tableHeader'],
      attributes: { style: { default: null, parseHTML: cell => cell.getAttribute('style') } },
    },
  ],
})

/** How a list counts, or what stands before its lines. */
const ListStyle = Extension.create({
  name: 'listStyle',
  addGlobalAttributes: () => [
    {
      types: ['bulletList', 'orderedList'],
      attributes: {
        listStyle: {
          default: null,
          // A list without this style gives an empty string, which becomes null, and then
          // `renderHTML` adds nothing.
          parseHTML: list => list.style.listStyleType || null,
          renderHTML: ({ listStyle }) => (listStyle ? { style: `list-style-type: ${listStyle}` } : {}),
        },
      },
    },
  ],
})

const Video = Node.create({
  name: 'video',
  group: 'block',
  atom: true,
  // A frame without sizes gets these, the same that `AddressRow` writes.
  addAttributes: () => ({ src: {}, width: { default: 560 }, height: { default: 315 } }),
  // In `getAttrs` false rejects the frame, while null accepts it with the attributes declared
  // above.
  parseHTML: () => [
    { tag: 'iframe[src]', getAttrs: frame => videoAddress(frame.getAttribute('src')) !== null && null },
  ],
  renderHTML: ({ HTMLAttributes }) => [
    'iframe',
    mergeAttributes(HTMLAttributes, {
      allowfullscreen: 'true',
      referrerpolicy: 'strict-origin-when-cross-origin',
    }),
  ],
})

export const EXTENSIONS = [
  StarterKit.configure({
    heading: { levels: [1, 2, 3, 4] },
    link: {
      openOnClick: false,
      defaultProtocol: 'https',
      // The same reader as in the row for links, so pasted and typed addresses meet one rule.
      isAllowedUri: address => linkAddress(address) !== null,
    },
  }),
  Image.configure({
    resize: {
      enabled: true,
      directions: ['bottom-left', 'bottom-right'],
      minWidth: 32,
      minHeight: 16,
      alwaysPreserveAspectRatio: true,
    },
  }),
  TableKit,
  TextStyleKit,
  TextAlign.configure({ types: ['heading', 'paragraph'] }),
  // What is chosen stays in sight while an address or a word is typed elsewhere.
  Selection.configure({ className: 'chosen-text' }),
  Anchor,
  CellStyle,
  ListStyle,
  Video,
]
