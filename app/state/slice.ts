import type { Change, Keyed, On, Page } from '#/actions/action';
import { withPage } from '#/domain/pages';
import { type TreeNode, withoutNode } from '#/domain/tree';

type Next<State, Payload> = (state: State, payload: Payload) => State;
type Describe<State> = (on: <Payload>(creator: On<Payload>, next: Next<State, Payload>) => void) => void;

/** A part of the store: its first state, and a table from actions to small changes. Records are never changed in place. */
export function slice<State extends object>(initial: State, describe: Describe<State>) {
  const table = new Map<string, Next<State, never>>();
  describe((creator, next) => void table.set(creator.type, next as Next<State, never>));
  return (state: State = initial, action: { type: string; payload?: unknown }): State =>
    table.get(action.type)?.(state, action.payload as never) ?? state;
}

type Holding<Field extends string, Value> = Record<Field, Value>;

const copy = <Value>(value: Value): Value => {
  if (Array.isArray(value)) return [...value] as Value;
  return value && typeof value === 'object' ? { ...value } : value;
};

/** The field becomes a copy of the payload; without one, an empty record. */
export const replace =
  <Field extends string>(field: Field) =>
  <State extends Holding<Field, unknown>>(state: State, payload: State[Field]): State => ({
    ...state,
    [field]: copy(payload) ?? {},
  });

type ListRules<Entry, Put> = {
  add: (list: Entry[], entry: Entry) => Entry[];
  put: (old: Entry, change: Put) => Entry;
  remove: (list: Entry[], matches: (entry: Entry) => boolean) => Entry[];
};
export const first = <Entry>(list: Entry[], entry: Entry) => [entry, ...list];
/** For kinds of change that a list does not know. */
export const ignore = <Value>(old: Value) => old;

/** A list of records, each known by its `key`; `rules` say where the list differs from the usual. */
export const list =
  <Entry extends object, Put = Entry>() =>
  <Field extends string>(field: Field, key: keyof Entry, rules: Partial<ListRules<Entry, Put>> = {}) =>
  <State extends Holding<Field, Entry[]>>(state: State, change: Change<Entry, Put>): State => {
    // The list may have been loaded with a new entry before that is added.
    const last = (all: Entry[], entry: Entry) => [...all.filter((known) => known[key] !== entry[key]), entry];
    const { add = last, put = (_: Entry, entry: Put) => entry as unknown as Entry } = rules;
    const { remove = (all: Entry[], matches: (entry: Entry) => boolean) => all.filter((entry) => !matches(entry)) } =
      rules;
    const old: Entry[] = state[field];
    const matches = (entry: Entry) => entry[key] === change.id;
    const next = () => {
      switch (change.method) {
        case 'get':
          return [...change.data];
        case 'add':
          return add(old, change.data);
        case 'put':
          return old.map((entry) => (matches(entry) ? put(entry, change.data) : entry));
        case 'delete':
          return remove(old, matches);
        default:
          return old;
      }
    };
    const changed = next();
    return changed === old ? state : { ...state, [field]: changed };
  };

/** Rules for the list that is a tree. */
export const tree = {
  remove: <Node extends TreeNode>(nodes: Node[], matches: (node: Node) => boolean) => {
    const gone = nodes.find(matches);
    return gone ? withoutNode(nodes, gone.id) : nodes;
  },
};

/** Lists by the id of what they belong to. */
export const keyed =
  <Field extends string>(field: Field) =>
  <Entry, State extends Holding<Field, Keyed<Entry>[]>>(state: State, entry: Keyed<Entry>): State => {
    const old: Keyed<Entry>[] = state[field];
    return {
      ...state,
      [field]: old.some(({ id }) => id === entry.id)
        ? old.map((kept) => (kept.id === entry.id ? entry : kept))
        : [...old, entry],
    };
  };

/** A list that grows page by page; the first page starts it over. */
export const paged =
  <Field extends string>(field: Field) =>
  <Entry extends { id: string }, State extends Holding<Field, Entry[]>>(
    state: State,
    { page, data }: Page<Entry>,
  ): State => ({
    ...state,
    [field]: page === 1 ? [...data] : withPage<Entry>(state[field], data, ({ id }) => id),
  });
