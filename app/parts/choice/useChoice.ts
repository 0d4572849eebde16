/*
 * Turns the answer of a query into the data of a select and tracks the choice, which holds only
 * for the fields it was made with.
 */
import { useState } from 'react';
import { useQuery } from '#/components';
import type { ApiResponse } from '#/net/response';

type SelectOption = { label: string; value: string };

/** Loads the options of a select. The first is selected until the user picks another. */
export function useChoice<Fields, Entry>(
  query: (fields: Fields) => Promise<ApiResponse<Entry[]>>,
  fields: Fields | undefined,
  toOption: (entry: Entry) => SelectOption,
) {
  const { data: entries = [], busy, failed, refresh } = useQuery(query, fields);
  const data = entries.map(toOption);
  // Compared as text, since callers may pass a new object at each render.
  const fieldsKey = JSON.stringify(fields);
  const [picked, setPicked] = useState<{ fieldsKey?: string; value: string }>();
  // With other fields the old pick no longer matches, so the value falls back to the first option.
  const value = picked?.fieldsKey === fieldsKey ? picked?.value : data[0]?.value;
  return {
    data,
    value: value ?? '',
    isChanged: value !== data[0]?.value,
    busy,
    failed,
    refresh,
    onValueChange: (next: string) => setPicked({ fieldsKey, value: next }),
  };
}
