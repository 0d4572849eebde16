import { type About, differences, type Joined, joinVersions, type Versions } from '#/domain/formVersions';
import { isSame } from '#/domain/json';
import { choose, proceed } from '#/feedback/dialog';
import { needAnswer } from '#/feedback/toast';
import type { Answer } from '#/net/answer';

type Shared<Form> = Pick<Versions<Form>, 'opened' | 'mine'> & {
  /** Asks the school what it has by now; no data where that is gone. */
  look: () => Promise<Answer<Form | undefined>>;
  /** Says that it is gone. */
  gone: () => void;
  about: About<Form>;
  /** for forms whose fields belong together */
  join?: (versions: Versions<Form>) => Joined<Form>;
};

/**
 * What a form saves that changes something which others may have changed since it opened: the user's changes, on top of
 * what the school has by now. Where both have changed the same, the user decides. Nothing comes back where there is
 * nothing to save yet: the user knows why, and the form has to stay as it is.
 */
export async function withOthers<Form extends object>({
  opened,
  mine,
  look,
  gone,
  about,
  join = joinVersions,
}: Shared<Form>) {
  const answer = await needAnswer(look());
  if (!answer?.success) return;
  const now = answer.data;
  if (!now) return void gone();
  const joined = join({ opened, mine, now });
  const told = differences(joined, now, about);
  const winner = told.length
    ? await choose('其他人也修改了', told.join('\n\n'), [
        [{ text: '用对方的' }, 'theirs'],
        [proceed('用我的'), 'mine'],
      ])
    : 'mine';
  if (!winner) return;
  const form = { ...joined.form };
  if (winner === 'theirs') for (const field of joined.both) form[field] = now[field];
  /** Whether the school has all of it already. */
  const isThere = isSame({ ...now, ...form }, now) && !isSame(opened, mine);
  return { form, isThere };
}
