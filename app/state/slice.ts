import type { ActionCreator, Keyed, ListChange, Page } from '#/actions/action';
import { appendPage } from '#/domain/paging';
import { type TreeNode, withoutNode } from '#/domain/tree';

type Reducer<State, Payload> = (state: State, payload: Payload) => State;
type Builder<State> = (
  on: <Payload>(creator: ActionCreator<Payload>, reducer: Reducer<State, Payload>) => void,
) => void;

/** A part of the store: its initial state, and a small reducer for each action. Records are never mutated. */
export function slice<State extends object>(initial: State, build: Builder<State>) {
  const reducers = new Map<string, Reducer<State, never>>();
  build((creator, reducer) => void reducers.set(creator.type, reducer as Reducer<State, never>));
  return (state: State = initial, action: { type: string; payload?: unknown }): State =>
    reducers.get(action.type)?.(state, action.payload as never) ?? state;
}

type Holding<Field extends string, Value> = Record<Field, Value>;

const copy = <Value>(value: Value): Value => {
  if (Array.isArray(value)) return [...value] as Value;
  return value && typeof value === 'object' ? { ...value } : value;
};

/** Sets the field to a copy of the payload; without one, to an empty record. */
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
/** For kinds of change that a list ignores. */
export const ignore = <Value>(old: Value) => old;

/** A list of records, identified by their `key`; `rules` override the default changes. */
export const list =
  <Entry extends object, Put = Entry>() =>
  <Field extends string>(field: Field, key: keyof Entry, rules: Partial<ListRules<Entry, Put>> = {}) =>
  <State extends Holding<Field, Entry[]>>(state: State, change: ListChange<Entry, Put>): State => {
    // The list may have been loaded with the new entry before that is added.
    const append = (all: Entry[], entry: Entry) => [...all.filter((other) => other[key] !== entry[key]), entry];
    const { add = append, put = (_: Entry, entry: Put) => entry as unknown as Entry } = rules;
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

/** Rules for a list that is a tree: removing a node removes everything below it. */
export const tree = {
  remove: <Node extends TreeNode>(nodes: Node[], matches: (node: Node) => boolean) => {
    const removed = nodes.find(matches);
    return removed ? withoutNode(nodes, removed.id) : nodes;
  },
};

/** Lists by the id of their parent. */
export const keyed =
  <Field extends string>(field: Field) =>
  <Entry, State extends Holding<Field, Keyed<Entry>[]>>(state: State, entry: Keyed<Entry>): State => {
    const old: Keyed<Entry>[] = state[field];
    return {
      ...state,
      [field]: old.some(({ id }) => id === entry.id)
        ? old.map((other) => (other.id === entry.id ? entry : other))
        : [...old, entry],
    };
  };

/** A list that grows page by page; the first page replaces it. */
export const paged =
  <Field extends string>(field: Field) =>
  <Entry extends { id: string }, State extends Holding<Field, Entry[]>>(
    state: State,
    { page, data }: Page<Entry>,
  ): State => ({
    ...state,
    [field]: page === 1 ? [...data] : appendPage<Entry>(state[field], data, ({ id }) => id),
  });
