import { readRecord } from './json';

type RichText = { blocks?: { text?: string }[] };

/**
 * The words of a text, a line for each paragraph; empty when there are none.
 * Long texts come as they were typed, or as the JSON of the web's editor.
 */
export function translateRichText(text?: string | null) {
  const rich: RichText | undefined = readRecord(text);
  const plain = rich ? (rich.blocks ?? []).map((block) => `${block.text ?? ''}\n`).join('') : (text ?? '');
  return plain.trim() && plain;
}
