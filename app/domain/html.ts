import { type Markup, parseHtml } from '#/platform/markup';

/** A piece of text in one style. */
export type Run = {
  text: string;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  color?: string;
  /** the link's target; not validated */
  href?: string;
};
type Style = {
  heading?: boolean;
  align?: 'center' | 'right';
  /** number of lists around it */
  indent: number;
};
type Block = ({ kind: 'text'; runs: Run[]; marker?: string } & Style) | { kind: 'picture'; address: string };

type Look = Omit<Run, 'text'>;
type BlockContext = Style & {
  /** of a list entry: shown before its first line only */
  marker?: { text?: string };
  nextMarker?: () => string;
};

/** Dropped with all their content. */
const DROPPED = /^(script|style|iframe|object|embed|template|head|svg|math|select|textarea|button|noscript)$/;
const BLOCKS = /^(p|div|h[1-6]|ul|ol|li|blockquote|pre|table|tr|section|article)$/;
const PICTURE_URL = /^(https?:\/\/|data:image\/(png|jpe?g|gif|webp);base64,)/i;
const COLOR = /(?:^|;)\s*color:\s*(#[\da-f]{3,6}|rgb\([\d\s,]+\)|[a-z]+)\s*(?:;|$)/i;
const ALIGN = /text-align:\s*(center|right)/;

/** Editors write URLs without a scheme, and with spaces around them. */
const normalizeUrl = (address = '') => address.trim().replace(/^\/\//, 'https://');

const lookOf = (tag: string, { style = '', href }: Record<string, string>): Look => ({
  ...(/^(b|strong|th)$/.test(tag) && { bold: true }),
  ...(/^(i|em)$/.test(tag) && { italic: true }),
  ...(/^(u|ins)$/.test(tag) && { underline: true }),
  ...(COLOR.test(style) && { color: COLOR.exec(style)?.[1] }),
  ...(tag === 'a' && href && { href: normalizeUrl(href) }),
});

function placeIn(tag: string, { style = '' }: Record<string, string>, outside: BlockContext): BlockContext {
  const place = { ...outside };
  if (/^h\d/.test(tag)) place.heading = true;
  if (tag === 'li') place.marker = { text: outside.nextMarker?.() };
  if (tag === 'ul' || tag === 'ol') {
    let number = 0;
    place.indent++;
    place.nextMarker = () => (tag === 'ol' ? `${++number}.` : '•');
  }
  const align = ALIGN.exec(style)?.[1];
  if (align) place.align = align as Style['align'];
  return place;
}

/**
 * Parses untrusted HTML into blocks of text and pictures. Only known tags and styles are kept, so no script can run.
 */
export function readHtml(html: string): Block[] {
  const blocks: Block[] = [];
  let runs: Run[] = [];

  const endBlock = ({ marker, nextMarker, ...style }: BlockContext) => {
    if (runs.some(({ text }) => text.trim())) {
      blocks.push({ kind: 'text', runs, ...(marker?.text && { marker: marker.text }), ...style });
      if (marker) marker.text = undefined;
    }
    runs = [];
  };

  const read = (nodes: Markup[], look: Look, place: BlockContext) => {
    for (const node of nodes) {
      if ('text' in node) {
        // Whitespace collapses into one space, and disappears at the start of a line.
        const text = node.text.replace(/[ \t\r\n\f]+/g, ' ');
        const atStart = !runs.length || runs.at(-1)?.text === '\n';
        const shown = atStart ? text.replace(/^ /, '') : text;
        if (shown) runs.push({ text: shown, ...look });
        continue;
      }
      const { tag, attributes, inside: children } = node;
      if (DROPPED.test(tag)) continue;
      const inner = { ...look, ...lookOf(tag, attributes) };
      if (tag === 'br') {
        runs.push({ text: '\n' });
      } else if (tag === 'img') {
        const address = normalizeUrl(attributes.src);
        if (!PICTURE_URL.test(address)) continue;
        endBlock(place);
        blocks.push({ kind: 'picture', address });
      } else if (BLOCKS.test(tag)) {
        endBlock(place);
        const inside = placeIn(tag, attributes, place);
        read(children, inner, inside);
        endBlock(inside);
      } else {
        read(children, inner, place);
        if (tag === 'td' || tag === 'th') runs.push({ text: '  ' });
      }
    }
  };

  read(parseHtml(html), {}, { indent: 0 });
  endBlock({ indent: 0 });
  return blocks;
}
