import { useState } from 'react';
import { useQuery } from '#/components';
import type { Answer } from '#/net/answer';

type Choice = { label: string; value: string };

/** What there is to choose from. The first is chosen until the user picks another. */
export function useChoice<Fields, Entry>(
  ask: (fields: Fields) => Promise<Answer<Entry[]>>,
  fields: Fields | undefined,
  choiceOf: (entry: Entry) => Choice,
) {
  const { data: entries = [], busy, failed, refresh } = useQuery(ask, fields);
  const data = entries.map(choiceOf);
  const place = JSON.stringify(fields);
  const [picked, setPicked] = useState<{ place?: string; value: string }>();
  const value = picked?.place === place ? picked?.value : data[0]?.value;
  return {
    data,
    value: value ?? '',
    busy,
    failed,
    refresh,
    onValueChange: (next: string) => setPicked({ place, value: next }),
  };
}
