import { type Change, changesBetween, sameIn } from './difference';
import { isEqual, isRecord, readRecord } from './json';
import type { AnswerItem, Question } from './questions';
import { translateRichText } from './richText';

/** A form has one writer, who may use two devices. */
export type Content = string | Question[] | { [field: string]: unknown };

/* Lists: letters, questions, or answers to choose from */

/** What has become of each entry in a later version, and what stands there anew behind the one before it. */
function fateOf<T>(before: T[], now: T[], changes: Change[]) {
  const heirs: (T | undefined)[] = [];
  const added = new Map<number, T[]>();
  let next = 0;
  for (const { from, to, start, end } of [...changes, { from: before.length, to: 0, start: 0, end: 0 }]) {
    while (heirs.length < from) heirs.push(now[next++]);
    if (end > start) added.set(from, [...(added.get(from) ?? []), ...now.slice(start, end)]);
    while (heirs.length < to) heirs.push(undefined);
    next = end;
  }
  return { heirs, added };
}
type Fate<T> = ReturnType<typeof fateOf<T>>;

type Rules<T> = {
  /** nothing where the entry goes: each of the two may have changed it, or taken it out */
  join: (entry: T, mine: T | undefined, theirs: T | undefined, place: number) => T | undefined;
  /** what both have put behind the same entry */
  beside?: (mine: T[], theirs: T[], place: number) => T[];
};

/** What was added stays behind what it was put behind; what was taken out goes. */
function mergeFates<T>(before: T[], mine: Fate<T>, theirs: Fate<T>, { join, beside }: Rules<T>) {
  const merged: T[] = [];
  for (let place = 0; place <= before.length; place++) {
    const [my = [], their = []] = [mine.added.get(place), theirs.added.get(place)];
    const both = my.length && their.length ? (beside?.(my, their, place) ?? [...their, ...my]) : [...their, ...my];
    for (const entry of both) merged.push(entry);
    if (place === before.length) break;
    const entry = join(before[place] as T, mine.heirs[place], theirs.heirs[place], place);
    if (entry !== undefined) merged.push(entry);
  }
  return merged;
}

/* Texts: plain ones, or the JSON of rich text. One row of letters; the beginning of a line is one of them. */

/** `more` tells as JSON how a letter looks, or of what kind a line is. */
type Letter = { key: string; more: string };
const LINE = '\n';
const isLine = ({ key }: Letter) => key.startsWith(LINE);
const plainLine: Letter = { key: LINE, more: '{"type":"paragraph","text":""}' };

/** A flag or a person with a profession is one letter, though it takes several characters. */
const WHOLE =
  /[\u{1f1e6}-\u{1f1ff}]{2}|.(?:[\u0300-\u036f\u20e3\ufe00-\ufe0f\u{1f3fb}-\u{1f3ff}\u{e0020}-\u{e007f}]|\u200d.)*/gsu;
const LONG = /[\u0300-\u036f\u20e3\ufe00-\ufe0f\ud800-\udfff]/;
const wholeLetters = (text: string) => (LONG.test(text) ? (text.match(WHOLE) ?? []) : text.split(''));

type Mark = { offset: number; length: number };
const isMark = (entry: unknown): entry is Mark =>
  isRecord(entry) && typeof entry.offset === 'number' && typeof entry.length === 'number';

/** A line with its letters, each with the marks on it, which may stand in any list of the line. */
function readLine(block: unknown): Letter[] {
  // A picture stands alone.
  if (!isRecord(block) || block.type === 'atomic' || typeof block.text !== 'string')
    return [{ key: LINE + JSON.stringify(block), more: '' }];
  const { text } = block;
  const fields: Record<string, unknown> = { ...block, text: '' };
  const marks: [list: string, mark: Mark][] = [];
  for (const [list, entries] of Object.entries(fields)) {
    if (!Array.isArray(entries)) continue;
    fields[list] = entries.filter((entry) => !isMark(entry));
    marks.push(...entries.filter(isMark).map((mark): [string, Mark] => [list, mark]));
  }
  let offset = 0;
  const letters = wholeLetters(text).map((key) => {
    const at = offset;
    offset += key.length;
    const on = marks.filter(([, mark]) => mark.offset <= at && at < mark.offset + mark.length);
    const looks = on.map(([list, mark]) => [list, { ...mark, offset: 0, length: 0 }]);
    return { key, more: looks.length ? JSON.stringify(looks) : '' };
  });
  return [{ key: LINE, more: JSON.stringify(fields) }, ...letters];
}

function writeLine({ key, more }: Letter, letters: Letter[]): unknown {
  if (key !== LINE) return JSON.parse(key);
  const fields: Record<string, unknown> = JSON.parse(more);
  let text = '';
  for (const letter of letters) {
    const marks: [string, Mark][] = letter.more ? JSON.parse(letter.more) : [];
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
  const read = readRecord(text);
  const rich = isRecord(read) ? read : undefined;
  const blocks: unknown[] = Array.isArray(rich?.blocks) ? rich.blocks : [];
  return { rich, lines: rich ? blocks : text.split('\n').map((line) => ({ type: 'paragraph', text: line })) };
}

/** Versions of a text. Of a long one most lines are the same in all of them: only those between are read letter by letter. */
function readLetters(versions: string[]) {
  const texts = versions.map(readLines);
  const least = Math.min(...texts.map(({ lines }) => lines.length));
  const isShared = (place: number) => texts.every(({ lines }) => isEqual(lines.at(place), texts[0]?.lines.at(place)));
  let [above, below] = [0, 0];
  while (above < least && isShared(above)) above++;
  while (below < least - above && isShared(-1 - below)) below++;
  // The nearest ones show where a line ends.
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
 * How two later versions of the same come together. `steps` are earlier ones, which differ only by what I have written
 * lately: who goes on with their own words keeps them whole.
 */
export type Merge<T> = (before: T, mine: T, theirs: T, steps?: T[]) => T;

/** Nobody's words are lost, and none stand there twice. */
export const mergeTexts: Merge<string> = (before, mine, theirs, steps = []) => {
  if (mine === before || mine === theirs) return theirs;
  if (theirs === before) return mine;
  const [was, my, their, ...earlier] = readLetters([before, mine, theirs, ...steps]) as [Letters, Letters, Letters];
  const { letters } = was;
  const own = sameIn(
    keysOf(letters),
    earlier.map((step: Letters) => keysOf(step.letters)),
  );
  const fateIn = (now: Letter[]) => fateOf(letters, now, changesBetween(keysOf(letters), keysOf(now)));
  const fates = [fateIn(my.letters), fateIn(their.letters)] as const;
  const isStill = (place: number) => fates.every(({ heirs }) => heirs[place]);

  /** New words in a paragraph that somebody has taken out keep one of their own. */
  const hasNewWords = (line: number) => {
    let place = line + 1;
    for (; place < letters.length && !isLine(letters[place] as Letter); place++) if (isStill(place)) return false;
    for (let at = line + 1; at <= place; at++)
      if (fates.some(({ heirs, added }) => heirs[line] && added.get(at)?.some((letter) => !isLine(letter))))
        return true;
    return false;
  };
  const join = (letter: Letter, own: Letter | undefined, other: Letter | undefined, place: number) => {
    if (own && other) return own.more === letter.more ? other : own;
    return isLine(letter) && letter.key === LINE && hasNewWords(place) ? letter : undefined;
  };
  const beside = (mine: Letter[], other: Letter[], place: number) => {
    const isMineFirst = own[place - 1];
    const [first, second] = isMineFirst ? [mine, other] : [other, mine];
    if (isEqual(mine, other)) return mine;
    // Whoever writes on in a line does so before a new one begins.
    const split = (added: Letter[]) => {
      const line = added.findIndex(isLine);
      const end = line < 0 ? added.length : line;
      return [added.slice(0, end), added.slice(end)] as const;
    };
    const [[head, tail], [nextHead, nextTail]] = [split(first), split(second)];
    const isEmpty = place > 0 && isLine(letters[place - 1] as Letter) && isLine(letters[place] ?? plainLine);
    const between = isEmpty && head.length && nextHead.length ? [plainLine] : [];
    return [...head, ...between, ...nextHead, ...tail, ...nextTail];
  };
  const merged = mergeFates(letters, ...fates, { join, beside });
  if (merged[0] && !isLine(merged[0])) merged.unshift(plainLine);
  if (!my.rich && !their.rich) return writeLetters({ ...was, letters: merged, rich: undefined });
  const entityMap = { ...Object(their.rich?.entityMap), ...Object(my.rich?.entityMap) };
  const rich = { ...mergeFields(was.rich ?? {}, my.rich ?? {}, their.rich ?? {}), entityMap };
  return writeLetters({ ...was, letters: merged, rich });
};

/* Records: questions and forms */

/** Each field as the one who changed it wants it; where both did, as `join` says, or as I want it. */
function mergeFields<T extends object>(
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

/** One record after the other. What one has taken out stays if the other one has changed it. */
function mergeRecords<T extends object>(
  [before, mine, theirs]: [before: T[], mine: T[], theirs: T[]],
  same: (one: T, other: T) => boolean,
  join: (entry: T, mine: T, theirs: T, place: number) => T,
  isChange: (change: Change) => boolean = () => true,
) {
  const fateIn = (now: T[]) => fateOf(before, now, changesBetween(before, now, same).filter(isChange));
  const fates = [fateIn(mine), fateIn(theirs)] as const;
  return mergeFates(before, ...fates, {
    join(entry, own, other, place) {
      if (own && other) return join(entry, own, other, place);
      const left = own ?? other;
      return left && !isEqual(left, entry) ? left : undefined;
    },
    // Two new questions may be one that came twice; two answers that are still empty are two.
    beside: (own, other) => [
      ...other,
      ...own.filter((entry) => !('id' in entry) || !other.some((their) => same(entry, their))),
    ],
  });
}

const withoutId = (question: Question) => ({ ...question, id: undefined });
/** Two people may add the same kind of question at once: only what has no id is known by its words. */
const isSameQuestion = (one: Question, other: Question) =>
  one.id && other.id ? one.id === other.id : isEqual(withoutId(one), withoutId(other));

/** Answers have no ids: as many as before stand in their places, changed. */
const isOtherCount = ({ from, to, start, end }: Change) => to - from !== end - start;

/** One question after the other, and each of its texts. Of a score that both have changed, mine holds. */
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
  return mergeRecords([before, mine, theirs], isSameQuestion, (was, my, their) => join(was, my, their, stepsOf(was)));
};

/* Either */

/** What tells versions apart: their letters, and each other field as a whole. No two questions have any in common. */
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

/** The words of a text, for somebody who takes them elsewhere. */
export function wordsIn(content: Content): string {
  if (typeof content === 'string') return translateRichText(content);
  const texts = Array.isArray(content)
    ? content.map(({ title = '', answer_items = [], subQuestions = [] }) =>
        [title, ...answer_items.map(({ value = '' }) => value), wordsIn(subQuestions)]
          .map(translateRichText)
          .join('\n'),
      )
    : Object.values(content).filter((value) => typeof value === 'string');
  return texts.map((text) => text.trim()).join('\n\n');
}

export const merge: Merge<Content> = (before, mine, theirs, steps = []) => {
  if (typeof mine === 'string') return mergeTexts(String(before), mine, String(theirs), steps.map(String));
  if (Array.isArray(mine))
    return mergeQuestions(before as Question[], mine, theirs as Question[], steps as Question[][]);
  return mergeFields(before as object, mine, theirs as object) as Content;
};
