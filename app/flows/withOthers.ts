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
import { currentScreen } from '#/session/navigation';
import { unlessLeft } from '#/session/sending';
import { ask, select } from '#/session/session';
import type { RootState } from '#/state';

const askWhose = (told: string) =>
  choose('其他人也修改了', told, [
    [{ text: '用对方的' }, 'theirs'],
    [proceed('用我的'), 'mine'],
  ]);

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
  /** No button sends it: it goes on when the user leaves the screen. */
  goesOn?: boolean;
};

/**
 * What a form saves that changes something which others may have changed since it opened: the user's changes, on top of
 * what the school has by now. Where both have changed the same, the user decides. Others go on while a question stands:
 * after each answer the school is asked again, and the user only of what is new. Nothing comes back where there is nothing
 * to save yet: the user knows why, and the form has to stay as it is. Nobody is asked on another screen: there they read
 * that others' change stands.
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
  goesOn = false,
}: Shared<Form>) {
  const screen = currentScreen();
  for (let [before, wanted, known] = [opened, mine, tried]; ; ) {
    const asked = () => needAnswer(look());
    const answer = await (goesOn ? asked() : unlessLeft(asked));
    if (!answer?.success) return;
    const now = answer.data;
    if (!now) return void gone();
    if (known === tried && !isSame(opened, mine)) tried.push(changesIn(opened, mine));
    const joined = join({ opened: before, mine: wanted, now, tried: known });
    const form = { ...joined.form };
    const told = differences(joined, now, about);
    if (told.length) {
      if (!screen.isOnTop()) return void toast_info('其他人也修改了，您的修改未保存');
      const winner = await askWhose(told.join('\n\n'));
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
  goesOn?: boolean;
};
export const tellNoMore = () => toast_info('已被其他人删除');

/** Saves such a text, made from `opened`, unless a colleague has changed it and the user lets that stand. */
export async function saveText(
  { label, look, gone = tellNoMore, save, goesOn }: SharedText,
  text: string,
  { opened, tried }: { opened: string; tried: Tried<{ text: string }> },
): Promise<Answer> {
  const joined = await withOthers({
    opened: { text: opened },
    mine: { text },
    tried,
    look: () => withData(look(), (now) => (now === undefined ? undefined : { text: now })),
    gone,
    about: (_, form) => [label, form.text],
    goesOn,
  });
  if (joined?.isThere) return { success: true, data: undefined };
  return joined && save(joined.form.text);
}

type Placed = { user_id: string; nickname?: string; place: string };
/**
 * Whom of the `chosen` to move to another place, by their ids. Where others have moved some since they were chosen, the user
 * decides whether that stands.
 */
export async function whomToMove(chosen: Placed[], to: string, look: () => Promise<Answer<Placed[]>>) {
  const answer = await unlessLeft(() => needAnswer(look()));
  if (!answer?.success) return [];
  const places = new Map(answer.data.map(({ user_id, place }) => [user_id, place]));
  const moved = chosen.filter(({ user_id, place }) => ![place, to, undefined].includes(places.get(user_id)));
  const winner = moved.length
    ? await askWhose(`${moved.map(({ nickname }) => nickname).join('、')}已被其他人移动`)
    : 'mine';
  if (!winner) return [];
  return chosen.filter((one) => winner === 'mine' || !moved.includes(one)).map(({ user_id }) => user_id);
}

/** What the store holds of something, once the school has told it anew. */
export const lookAt =
  <Held>(load: Sent, read: (state: RootState) => Held) =>
  () =>
    withData(ask(load), () => select(read));
