import { type DOMOutputSpec, Schema } from 'prosemirror-model';

/** One paragraph, picture or film as the school stores it. Its kind and its words are known; the rest is kept. */
export type Block = Record<string, unknown>;

const MEDIA: Record<string, string> = { VIDEO: '视频', MINDMAP: '思维导图' };

const readAttribute = (name: string) => (element: HTMLElement) => {
  try {
    return JSON.parse(element.getAttribute(name) ?? '') as Record<string, unknown>;
  } catch {
    return false;
  }
};

const mediumOf = (block: Block | null) => (block?.data ?? {}) as { type?: unknown; src?: unknown };

/** The address of a picture. Other media are shown by name. */
export function pictureOf(block: Block) {
  const { type, src } = mediumOf(block);
  return type === 'IMAGE' && typeof src === 'string' ? src : undefined;
}

function drawMedium(block: Block): DOMOutputSpec {
  const kept = { 'data-block': JSON.stringify(block) };
  const src = pictureOf(block);
  if (src !== undefined) return ['figure', kept, ['img', { src, alt: '图片' }]];
  return ['figure', { ...kept, class: 'other' }, MEDIA[String(mediumOf(block).type)] ?? '附件'];
}

export const isHeading = ({ type }: Block) => String(type).startsWith('header');
const paragraph = { type: 'paragraph' };

/** Every node carries its whole record along, and every mark too: what the editor doesn't know is not lost. */
export const schema = new Schema({
  nodes: {
    doc: { content: 'block+' },
    line: {
      group: 'block',
      content: 'text*',
      whitespace: 'pre',
      attrs: { block: { default: paragraph } },
      toDOM: ({ attrs }) => [
        isHeading(attrs.block) ? 'h2' : 'p',
        { 'data-type': String(attrs.block.type ?? 'paragraph') },
        0,
      ],
      parseDOM: [
        { tag: '[data-type]', getAttrs: (element) => ({ block: { type: element.getAttribute('data-type') } }) },
        { tag: 'h1,h2,h3', attrs: { block: { type: 'header-one' } } },
        { tag: 'p' },
      ],
    },
    medium: {
      group: 'block',
      atom: true,
      // Otherwise the next letter typed would take its place.
      selectable: false,
      attrs: { block: {} },
      toDOM: ({ attrs }) => drawMedium(attrs.block),
      parseDOM: [
        {
          tag: 'figure[data-block]',
          getAttrs: (element) => {
            const block = readAttribute('data-block')(element);
            return block && { block };
          },
        },
      ],
    },
    text: {},
  },
  marks: {
    /** Something said of a few words: that they are bold, or link somewhere. `list` is where the record says it. */
    range: {
      attrs: { list: {}, entry: {} },
      // They may overlap.
      excludes: '',
      toDOM: ({ attrs }) => ['span', { 'data-range': JSON.stringify(attrs) }, 0],
      parseDOM: [{ tag: '[data-range]', getAttrs: readAttribute('data-range') }],
    },
  },
});
