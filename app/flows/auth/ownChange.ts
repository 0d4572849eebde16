import type { User } from '#/domain/records';
import { type Answer, doneAnyway } from '#/net/answer';
import { userRecord } from './signIn';

/** For what users change about themselves: their own record tells whether it holds, though the answer was lost. */
export const ownChange = <Data>(changing: Promise<Answer<Data | undefined>>, isDone: (user: User) => boolean) =>
  doneAnyway(changing, userRecord, isDone);
