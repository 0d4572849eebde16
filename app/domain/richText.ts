import { readRecord } from './json';
import { list, record, text as words } from './read';

const Blocks = list(record({}, { type: words, text: words }));
/** What the web's editor has written. People may type such texts too, with anything in them. */
function readRichText(text?: string | null) {
  const rich = readRecord(text);
  return rich && { blocks: Blocks(rich.blocks) ?? [], entityMap: rich.entityMap };
}

/**
 * The words of a text, a line for each paragraph; empty when there are none.
 * Long texts come as they were typed, or as the JSON of the web's editor.
 */
export function translateRichText(text?: string | null) {
  const rich = readRichText(text);
  const plain = rich ? rich.blocks.map((block) => `${block.text ?? ''}\n`).join('') : (text ?? '');
  return plain.trim() && plain;
}

/** Whether there is anything to see in a text: words, or a picture or formula that stands between them. */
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
  const blocks = readRecord(text)?.blocks;
  return (Array.isArray(blocks) ? blocks : []).flatMap((block: Embedded | null): Medium[] => {
    const { type, src } = (block?.type === 'atomic' && block.data) || {};
    if (type === 'IMAGE' && typeof src === 'string') return [{ type, src }];
    return type === 'VIDEO' || type === 'MINDMAP' ? [{ type }] : [];
  });
}
