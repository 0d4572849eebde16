import { type Change, changesBetween, markAdded } from './diff';
import type { FilledForm } from './evaluation';
import { isEqual, isRecord, parseJson } from './json';
import type { AnswerItem, Question } from './questions';
import { translateRichText } from './richText';

/** A text, a question set, or the fields of a form. A form has only one writer, who may use two devices. */
export type Content = string | Question[] | { [field: string]: unknown };

/* Lists: letters, questions, or answers to choose from */

/**
 * What a later version did to a list. `current` holds each entry as it is now, or undefined if it was removed;
 * `inserted` holds the new entries by the index before which they stand.
 */
function editsOf<T>(before: T[], now: T[], changes: Change[]) {
  const current: (T | undefined)[] = [];
  const inserted = new Map<number, T[]>();
  let next = 0;
  for (const { from, to, start, end } of [...changes, { from: before.length, to: 0, start: 0, end: 0 }]) {
    while (current.length < from) current.push(now[next++]);
    if (end > start) inserted.set(from, [...(inserted.get(from) ?? []), ...now.slice(start, end)]);
    while (current.length < to) current.push(undefined);
    next = end;
  }
  return { current, inserted };
}
type Edits<T> = ReturnType<typeof editsOf<T>>;

type Rules<T> = {
  /** merges one entry, or returns undefined to remove it; either side may have changed or removed it */
  join: (entry: T, mine: T | undefined, theirs: T | undefined, place: number) => T | undefined;
  /** merges what both sides have inserted at the same place */
  mergeInserted?: (mine: T[], theirs: T[], place: number) => T[];
};

/** Applies the edits of both sides: insertions stay behind the entry that they followed, and removals hold. */
function mergeEdits<T>(before: T[], mine: Edits<T>, theirs: Edits<T>, { join, mergeInserted }: Rules<T>) {
  const merged: T[] = [];
  for (let place = 0; place <= before.length; place++) {
    const [my = [], their = []] = [mine.inserted.get(place), theirs.inserted.get(place)];
    const both =
      my.length && their.length ? (mergeInserted?.(my, their, place) ?? [...their, ...my]) : [...their, ...my];
    for (const entry of both) merged.push(entry);
    if (place === before.length) break;
    const entry = join(before[place] as T, mine.current[place], theirs.current[place], place);
    if (entry !== undefined) merged.push(entry);
  }
  return merged;
}

/*
 * Texts: plain ones, or the JSON of rich text. Both are read as one flat list of letters, in which the start of each
 * line is a letter, too.
 */

/** `format` is JSON: the marks on a letter, or the type and other fields of a line. */
type Letter = { key: string; format: string };
/** Doubled, since a paragraph may itself contain line breaks. */
const LINE = '\n\n';
const isLine = ({ key }: Letter) => key.startsWith(LINE);
const plainLine: Letter = { key: LINE, format: '{"type":"paragraph","text":""}' };

/** Splits into grapheme clusters: a flag or a family emoji is one letter, though it takes several characters. */
const GRAPHEMES =
  /[\u{1f1e6}-\u{1f1ff}]{2}|.(?:[\u0300-\u036f\u20e3\ufe00-\ufe0f\u{1f3fb}-\u{1f3ff}\u{e0020}-\u{e007f}]|\u200d.)*/gsu;
const MULTI_CHARACTER = /[\u0300-\u036f\u20e3\ufe00-\ufe0f\ud800-\udfff]/;
const splitGraphemes = (text: string) => (MULTI_CHARACTER.test(text) ? (text.match(GRAPHEMES) ?? []) : text.split(''));

type Mark = { offset: number; length: number };
const isMark = (entry: unknown): entry is Mark =>
  isRecord(entry) && typeof entry.offset === 'number' && typeof entry.length === 'number';

/** Reads a line and its letters, each with its marks. Marks may stand in any of the line's lists. */
function readLine(block: unknown): Letter[] {
  // Pictures, and blocks that can't be read, are kept whole as a single letter.
  if (!isRecord(block) || block.type === 'atomic' || typeof block.text !== 'string')
    return [{ key: LINE + JSON.stringify(block), format: '' }];
  const { text } = block;
  const fields: Record<string, unknown> = { ...block, text: '' };
  const marks: [list: string, mark: Mark][] = [];
  for (const [list, entries] of Object.entries(fields)) {
    if (!Array.isArray(entries)) continue;
    fields[list] = entries.filter((entry) => !isMark(entry));
    marks.push(...entries.filter(isMark).map((mark): [string, Mark] => [list, mark]));
  }
  let offset = 0;
  const letters = splitGraphemes(text).map((key) => {
    const at = offset;
    offset += key.length;
    const on = marks.filter(([, mark]) => mark.offset <= at && at < mark.offset + mark.length);
    const looks = on.map(([list, mark]) => [list, { ...mark, offset: 0, length: 0 }]);
    return { key, format: looks.length ? JSON.stringify(looks) : '' };
  });
  return [{ key: LINE, format: JSON.stringify(fields) }, ...letters];
}

function writeLine({ key, format }: Letter, letters: Letter[]): unknown {
  if (key !== LINE) return JSON.parse(key);
  const fields: Record<string, unknown> = JSON.parse(format);
  let text = '';
  for (const letter of letters) {
    const marks: [string, Mark][] = letter.format ? JSON.parse(letter.format) : [];
    for (const [list, mark] of marks) {
      const entries = Array.isArray(fields[list]) ? fields[list] : [];
      fields[list] = entries;
      const isBegun = (entry: unknown) =>
        isMark(entry) &&
        entry.offset + entry.length === text.length &&
        isEqual({ ...entry, offset: 0, length: 0 }, mark);
      const begun = entries.find(isBegun);
      if (begun) begun.length += letter.key.length;
      else entries.push({ ...mark, offset: text.length, length: letter.key.length });
    }
    text += letter.key;
  }
  return { ...fields, text };
}

function readLines(text: string) {
  const read = parseJson(text);
  const rich = isRecord(read) ? read : undefined;
  const blocks: unknown[] = Array.isArray(rich?.blocks) ? rich.blocks : [];
  return { rich, lines: rich ? blocks : text.split('\n').map((line) => ({ type: 'paragraph', text: line })) };
}

/**
 * Reads several versions of a text. In a long text most lines are the same in all of them, so only the lines between
 * are read letter by letter.
 */
function readLetters(versions: string[]) {
  const texts = versions.map(readLines);
  const least = Math.min(...texts.map(({ lines }) => lines.length));
  const isShared = (place: number) => texts.every(({ lines }) => isEqual(lines.at(place), texts[0]?.lines.at(place)));
  let [above, below] = [0, 0];
  while (above < least && isShared(above)) above++;
  while (below < least - above && isShared(-1 - below)) below++;
  // One shared line on each side is read, too, since the diff needs it to see where a line ends.
  const [start, end] = [Math.max(0, above - 1), Math.max(0, below - 1)];
  return texts.map(({ rich, lines }) => {
    const [first, last] = [lines.slice(0, start), lines.slice(lines.length - end)];
    return { rich, first, last, letters: lines.slice(start, lines.length - end).flatMap(readLine) };
  });
}
type Letters = ReturnType<typeof readLetters>[number];

function writeLetters({ letters, first, last, rich }: Letters) {
  const starts = letters.flatMap((letter, place) => (isLine(letter) ? [place] : []));
  const changed = starts.map((start, index) =>
    writeLine(letters[start] as Letter, letters.slice(start + 1, starts[index + 1])),
  );
  const blocks = [...first, ...changed, ...last];
  if (rich) return JSON.stringify({ ...rich, blocks });
  return blocks.map((block) => (block as { text: string }).text).join('\n');
}

const keysOf = (letters: Letter[]) => letters.map(({ key }) => key);

/**
 * Three-way merge of two versions that were both made from `before`. `steps` are earlier versions that differ only by
 * what this user has typed lately: with them, words that are still being typed stay together.
 */
export type Merge<T> = (before: T, mine: T, theirs: T, steps?: T[]) => T;

/** Keeps what both have typed, and nothing twice. */
export const mergeTexts = (before = '', mine = '', theirs = '', steps: string[] = []): string => {
  if (mine === before || mine === theirs) return theirs;
  if (theirs === before) return mine;
  const [was, my, their, ...earlier] = readLetters([before, mine, theirs, ...steps]) as [Letters, Letters, Letters];
  const { letters } = was;
  const own = markAdded(
    keysOf(letters),
    earlier.map((step: Letters) => keysOf(step.letters)),
  );
  const editsIn = (now: Letter[]) => editsOf(letters, now, changesBetween(keysOf(letters), keysOf(now)));
  const bothEdits = [editsIn(my.letters), editsIn(their.letters)] as const;
  const isStill = (place: number) => bothEdits.every(({ current }) => current[place]);

  /** Whether a removed paragraph has new words of the other side, which then keep it as a paragraph of their own. */
  const hasNewWords = (line: number) => {
    let place = line + 1;
    for (; place < letters.length && !isLine(letters[place] as Letter); place++) if (isStill(place)) return false;
    for (let at = line + 1; at <= place; at++)
      if (
        bothEdits.some(({ current, inserted }) => current[line] && inserted.get(at)?.some((letter) => !isLine(letter)))
      )
        return true;
    return false;
  };
  const join = (letter: Letter, own: Letter | undefined, other: Letter | undefined, place: number) => {
    if (own && other) return own.format === letter.format ? other : own;
    return isLine(letter) && letter.key === LINE && hasNewWords(place) ? letter : undefined;
  };
  const mergeInserted = (mine: Letter[], other: Letter[], place: number) => {
    const isMineFirst = own[place - 1];
    const [first, second] = isMineFirst ? [mine, other] : [other, mine];
    if (isEqual(mine, other)) return mine;
    // Text that continues a line goes before new lines.
    const split = (inserted: Letter[]) => {
      const line = inserted.findIndex(isLine);
      const end = line < 0 ? inserted.length : line;
      return [inserted.slice(0, end), inserted.slice(end)] as const;
    };
    const [[head, tail], [nextHead, nextTail]] = [split(first), split(second)];
    const isEmpty = place > 0 && isLine(letters[place - 1] as Letter) && isLine(letters[place] ?? plainLine);
    const between = isEmpty && head.length && nextHead.length ? [plainLine] : [];
    return [...head, ...between, ...nextHead, ...tail, ...nextTail];
  };
  const merged = mergeEdits(letters, ...bothEdits, { join, mergeInserted });
  if (merged[0] && !isLine(merged[0])) merged.unshift(plainLine);
  if (!my.rich && !their.rich) return writeLetters({ ...was, letters: merged, rich: undefined });
  const [entities, myEntities, theirEntities] = [was, my, their].map(({ rich }) => Object(rich?.entityMap));
  const entityMap = mergeFields(entities, myEntities, theirEntities);
  const rich = { ...mergeFields(was.rich ?? {}, my.rich ?? {}, their.rich ?? {}), entityMap };
  return writeLetters({ ...was, letters: merged, rich });
};

/* Records: questions and forms */

/** Merges field by field. Where both have changed one, `join` decides, or else `mine` wins. */
export function mergeFields<T extends object>(
  before: T,
  mine: T,
  theirs: T,
  join: (name: string, before: unknown, mine: unknown, theirs: unknown) => unknown = (_, __, own) => own,
): T {
  const names = Object.keys({ ...theirs, ...mine }) as (keyof T & string)[];
  const field = (name: keyof T & string) => {
    const [was, my, their] = [before[name], mine[name], theirs[name]];
    if (isEqual(my, was) || isEqual(my, their)) return their;
    return isEqual(their, was) ? my : join(name, was, my, their);
  };
  return Object.fromEntries(
    names.flatMap((name) => {
      const value = field(name);
      return value === undefined ? [] : [[name, value]];
    }),
  ) as T;
}

type Join<T> = (before: T, mine: T, theirs: T) => T;
type Joins<Form> = { [Name in keyof Form]?: Join<Form[Name]> };
/** Merges a form. Where both have changed a field, its entry in `joins` merges it, or else `mine` wins. */
export const mergeForm =
  <Form extends object>(joins: Joins<Form>): Merge<Form> =>
  (before, mine, theirs) =>
    mergeFields(before, mine, theirs, (name, ...versions) => {
      const join = joins[name as keyof Form] as Join<unknown> | undefined;
      return join ? join(...versions) : versions[1];
    });

/** Merges a list in a form entry by entry; `key` tells them apart. An entry that `mine` has removed stays away. */
export function mergeEntries<Entry extends object>(key: keyof Entry, joins: Joins<Entry> = {}): Merge<Entry[]> {
  // With a prefix, since objects sort keys that are numbers.
  const byKey = (entries: Entry[]) => Object.fromEntries(entries.map((entry) => [`key ${entry[key]}`, entry]));
  const join = mergeForm(joins) as Join<unknown>;
  return (before, mine, theirs) =>
    Object.values(
      mergeFields(byKey(before), byKey(mine), byKey(theirs), (_, was = {}, my, their) =>
        my && their ? join(was, my, their) : my,
      ),
    );
}

export const mergeFilledForm = mergeForm<FilledForm>({
  advice: mergeTexts,
  detailList: mergeEntries('evaluationTemplateContentId'),
});

/** Merges lists of records. A record that one side has removed stays if the other one has changed it. */
function mergeRecords<T extends object>(
  [before, mine, theirs]: [before: T[], mine: T[], theirs: T[]],
  same: (one: T, other: T) => boolean,
  join: (entry: T, mine: T, theirs: T, place: number) => T,
  isChange: (change: Change) => boolean = () => true,
) {
  const editsIn = (now: T[]) => editsOf(before, now, changesBetween(before, now, same).filter(isChange));
  const bothEdits = [editsIn(mine), editsIn(theirs)] as const;
  return mergeEdits(before, ...bothEdits, {
    join(entry, own, other, place) {
      if (own && other) return join(entry, own, other, place);
      const left = own ?? other;
      return left && !isEqual(left, entry) ? left : undefined;
    },
    // The same new question may arrive twice, but two new answers that are both still empty are two.
    mergeInserted: (own, other) => [
      ...other,
      ...own.filter((entry) => !('id' in entry) || !other.some((their) => same(entry, their))),
    ],
  });
}

const withoutId = (question: Question) => ({ ...question, id: undefined });
/**
 * Questions without an id are compared by content. With ids, equal content isn't enough: two people may add the same
 * kind of question at once.
 */
const isSameQuestion = (one: Question, other: Question) =>
  one.id && other.id ? one.id === other.id : isEqual(withoutId(one), withoutId(other));

/** Answers have no ids, so if their number is unchanged, each one is matched by its position. */
const isOtherCount = ({ from, to, start, end }: Change) => to - from !== end - start;

/** Merges the questions one by one, and each of their texts. If both have changed a score, `mine` wins. */
export const mergeQuestions: Merge<Question[]> = (before, mine, theirs, steps = []) => {
  const join = <T extends object>(was: T, my: T, their: T, earlier: T[]): T =>
    mergeFields(was, my, their, (name, ...versions) => {
      const fields = earlier.map((step) => step[name as keyof T]);
      const [text = '', own = '', other = ''] = versions as [string?, string?, string?];
      if (name === 'title' || name === 'value')
        return mergeTexts(
          text,
          own,
          other,
          fields.map((field) => String(field ?? '')),
        );
      const [list = [], ownList = [], otherList = []] = versions as [[]?, []?, []?];
      const lists = fields.map((field) => (field ?? []) as AnswerItem[]);
      if (name === 'subQuestions') return mergeQuestions(list, ownList, otherList, lists as Question[][]);
      const joinAnswer = (...[answer, ownAnswer, otherAnswer, place]: [AnswerItem, AnswerItem, AnswerItem, number]) =>
        join(
          answer,
          ownAnswer,
          otherAnswer,
          lists.flatMap((answers) => answers[place] ?? []),
        );
      if (name === 'answer_items')
        return mergeRecords<AnswerItem>([list, ownList, otherList], isEqual, joinAnswer, isOtherCount);
      return own;
    });
  const stepsOf = (question: Question) =>
    steps.flatMap((step) => step.find((entry) => isSameQuestion(entry, question)) ?? []);
  /** Merges a question wherever it stands, so that it is the same in each list: a colleague may have moved it. */
  const settle = (question: Question, place: number) => {
    const [was, my, their] = [before, mine, theirs].map((list) =>
      [list[place], ...list].find((one) => one && isSameQuestion(one, question)),
    );
    return was && my && their ? join(was, my, their, stepsOf(was)) : question;
  };
  return mergeRecords(
    [before.map(settle), mine.map(settle), theirs.map(settle)],
    isSameQuestion,
    (question) => question,
  );
};

/* Any content */

/**
 * The entries by which versions are compared: the letters of texts, and every other field as a whole. Entries carry the
 * id of their question, so that no two questions have any in common.
 */
export const lettersOf = (versions: Content[]) =>
  versions.every((version) => typeof version === 'string')
    ? readLetters(versions).map(({ letters }) => keysOf(letters))
    : versions.map(lettersIn);

function lettersIn(content: unknown): string[] {
  if (typeof content === 'string')
    return readLines(content)
      .lines.flatMap(readLine)
      .map(({ key }) => key);
  if (!content || typeof content !== 'object') return [JSON.stringify(content) ?? ''];
  const letters = Object.entries(content).flatMap(([name, value]) => [name, ...lettersIn(value)]);
  return 'id' in content ? letters.map((letter) => letter + content.id) : letters;
}

/** The plain text of any content, for the clipboard. */
export function plainTextOf(content: Content): string {
  if (typeof content === 'string') return translateRichText(content);
  const texts = Array.isArray(content)
    ? content.map(({ title = '', answer_items = [], subQuestions = [] }) =>
        [title, ...answer_items.map(({ value = '' }) => value), plainTextOf(subQuestions)]
          .map(translateRichText)
          .join('\n'),
      )
    : Object.values(content).filter((value) => typeof value === 'string');
  return texts.map((text) => text.trim()).join('\n\n');
}

export const merge: Merge<Content> = (before, mine, theirs, steps = []) => {
  try {
    if (typeof mine === 'string') return mergeTexts(String(before), mine, String(theirs), steps.map(String));
    if (Array.isArray(mine))
      return mergeQuestions(before as Question[], mine, theirs as Question[], steps as Question[][]);
    return mergeFilledForm(before as FilledForm, mine as FilledForm, theirs as FilledForm);
  } catch (error) {
    // Without a result, nothing could be saved any more.
    console.error('merge', error);
    return isEqual(before, mine) ? theirs : mine;
  }
};
