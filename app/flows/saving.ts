type Save = () => Promise<boolean>;
type Line = { next?: Save; end: Promise<boolean> };

/** What is on its way to the school, by what it belongs to. It gets there even if its screen has closed. */
const lines = new Map<string, Line>();

async function send(id: string, line: Line) {
  let isStored = false;
  try {
    while (line.next) {
      const save = line.next;
      line.next = undefined;
      // Its writer may have left, and would not know that it is missing.
      isStored = (await save()) || (await save());
    }
  } finally {
    lines.delete(id);
  }
  return isStored;
}

/**
 * Stores the versions of a text one after the other, and skips those that are overtaken before their turn comes. Tells
 * whether the newest one has arrived.
 */
export function saveInOrder(id: string, next: Save) {
  const open = lines.get(id);
  if (open) {
    open.next = next;
    return open.end;
  }
  const line = { next } as Line;
  lines.set(id, line);
  line.end = send(id, line);
  return line.end;
}

/** Who reads a text again waits here first, or would go on from an old version. */
export const saved = async (id: string) => void (await lines.get(id)?.end);

const turns = new Map<string, Promise<unknown>>();

/** For changes that all count: each is sent once the one before it has been answered, so that none undoes another. */
export function inTurn<Answer>(id: string, change: () => Promise<Answer>) {
  const mine = (turns.get(id) ?? Promise.resolve()).then(change);
  turns.set(id, mine);
  const leave = () => {
    if (turns.get(id) === mine) turns.delete(id);
  };
  mine.then(leave, leave);
  return mine;
}
