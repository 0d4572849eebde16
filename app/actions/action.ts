import type { SubResourceGroup } from '#/domain/records';

/** One named change or wish: calling it makes the action, `type` is how flows and slices recognise it. */
export type On<P> = { readonly type: string } & ((...payload: undefined extends P ? [payload?: P] : [payload: P]) => {
  type: string;
  payload: P;
});

export const action = <P = undefined>(type: string): On<P> =>
  Object.assign((payload?: P) => (payload === undefined ? { type } : { type, payload }), { type }) as unknown as On<P>;

/** What list actions carry: which entry, the kind of change, and the new content. */
export type Change<Entry, Put = Entry> =
  | { method: 'get'; id?: string; data: Entry[] }
  | { method: 'add'; id?: string; data: Entry }
  | { method: 'put'; id?: string; data: Put }
  | { method: 'delete'; id: string; data?: Partial<Entry> };

/** The same for what lies in folders: the node names its folder, and a load brings all folders. */
export type FolderChange<Node> =
  | { method: 'get'; id?: string; data: SubResourceGroup<Node>[] }
  | { method: 'add' | 'put'; id?: string; data: Node }
  | { method: 'delete'; id: string; data: { parent_id: string } };

/** One page of a list that grows while the user scrolls; page 1 starts it over. */
export type Page<Entry> = { page: number; data: Entry[] };

/** For screens that must know when a request is over: whether its answer was accepted. */
export type Settled = { settled?: (accepted: boolean) => void };

/** The entries that belong to one parent, under its id. */
export type Keyed<Entry> = { id: string; data: Entry[] };

/** What a screen learns that must know of a refusal too. */
export type Outcome<Data = unknown> = { success: true; data: Data } | { success: false; code: number; message: string };
