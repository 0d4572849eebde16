/*
 * Turns the route's fields into the place of a note and hands TextPage one function to load the
 * text there and one to save it.
 */
import { NOTE_PLACES, type NotePlace } from '#/domain/pageCalls';
import { callApp, saveText } from './app';
import type { Route } from './route';
import { TextPage } from './text/TextPage';

/** A note: `#/note?node_id=…&&group_id=…&&type=course|subgroup|document|shared&&mode=edit|preview`. */
export function NotePage({ fields }: Route) {
  // Both calls use this same place: missing ids become empty strings, and a type outside
  // NOTE_PLACES becomes 'course'.
  const place: NotePlace = {
    node_id: fields.get('node_id') ?? '',
    group_id: fields.get('group_id') ?? '',
    type: NOTE_PLACES.find((place) => place === fields.get('type')) ?? 'course',
  };
  return (
    <TextPage
      label="笔记"
      mode={fields.get('mode')}
      load={() => callApp('note', place)}
      save={(content, before) => saveText(content, before, (written) => callApp('saveNote', { ...place, ...written }))}
    />
  );
}
