import { bindBackground } from './request';

const queues = new Map<string, Promise<unknown>>();

/**
 * Sends changes with the same id one after the other, so that none overwrites another. A failure doesn't block the next
 * one. A change that is enqueued in the background is also sent in the background.
 */
export function enqueue<Answer>(id: string, change: () => Promise<Answer>) {
  const queued = (queues.get(id) ?? Promise.resolve()).catch(() => undefined).then(bindBackground(change));
  queues.set(id, queued);
  const cleanUp = () => {
    if (queues.get(id) === queued) queues.delete(id);
  };
  queued.then(cleanUp, cleanUp);
  return queued;
}
