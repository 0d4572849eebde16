import { isSame } from './json';
import { cut } from './validate';

/** A form for something that others may change as well. */
export type Versions<Form> = {
  /** what the user's changes are measured by: the form as it opened */
  opened: Form;
  /** what the user has made of it */
  mine: Form;
  /** what the school has by now */
  now: Form;
  /** what they have tried to save before: the school may have it, although no answer came */
  tried?: Tried<Form>;
};
/** Of each attempt the fields that the user had changed. */
export type Tried<Form> = Partial<Form>[];
export type Joined<Form> = {
  form: Form;
  /** Changed by both, and not to the same: `form` has the user's. */
  both: (keyof Form)[];
};

/** Nobody sets a whole list: they put some in and take some out, and all of that counts. */
export function joinLists<Entry>({ opened, mine, now }: Versions<Entry[]>) {
  const [before, wanted, found] = [new Set(opened), new Set(mine), new Set(now)];
  return [
    ...now.filter((entry) => wanted.has(entry) || !before.has(entry)),
    ...mine.filter((entry) => !before.has(entry) && !found.has(entry)),
  ];
}

type Same<Form> = (one: unknown, other: unknown, field: keyof Form) => boolean;

/** What the user has changed in a form. */
export const changesIn = <Form extends object>(opened: Form, mine: Form) =>
  Object.fromEntries(
    Object.entries(mine).filter(([field, value]) => !isSame(value, opened[field as keyof Form])),
  ) as Partial<Form>;

/**
 * What the user's changes are measured by once they have tried to save some. What the school has of theirs is no change of
 * others'; and whoever goes back to what stood there at first has chosen that, too.
 */
export function baseOf<Form extends object>(
  { opened, mine, now, tried = [] }: Versions<Form>,
  same: Same<Form> = isSame,
): Form {
  const base = { ...opened };
  for (const field of new Set(tried.flatMap((attempt) => Object.keys(attempt) as (keyof Form)[]))) {
    const values = [opened, ...tried.filter((attempt) => field in attempt)].map((attempt) => attempt[field]);
    const [wanted, found] = [mine[field], now[field]];
    if (values.some((value) => same(value, found, field))) base[field] = found;
    else if (Array.isArray(wanted)) {
      const lists = values as unknown[][];
      const kept = wanted.filter((entry) => lists.every((list) => list.includes(entry)));
      const dropped = lists.flat().filter((entry) => !wanted.includes(entry));
      base[field] = [...kept, ...new Set(dropped)] as Form[typeof field];
    } else base[field] = values.findLast((value) => !same(value, wanted, field)) ?? wanted;
  }
  return base;
}

/** What others have changed since the form opened, with the user's changes on top. */
export function joinVersions<Form extends object>(versions: Versions<Form>, same: Same<Form> = isSame): Joined<Form> {
  const { mine, now } = versions;
  const opened = baseOf(versions, same);
  const form = { ...now };
  const both: (keyof Form)[] = [];
  for (const field of Object.keys(mine) as (keyof Form)[]) {
    const [before, wanted, found] = [opened[field], mine[field], now[field]];
    if (Array.isArray(before) && Array.isArray(wanted) && Array.isArray(found)) {
      form[field] = joinLists({ opened: before, mine: wanted, now: found }) as Form[typeof field];
    } else if (!same(before, wanted, field)) {
      form[field] = wanted;
      if (!same(before, found, field) && !same(wanted, found, field)) both.push(field);
    }
  }
  return { form, both };
}

const LONGEST = 60;
const LEAD = 10;
/** A value beside another one. Long texts begin a little before the place where they part. */
function excerpt(text: string, other: string) {
  if (text.length <= LONGEST) return text || '无';
  let start = 0;
  while (start < text.length && text[start] === other[start]) start++;
  const from = Math.max(0, Math.min(start - LEAD, text.length - LONGEST));
  const part = cut(text.slice(from), LONGEST);
  return `${from ? '…' : ''}${part}${from + part.length < text.length ? '…' : ''}`;
}

/** What the form calls a field and shows in it; nothing where it doesn't show. */
export type About<Form> = (field: keyof Form, form: Form) => [name: string, value: string] | undefined;

/** The fields that both have changed, as the user reads them: one paragraph each. */
export const differences = <Form>({ form, both }: Joined<Form>, now: Form, about: About<Form>) =>
  both.flatMap((field) => {
    const mine = about(field, form);
    if (!mine) return [];
    const [name, value] = mine;
    const theirs = about(field, now)?.[1] ?? '';
    return [`${name}\n对方：${excerpt(theirs, value)}\n我的：${excerpt(value, theirs)}`];
  });
