import type { Mark, Node } from 'prosemirror-model';
import { parseJson } from '#/domain/json';
import { type Block, schema } from './schema';

/** The stored records of unedited lines: the editor keeps their node objects. */
const unedited = new WeakMap<Node, Block>();

type Run = { mark: Mark; from: number; to: number; entry?: unknown };

/**
 * The formatted ranges in a list of a block: any list may contain some, whatever its name. The mark has no offset and
 * length: otherwise each typed letter would change it.
 */
function runsOf(text: string, list: string, entries: unknown[]): Run[] {
  return entries.flatMap((entry) => {
    const { offset, length } = (entry ?? {}) as { offset?: unknown; length?: unknown };
    if (typeof offset !== 'number' || typeof length !== 'number') return [];
    const format = { ...(entry as object), offset: 0, length: 0 };
    const run = {
      mark: schema.mark('range', { list, entry: format }),
      from: offset,
      to: Math.min(offset + length, text.length),
      entry,
    };
    return offset >= 0 && run.from < run.to ? [run] : [];
  });
}

function readLine(block: Block) {
  const text = String(block.text ?? '');
  // The node contains the text; the field stays to keep the order of the fields.
  const record: Block = { ...block, text: '' };
  const runs: Run[] = [];
  for (const [list, entries] of Object.entries(block)) {
    if (!Array.isArray(entries)) continue;
    const found = runsOf(text, list, entries);
    const ranges = found.map(({ entry }) => entry);
    record[list] = entries.filter((entry) => !ranges.includes(entry));
    runs.push(...found);
  }
  const edges = [...new Set([0, text.length, ...runs.flatMap(({ from, to }) => [from, to])])].sort((a, b) => a - b);
  const pieces = edges.slice(1).map((to, index) => {
    const from = edges[index] ?? 0;
    const marks = runs.filter((run) => run.from <= from && to <= run.to).map(({ mark }) => mark);
    return schema.text(text.slice(from, to), marks);
  });
  const line = schema.node('line', { block: record }, pieces);
  unedited.set(line, block);
  return line;
}

function writeLine(line: Node): Block {
  const runs: Run[] = [];
  line.forEach((piece, from) => {
    const to = from + piece.nodeSize;
    for (const mark of piece.marks) {
      const previous = runs.find((run) => run.to === from && run.mark.eq(mark));
      if (previous) previous.to = to;
      else runs.push({ mark, from, to });
    }
  });
  const block: Block = { ...line.attrs.block, text: line.textContent };
  for (const { mark, from, to } of runs) {
    const { list, entry } = mark.attrs;
    const others = Array.isArray(block[list]) ? block[list] : [];
    block[list] = [...others, { ...entry, offset: from, length: to - from }];
  }
  return block;
}

const writeBlock = (node: Node): Block => unedited.get(node) ?? (node.isAtom ? node.attrs.block : writeLine(node));

/** Unknown kinds of blocks are kept unchanged, like a picture. */
const isLine = (block: Block | null) =>
  block != null && block.type !== 'atomic' && (block.text == null || typeof block.text === 'string');
const readBlock = (block: Block) => (isLine(block) ? readLine(block) : schema.node('medium', { block }));

const plainLine = (text: string) => readLine({ type: 'paragraph', text });
const isPlain = (blocks: Block[]) =>
  blocks.every((block) => block.type === 'paragraph' && Object.keys(block).every((name) => /^(type|text)$/.test(name)));

/** Parses a stored text, plain or the JSON of a rich text, for the editor; `write` converts the document back. */
export function readText(stored: string) {
  const read = parseJson(stored);
  const rich = Array.isArray(read) ? undefined : read;
  const blocks = Array.isArray(rich?.blocks) ? rich.blocks : [];
  const nodes = rich ? blocks.map(readBlock) : stored.split('\n').map(plainLine);
  // There is always a line for typing.
  if (!nodes[nodes.length - 1]?.isTextblock) nodes.push(plainLine(''));

  /** `write` is called often, mostly without changes. */
  let last: { doc: Node; text: string } | undefined;
  const write = (doc: Node) => {
    if (doc !== last?.doc) last = { doc, text: textOf(doc) };
    return last.text;
  };
  const textOf = (doc: Node) => {
    const written = doc.children.map(writeBlock);
    const plain = rich || !isPlain(written) ? undefined : written.map(({ text }) => text).join('\n');
    // Plain text may look like JSON, such as the interval [0,1].
    if (plain !== undefined && !parseJson(plain)) return plain;
    return JSON.stringify({ ...(rich ?? { entityMap: {} }), blocks: written });
  };
  return { doc: schema.node('doc', null, nodes), write };
}
