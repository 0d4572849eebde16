import { type DOMOutputSpec, Schema } from 'prosemirror-model';

/** A stored paragraph, picture or video. The editor reads its type and text, and keeps all other fields. */
export type Block = Record<string, unknown>;

const MEDIA_LABELS: Record<string, string> = { VIDEO: '视频', MINDMAP: '思维导图' };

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
  const attributes = { 'data-block': JSON.stringify(block) };
  const src = pictureOf(block);
  if (src !== undefined) return ['figure', attributes, ['img', { src, alt: '图片' }]];
  return ['figure', { ...attributes, class: 'other' }, MEDIA_LABELS[String(mediumOf(block).type)] ?? '附件'];
}

export const isHeading = ({ type }: Block) => String(type).startsWith('header');
const paragraph = { type: 'paragraph' };

/** Nodes and marks carry their whole stored record, so that unknown fields are not lost. */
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
      // Typing would replace a selected picture.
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
    /** The format of a part of a line, such as bold or a link. `list` is the field of the record that contains it. */
    range: {
      attrs: { list: {}, entry: {} },
      // Ranges may overlap.
      excludes: '',
      toDOM: ({ attrs }) => ['span', { 'data-range': JSON.stringify(attrs) }, 0],
      parseDOM: [{ tag: '[data-range]', getAttrs: readAttribute('data-range') }],
    },
  },
});
