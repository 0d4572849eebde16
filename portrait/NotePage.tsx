import { NOTE_PLACES, type NotePlace } from '#/domain/pageCalls';
import { ask } from './app';
import { Loaded } from './Loaded';
import type { Route } from './route';
import { RichText } from './text/RichText';
import { useSaving } from './useSaving';

function Editor({ place, content }: { place: NotePlace; content: string }) {
  const { store, warning } = useSaving((text: string) => ask('saveNote', { ...place, content: text }));
  return (
    <>
      {warning}
      <RichText text={content} label="笔记" hasTools onChange={(text) => void store(text)} />
    </>
  );
}

/** A note: `#/note?node_id=…&&group_id=…&&type=course|subgroup|document|shared&&mode=edit|preview`. */
export function NotePage({ fields }: Route) {
  const place: NotePlace = {
    node_id: fields.get('node_id') ?? '',
    group_id: fields.get('group_id') ?? '',
    type: NOTE_PLACES.find((place) => place === fields.get('type')) ?? 'course',
  };
  return (
    <main className="sheet">
      <Loaded load={() => ask('note', place)}>
        {({ content }) =>
          fields.get('mode') === 'edit' ? (
            <Editor place={place} content={content} />
          ) : (
            <RichText text={content} label="笔记" />
          )
        }
      </Loaded>
    </main>
  );
}
