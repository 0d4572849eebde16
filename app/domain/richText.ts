import { readRecord } from './json';

type RichText = { blocks?: { type?: string; text?: string }[]; entityMap?: object };

/**
 * The words of a text, a line for each paragraph; empty when there are none.
 * Long texts come as they were typed, or as the JSON of the web's editor.
 */
export function translateRichText(text?: string | null) {
  const rich: RichText | undefined = readRecord(text);
  const plain = rich ? (rich.blocks ?? []).map((block) => `${block.text ?? ''}\n`).join('') : (text ?? '');
  return plain.trim() && plain;
}

/** Whether there is anything to see in a text: words, or a picture or formula that stands between them. */
export function hasValuableContent(text?: string | null) {
  const rich: RichText | undefined = readRecord(text);
  if (!rich) return Boolean(text?.trim());
  if (!rich.blocks?.length) return Object.keys(rich.entityMap ?? {}).length > 0;
  return rich.blocks.some((block) => block.type === 'atomic' || Boolean(block.text?.trim()));
}
