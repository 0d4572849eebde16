import type { Account } from './records/accounts';
import type { School } from './school';
import type { Fields, Shape } from './shapes';

/** One request on its way through a service. */
export type Call<F = Record<string, never>> = {
  school: School;
  /** Who is signed in. */
  me: Account;
  fields: F;
  /** The body, where it is a list rather than a record. */
  list: unknown[];
  header(name: string): string | undefined;
  /** Address under which the caller reached the school, such as `http://localhost:8080`. */
  origin: string;
};
export type Caller = Pick<Call, 'school' | 'me'>;

export type Row = {
  needs: Shape;
  answer(call: Call<never>): unknown;
  /** Answers people who are not signed in, too. */
  open?: boolean;
  form?: Form;
};

/** What a path needs, and what it answers. */
export const on = <S extends Shape>(needs: S, answer: (call: Call<Fields<S>>) => unknown): Row => ({ needs, answer });
/** The same for people who are not signed in. */
export const open = <S extends Shape>(needs: S, answer: (call: Call<Fields<S>>) => unknown): Row => ({
  needs,
  answer,
  open: true,
});

/** An answer that goes out as it stands, without an envelope. */
export class Bare {
  constructor(readonly body: unknown) {}
}

/** The envelopes in which the school's services answer. Users read the `msg` of a refusal as it is. */
export const forms = {
  ov: {
    accept: (data: unknown) => ({ success: true, code: 200, message: '', data: data ?? null }),
    refuse: (code: number, message: string) => ({ success: false, code, message, data: null }),
  },
  qm: {
    accept: (result: unknown) => ({ code: 200, msg: '', result: result ?? null }),
    refuse: (code: number, msg: string) => ({ code, msg, result: null }),
  },
  /** some paths of the second family succeed with code 0 */
  qm0: {
    accept: (result: unknown) => ({ code: 0, msg: '', result: result ?? null }),
    refuse: (code: number, msg: string) => ({ code, msg, result: null }),
  },
};
export type Form = keyof typeof forms;

/** A family of paths below one of the school's prefixes: `'GET group/student/groups': on({…}, …)`. */
export type Service = { prefix: string; form: Form; rows: Record<string, Row> };
export const service = (prefix: string, form: Form, rows: Record<string, Row>): Service => ({ prefix, form, rows });
