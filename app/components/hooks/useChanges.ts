import { useState } from 'react';
import { changedFields } from '#/domain/json';

/**
 * The fields of a form that its user has changed: only these are sent. What was sent once counts as changed from then on,
 * since the server may have it although no response came.
 */
export function useChanges<Form extends object>(form: Form) {
  const [original, setOriginal] = useState<Partial<Form>>(form);
  const changes = changedFields(original, form);
  const markSent = () =>
    setOriginal((before) => {
      const rest = { ...before };
      for (const name in changes) delete rest[name];
      return rest;
    });
  return { changes, markSent };
}
