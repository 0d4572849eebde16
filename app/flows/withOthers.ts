import type { Sent } from '#/actions/action';
import {
  type About,
  changesIn,
  differences,
  type Joined,
  joinVersions,
  type Tried,
  type Versions,
} from '#/domain/formVersions';
import { isSame } from '#/domain/json';
import { choose, proceed } from '#/feedback/dialog';
import { needAnswer, toast_info } from '#/feedback/toast';
import { type Answer, withData } from '#/net/answer';
import { quietly } from '#/net/request';
import { wait } from '#/platform/wait';
import { ask, select } from '#/session/session';
import type { RootState } from '#/state';

type Shared<Form> = Pick<Versions<Form>, 'opened' | 'mine'> & {
  /** Belongs to the form as long as it is open. Each attempt to save is added here. */
  tried: Tried<Form>;
  /** Asks the school what it has by now; no data where that is gone. */
  look: () => Promise<Answer<Form | undefined>>;
  /** Says that it is gone. */
  gone: () => void;
  about: About<Form>;
  /** for forms whose fields belong together */
  join?: (versions: Versions<Form>) => Joined<Form>;
  /** Says what is wrong with the form as it would be sent. A promise is the user's answer to a question about it. */
  allows?: (form: Form) => boolean | Promise<boolean>;
};

/**
 * What a form saves that changes something which others may have changed since it opened: the user's changes, on top of
 * what the school has by now. Where both have changed the same, the user decides. Others go on while a question stands:
 * after each answer the school is asked again, and the user only of what is new. Nothing comes back where there is nothing
 * to save yet: the user knows why, and the form has to stay as it is.
 */
export async function withOthers<Form extends object>({
  opened,
  mine,
  tried,
  look,
  gone,
  about,
  join = joinVersions,
  allows = () => true,
}: Shared<Form>) {
  for (let [before, wanted, known] = [opened, mine, tried]; ; ) {
    const answer = await needAnswer(look());
    if (!answer?.success) return;
    const now = answer.data;
    if (!now) return void gone();
    if (known === tried && !isSame(opened, mine)) tried.push(changesIn(opened, mine));
    const joined = join({ opened: before, mine: wanted, now, tried: known });
    const form = { ...joined.form };
    const told = differences(joined, now, about);
    if (told.length) {
      const winner = await choose('其他人也修改了', told.join('\n\n'), [
        [{ text: '用对方的' }, 'theirs'],
        [proceed('用我的'), 'mine'],
      ]);
      if (!winner) return;
      if (winner === 'theirs') for (const field of joined.both) form[field] = now[field];
    } else {
      const allowed = allows(form);
      if (!(await allowed)) return;
      /** Whether the school has all of it already. */
      const isThere = isSame({ ...now, ...form }, now) && tried.length > 0;
      if (allowed === true) return { form, isThere };
    }
    [before, wanted, known] = [now, form, []];
  }
}

/** A name or another short text that several people may change. */
export type SharedText = {
  /** what the user calls it */
  label: string;
  /** Asks the school what it reads by now; no data where that is gone. */
  look: () => Promise<Answer<string | undefined>>;
  gone?: () => void;
  save: (text: string) => Promise<Answer> | undefined;
};
export const tellNoMore = () => toast_info('已被其他人删除');

/** Nobody waits longer than this to hear what a text is by now. */
const LOOK = 5000;

/**
 * Saves such a text, unless a colleague has changed it and the user lets that stand. `versions` are those that it was made
 * from: as the user found it, and what they have sent since, which the school may have although no answer came.
 */
export async function saveText(
  { label, look, gone = tellNoMore, save }: SharedText,
  text: string,
  versions: string[],
): Promise<Answer> {
  const [opened = text, ...sent] = versions;
  let now: string | undefined = versions.findLast((version) => version !== text) ?? text;
  const joined = await withOthers({
    opened: { text: opened },
    mine: { text },
    tried: sent.map((version) => ({ text: version })),
    async look() {
      const answer = await Promise.race([quietly(look), wait(LOOK)]);
      // Where that can't be told, the user's text is sent all the same.
      if (answer?.success) now = answer.data;
      return { success: true, data: now === undefined ? undefined : { text: now } };
    },
    gone,
    about: (_, form) => [label, form.text],
  });
  if (joined?.isThere) return { success: true, data: undefined };
  return joined && save(joined.form.text);
}

/** What the store holds of something, once the school has told it anew. */
export const lookAt =
  <Held>(load: Sent, read: (state: RootState) => Held | undefined) =>
  () =>
    withData(ask(load), () => select(read));
