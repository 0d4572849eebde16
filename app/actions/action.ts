/** The server has refused the request: its error code and message. */
export type RefusedResponse = { success: false; code: number; message: string };
/** The outcome of a request: accepted, refused by the server, or `undefined` when no response came. */
export type ApiResponse<Data = unknown> = { success: true; data: Data } | RefusedResponse | undefined;

declare const answer: unique symbol;
/** An action. `Data` is what `dispatchAsync` resolves with. */
export type TypedAction<P = unknown, Data = unknown> = { type: string; payload: P; readonly [answer]?: Data };
/** Calling it makes the action; flows and slices match on its `type`. */
export type ActionCreator<P, Data = unknown> = { readonly type: string } & ((
  ...payload: undefined extends P ? [payload?: P] : [payload: P]
) => TypedAction<P, Data>);

export const action = <P = undefined, Data = unknown>(type: string): ActionCreator<P, Data> =>
  Object.assign((payload?: P) => (payload === undefined ? { type } : { type, payload }), {
    type,
  }) as unknown as ActionCreator<P, Data>;

/** What list actions carry: which entry, the kind of change, and the new content. */
export type ListChange<Entry, Put = Entry> =
  | { method: 'get'; id?: string; data: Entry[] }
  | { method: 'add'; id?: string; data: Entry }
  | { method: 'put'; id?: string; data: Put }
  | { method: 'delete'; id: string; data?: Partial<Entry> };

/** One page of a list that grows while the user scrolls; page 1 replaces the list. */
export type Page<Entry> = { page: number; data: Entry[] };

/** The entries that belong to one parent, under its id. */
export type Keyed<Entry> = { id: string; data: Entry[] };
