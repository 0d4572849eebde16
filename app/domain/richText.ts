import { parseJson } from './json';
import { list, record, text as words } from './read';

const Blocks = list(record({}, { type: words, text: words }));
/** Parses text from the web editor. Users can also type JSON, so its fields can't be trusted. */
function readRichText(text?: string | null) {
  const rich = parseJson(text);
  return rich && { blocks: Blocks(rich.blocks) ?? [], entityMap: rich.entityMap };
}

/**
 * The plain text, with one line per paragraph; empty if it is blank. Texts are stored either as typed, or as the JSON
 * of the web editor.
 */
export function translateRichText(text?: string | null) {
  const rich = readRichText(text);
  const plain = rich ? rich.blocks.map((block) => `${block.text ?? ''}\n`).join('') : (text ?? '');
  return plain.trim() && plain;
}

/** Whether a text has any visible content: words, or an embedded picture or formula. */
export function hasValuableContent(text?: string | null) {
  const rich = readRichText(text);
  if (!rich) return Boolean(text?.trim());
  if (!rich.blocks.length) return Object.keys(rich.entityMap ?? {}).length > 0;
  return rich.blocks.some((block) => block.type === 'atomic' || Boolean(block.text?.trim()));
}

type Medium = { type: 'IMAGE'; src: string } | { type: 'VIDEO' | 'MINDMAP' };
type Embedded = { type?: string; data?: { type?: string; src?: string } };

/** The pictures, films and mind maps in a text, in their order. */
export function translateRichImages(text?: string | null): Medium[] {
  const blocks = parseJson(text)?.blocks;
  return (Array.isArray(blocks) ? blocks : []).flatMap((block: Embedded | null): Medium[] => {
    const { type, src } = (block?.type === 'atomic' && block.data) || {};
    if (type === 'IMAGE' && typeof src === 'string') return [{ type, src }];
    return type === 'VIDEO' || type === 'MINDMAP' ? [{ type }] : [];
  });
}
