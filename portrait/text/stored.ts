import type { Mark, Node } from 'prosemirror-model';
import { readRecord } from '#/domain/json';
import { type Block, schema } from './schema';

/** The records of lines that nobody has edited: the editor keeps such nodes as they are. */
const untouched = new WeakMap<Node, Block>();

type Run = { mark: Mark; from: number; to: number; entry?: unknown };

/**
 * Any list of a block may say something about some of its words; its name doesn't matter. The mark leaves out where they stand:
 * otherwise a letter that somebody types there would change all the others.
 */
function runsOf(text: string, list: string, entries: unknown[]): Run[] {
  return entries.flatMap((entry) => {
    const { offset, length } = (entry ?? {}) as { offset?: unknown; length?: unknown };
    if (typeof offset !== 'number' || typeof length !== 'number') return [];
    const said = { ...(entry as object), offset: 0, length: 0 };
    const run = {
      mark: schema.mark('range', { list, entry: said }),
      from: offset,
      to: Math.min(offset + length, text.length),
      entry,
    };
    return offset >= 0 && run.from < run.to ? [run] : [];
  });
}

function readLine(block: Block) {
  const text = String(block.text ?? '');
  // The words lie in the node; their field keeps its place.
  const kept: Block = { ...block, text: '' };
  const runs: Run[] = [];
  for (const [list, entries] of Object.entries(block)) {
    if (!Array.isArray(entries)) continue;
    const found = runsOf(text, list, entries);
    const marking = found.map(({ entry }) => entry);
    kept[list] = entries.filter((entry) => !marking.includes(entry));
    runs.push(...found);
  }
  const edges = [...new Set([0, text.length, ...runs.flatMap(({ from, to }) => [from, to])])].sort((a, b) => a - b);
  const pieces = edges.slice(1).map((to, index) => {
    const from = edges[index] ?? 0;
    const marks = runs.filter((run) => run.from <= from && to <= run.to).map(({ mark }) => mark);
    return schema.text(text.slice(from, to), marks);
  });
  const line = schema.node('line', { block: kept }, pieces);
  untouched.set(line, block);
  return line;
}

function writeLine(line: Node): Block {
  const runs: Run[] = [];
  line.forEach((piece, from) => {
    const to = from + piece.nodeSize;
    for (const mark of piece.marks) {
      const begun = runs.find((run) => run.to === from && run.mark.eq(mark));
      if (begun) begun.to = to;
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

const writeBlock = (node: Node): Block => untouched.get(node) ?? (node.isAtom ? node.attrs.block : writeLine(node));

/** Whatever else may stand among the blocks is kept like a picture. */
const isLine = (block: Block | null) =>
  block != null && block.type !== 'atomic' && (block.text == null || typeof block.text === 'string');
const readBlock = (block: Block) => (isLine(block) ? readLine(block) : schema.node('medium', { block }));

const plainLine = (text: string) => readLine({ type: 'paragraph', text });
const isPlain = (blocks: Block[]) =>
  blocks.every((block) => block.type === 'paragraph' && Object.keys(block).every((name) => /^(type|text)$/.test(name)));

/** A stored text for the editor, and the way back. Texts come as they were typed, or as the JSON of rich text. */
export function readText(stored: string) {
  const read = readRecord(stored);
  const rich = Array.isArray(read) ? undefined : read;
  const blocks = Array.isArray(rich?.blocks) ? rich.blocks : [];
  const nodes = rich ? blocks.map(readBlock) : stored.split('\n').map(plainLine);
  // There is always a line to write on.
  if (!nodes[nodes.length - 1]?.isTextblock) nodes.push(plainLine(''));

  /** The page asks again and again, though nothing has changed. */
  let last: { doc: Node; text: string } | undefined;
  const write = (doc: Node) => {
    if (doc !== last?.doc) last = { doc, text: textOf(doc) };
    return last.text;
  };
  const textOf = (doc: Node) => {
    const written = doc.children.map(writeBlock);
    const plain = rich || !isPlain(written) ? undefined : written.map(({ text }) => text).join('\n');
    // What was typed may look like JSON itself, such as the interval [0,1].
    if (plain !== undefined && !readRecord(plain)) return plain;
    return JSON.stringify({ ...(rich ?? { entityMap: {} }), blocks: written });
  };
  return { doc: schema.node('doc', null, nodes), write };
}
