import { inBackground, isInBackground } from '#/net/request';

const turns = new Map<string, Promise<unknown>>();

/**
 * For changes that all count: each is sent once the one before it has been answered, so that none undoes another. One that
 * fails holds up no other. What repeats itself stays quiet.
 */
export function enqueue<Answer>(id: string, change: () => Promise<Answer>) {
  const send = isInBackground() ? () => inBackground(change) : change;
  const mine = (turns.get(id) ?? Promise.resolve()).catch(() => undefined).then(send);
  turns.set(id, mine);
  const leave = () => {
    if (turns.get(id) === mine) turns.delete(id);
  };
  mine.then(leave, leave);
  return mine;
}
