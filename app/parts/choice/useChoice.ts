import { useState } from 'react';
import { useAnswer } from '#/components';
import type { Answer } from '#/net/answer';

type Choice = { label: string; value: string };
const NONE: never[] = [];

/** What there is to choose from. The first is chosen until the user picks another. */
export function useChoice<Fields, Entry>(
  ask: (fields: Fields) => Promise<Answer<Entry[]>>,
  fields: Fields | undefined,
  choiceOf: (entry: Entry) => Choice,
) {
  const { data: entries = NONE, busy, failed, refresh } = useAnswer(ask, fields);
  const data = entries.map(choiceOf);
  const [picked, setPicked] = useState<{ from: Entry[]; value: string }>();
  const value = picked?.from === entries ? picked.value : (data[0]?.value ?? '');
  return {
    data,
    value,
    busy,
    failed,
    refresh,
    onValueChange: (next: string) => setPicked({ from: entries, value: next }),
  };
}
