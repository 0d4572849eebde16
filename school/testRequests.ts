import type { School } from './school';
import type { Service } from './service';

/** For tests: sends requests as a user straight to some services, and returns the message of a refusal. */
export const requestsTo =
  (services: Service[]) =>
  (school: School, who: string, path: string, fields: object = {}) => {
    const me = school.accounts.find(({ authorId }) => authorId === who);
    const row = services.map(({ rows }) => rows[path]).find(Boolean);
    try {
      return row?.answer({ school, me, fields, origin: '', header: () => undefined } as never);
    } catch (error) {
      return (error as Error).message;
    }
  };
