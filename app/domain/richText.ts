type RichText = { blocks?: { text?: string }[] };

/** Long texts come as they were typed, or as the JSON of the web's editor. */
function readRichText(text: string): RichText | undefined {
  try {
    const read = JSON.parse(text);
    return read && typeof read === 'object' ? read : undefined;
  } catch {
    return undefined;
  }
}

/** The words of a text, a line for each paragraph; empty when there are none. */
export function translateRichText(text?: string | null) {
  const rich = text ? readRichText(text) : undefined;
  const plain = rich ? (rich.blocks ?? []).map((block) => `${block.text ?? ''}\n`).join('') : (text ?? '');
  return plain.trim() && plain;
}
