import { isRecord, isSame, readRecord } from './json';
import type { AnswerItem, Question } from './questions';

/** Longer lists are compared at their ends alone. */
const MOST_PAIRS = 4_000_000;

/** For each entry of a list its place in another version, where it still stands there. */
export function placesIn<T>(list: T[], other: T[], same: (one: T, other: T) => boolean = Object.is) {
  const places = list.map((): number | undefined => undefined);
  const isMatch = (at: number, to: number) => same(list[at] as T, other[to] as T);
  const shorter = Math.min(list.length, other.length);
  let start = 0;
  while (start < shorter && isMatch(start, start)) places[start] = start++;
  let [end, otherEnd] = [list.length, other.length];
  while (end > start && otherEnd > start && isMatch(end - 1, otherEnd - 1)) places[--end] = --otherEnd;

  const width = otherEnd - start + 1;
  if ((end - start) * width > MOST_PAIRS) return places;
  /** How many entries the two have in common from a pair of places on. */
  const common = new Uint32Array((end - start + 1) * width);
  const from = (at: number, to: number) => (at - start) * width + to - start;
  const rest = (at: number, to: number) => common[from(at, to)] ?? 0;
  for (let at = end - 1; at >= start; at--)
    for (let to = otherEnd - 1; to >= start; to--)
      common[from(at, to)] = isMatch(at, to) ? rest(at + 1, to + 1) + 1 : Math.max(rest(at + 1, to), rest(at, to + 1));
  for (let at = start, to = start; at < end && to < otherEnd; ) {
    if (isMatch(at, to)) places[at++] = to++;
    else if (rest(at + 1, to) >= rest(at, to + 1)) at++;
    else to++;
  }
  return places;
}

type Step<T> = { heir?: T; added: T[] };

/** What became of each entry in a later version, and what was added behind it. The first step is the list's beginning. */
function stepsTo<T>(before: T[], now: T[], same: (one: T, other: T) => boolean) {
  const places = placesIn(before, now, same);
  let last: Step<T> = { added: [] };
  const steps = [last];
  let next = 0;
  for (const [at, place] of places.entries()) {
    if (place !== undefined) {
      last.added = now.slice(next, place);
      next = place;
    }
    // What stands between two entries that are still there has taken the place of those that are gone.
    const end = places.find((later, index) => index > at && later !== undefined) ?? now.length;
    last = place !== undefined || next < end ? { heir: now[next++], added: [] } : { added: [] };
    steps.push(last);
  }
  last.added = now.slice(next);
  return steps;
}

type Rules<T> = {
  same?: (one: T, other: T) => boolean;
  /** for an entry that both have changed; one of them may have taken it out */
  join: (before: T, mine?: T, theirs?: T, others?: T) => T[];
  /** what of my additions stands beside theirs at the same place */
  beside?: (theirs: T[], mine: T[]) => T[];
  /** what the list would be without all that I have written in it; whoever goes on behind their own words comes first */
  others?: T[];
};

function mergeLists<T>(before: T[], mine: T[], theirs: T[], rules: Rules<T>): T[] {
  const { same = Object.is, join, others = before } = rules;
  const { beside = (their, my) => my.filter((entry) => !their.some((other) => same(entry, other))) } = rules;
  const toTheirs = stepsTo(before, theirs, same);
  const toOthers = others === before ? undefined : stepsTo(before, others, same);
  return stepsTo(before, mine, same).flatMap((my, index) => {
    const their = toTheirs[index] ?? { added: [] };
    const entry = before[index - 1];
    const other = toOthers ? toOthers[index]?.heir : entry;
    const own = beside(their.added, my.added);
    const added = isSame(other, entry) ? [...their.added, ...own] : [...own, ...their.added];
    if (entry === undefined) return added;
    const isMine = !isSame(my.heir, entry);
    if (isMine && !isSame(their.heir, entry) && !isSame(my.heir, their.heir))
      return [...join(entry, my.heir, their.heir, other), ...added];
    const kept = isMine ? my.heir : their.heir;
    return kept === undefined ? added : [kept, ...added];
  });
}

/**
 * How two later versions of the same come together. `onClash` hears of words that stand there in both versions. `others` is
 * the text without what I have written since I opened it: who goes on with a sentence keeps it whole.
 */
export type Merge<T> = (before: T, mine: T, theirs: T, onClash?: () => void, others?: T) => T;

/* Texts: plain ones, or the JSON of rich text. Each of their lines is worked on as its JSON. */

type Line = Record<string, unknown> & { text: string };
type Mark = { offset: number; length: number };

const isMark = (entry: unknown): entry is Mark =>
  isRecord(entry) && typeof entry.offset === 'number' && typeof entry.length === 'number';
const isLine = (block: unknown): block is Line =>
  isRecord(block) && block.type !== 'atomic' && typeof block.text === 'string';

/** The letters of a line, each with the marks on it, which may stand in any list of the line. */
function lettersOf({ text, ...others }: Line) {
  const letters = text.split('').map((letter): unknown[] => [letter]);
  for (const [list, entries] of Object.entries(others)) {
    for (const mark of Array.isArray(entries) ? entries.filter(isMark) : []) {
      const marked = letters.slice(mark.offset, mark.offset + mark.length);
      for (const letter of marked) letter.push([list, { ...mark, offset: 0, length: 0 }]);
    }
  }
  return letters.map((letter) => JSON.stringify(letter));
}

function lineOf(letters: string[], others: Record<string, unknown>): Line {
  const read = letters.map((letter) => JSON.parse(letter) as [string, ...[string, Mark][]]);
  const lists: Record<string, unknown[]> = {};
  for (const [list, entries] of Object.entries(others))
    if (Array.isArray(entries)) lists[list] = entries.filter((entry) => !isMark(entry));
  for (const [offset, [, ...marks]] of read.entries()) {
    for (const [list, mark] of marks) {
      const entries = lists[list] ?? [];
      lists[list] = entries;
      const isBegun = (entry: unknown): entry is Mark =>
        isMark(entry) && entry.offset + entry.length === offset && isSame({ ...entry, offset: 0, length: 0 }, mark);
      const begun = entries.find(isBegun);
      if (begun) begun.length++;
      else entries.push({ ...mark, offset, length: 1 });
    }
  }
  return { ...others, ...lists, text: read.map(([letter]) => letter).join('') };
}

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
    if (isSame(my, was) || isSame(my, their)) return their;
    return isSame(their, was) ? my : join(name, was, my, their);
  };
  return Object.fromEntries(
    names.flatMap((name) => {
      const value = field(name);
      return value === undefined ? [] : [[name, value]];
    }),
  ) as T;
}

/** Nothing where both have changed the same letters: a mixture would be no words any more. */
function mergeLines(before: Line, mine: Line, theirs: Line, others?: Line) {
  let isClash = false;
  const letters = mergeLists(lettersOf(before), lettersOf(mine), lettersOf(theirs), {
    join() {
      isClash = true;
      return [];
    },
    beside: (their, my) => (isSame(their, my) ? [] : my),
    others: others ? lettersOf(others) : [],
  });
  return isClash ? undefined : lineOf(letters, mergeFields(before, mine, theirs));
}

function linesOf(text: string) {
  const read = readRecord(text);
  const rich = isRecord(read) ? read : undefined;
  const blocks = Array.isArray(rich?.blocks) ? rich.blocks : [];
  const lines: unknown[] = rich ? blocks : text.split('\n').map((line) => ({ type: 'paragraph', text: line }));
  return { rich, lines: lines.map((line) => JSON.stringify(line)) };
}

/** One line for both, or theirs and mine. */
function joinLines(line: string, own: string, other: string, others?: string, onClash?: () => void) {
  const [first, mine, theirs, rest] = [line, own, other, others].map((each): unknown => each && JSON.parse(each));
  if (isLine(first) && isLine(mine) && isLine(theirs)) {
    // Two who begin on the same empty line mean two lines.
    if (!first.text) return [other, own];
    const merged = mergeLines(first, mine, theirs, isLine(rest) ? rest : undefined);
    if (merged) return [JSON.stringify(merged)];
  }
  onClash?.();
  return [other, own];
}

/** Nobody's words are lost: what one of them has written stays, also where both have written on the same line. */
export const mergeTexts: Merge<string> = (before, mine, theirs, onClash, others = before) => {
  if (mine === before || mine === theirs) return theirs;
  if (theirs === before) return mine;
  const [was, my, their] = [linesOf(before), linesOf(mine), linesOf(theirs)];
  const lines = mergeLists(was.lines, my.lines, their.lines, {
    join: (line, own, other, rest) =>
      own === undefined || other === undefined ? [own ?? other ?? ''] : joinLines(line, own, other, rest, onClash),
    others: others === before ? undefined : linesOf(others).lines,
  });
  if (isSame(lines, their.lines)) return theirs;
  const blocks = lines.map((line): unknown => JSON.parse(line));
  if (!my.rich && !their.rich) return blocks.map((block) => (block as Line).text).join('\n');
  const entityMap = { ...Object(their.rich?.entityMap), ...Object(my.rich?.entityMap) };
  return JSON.stringify({ ...mergeFields(was.rich ?? {}, my.rich ?? {}, their.rich ?? {}), entityMap, blocks });
};

/* Questions */

const withoutId = (question: Question) => ({ ...question, id: undefined });
/** The school may give a new question another id. */
const isSameQuestion = (one: Question, other: Question) =>
  (one.id !== undefined && one.id === other.id) || isSame(withoutId(one), withoutId(other));

/** One question after the other, and each of its texts. Of a score that both have changed, mine holds. */
export const mergeQuestions: Merge<Question[]> = (before, mine, theirs, onClash, others = before) => {
  const joinFields = <T extends object>(was: T, my: T, their: T, rest: T = was): T =>
    mergeFields(was, my, their, (name, ...versions) => {
      const [text = '', own = '', other = ''] = versions as [string?, string?, string?];
      if (name === 'title' || name === 'value')
        return mergeTexts(text, own, other, onClash, String((rest as Record<string, unknown>)[name] ?? ''));
      const [list = [], ownList = [], otherList = []] = versions as [[]?, []?, []?];
      if (name === 'subQuestions') return mergeQuestions(list, ownList, otherList, onClash);
      if (name === 'answer_items') return mergeLists<AnswerItem>(list, ownList, otherList, { same: isSame, join });
      return own;
    });
  const join = <T extends object>(was: T, my?: T, their?: T, rest?: T) =>
    my && their ? [joinFields(was, my, their, rest)] : [my ?? their ?? was];
  return mergeLists(before, mine, theirs, { same: isSameQuestion, join, others });
};

/* Either */

/** A form has one writer, who may use two devices. */
export type Content = string | Question[] | { [field: string]: unknown };

export const merge: Merge<Content> = (before, mine, theirs, onClash, others = before) => {
  if (typeof mine === 'string') return mergeTexts(String(before), mine, String(theirs), onClash, String(others));
  if (Array.isArray(mine))
    return mergeQuestions(before as Question[], mine, theirs as Question[], onClash, others as Question[]);
  return mergeFields(before as object, mine, theirs as object) as Content;
};

function partsOf(content: Content) {
  if (typeof content === 'string') return linesOf(content).lines;
  return (Array.isArray(content) ? content : [content]).map((part) => JSON.stringify(part));
}

/** Whether the letters of one text stand in another one, in their order. */
function isWithin(text: string, other: string) {
  let found = 0;
  for (const letter of other.split('')) if (letter === text[found]) found++;
  return found === text.length;
}

/** Whether a version was written by somebody who had seen what I changed: it holds that, perhaps written on. */
export function hasSeen(before: Content, mine: Content, now: Content) {
  const [old, own, found] = [before, mine, now].map(partsOf) as [string[], string[], string[]];
  // Of a question all counts.
  const wordsOf = (part: string) => String(JSON.parse(part)?.text ?? (Array.isArray(mine) ? part : ''));
  const others = found.filter((part) => !old.includes(part));
  const isThere = (part: string) =>
    others.some((other) => other === part || (wordsOf(part) && isWithin(wordsOf(part), wordsOf(other))));
  return (
    own.every((part) => old.includes(part) || isThere(part)) &&
    old.every((part) => own.includes(part) || !found.includes(part))
  );
}
