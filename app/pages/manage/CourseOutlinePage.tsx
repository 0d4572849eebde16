/*
 * Opens one outline chapter as a local web page, for reading or editing depending on `mode`, and
 * hands each edit to `writeOnPage`. A title in the route parameters takes precedence over that of
 * the chapter.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { WrittenText } from '#/domain/pageCalls';
import { localPageHandlers } from '#/flows/pageCalls';
import { writeOnPage } from '#/flows/texts/saving';
import { localPath } from '#/net/localPath';
import { useCourseId } from '#/parts/course/useCourseId';
import { WebPage } from '#/parts/web/WebPage';
import { localPage } from '#/platform/localPage';
import type { Routes } from '#/session/routes';

/** A chapter of the current course's outline. Each change is stored at once. */
export default function CourseOutlinePage({ route }: NativeStackScreenProps<Routes, 'courseOutline'>) {
  const { item, mode, title } = route.params;
  const group_id = useCourseId();
  // Shared by the address and the save, so that the chapter shown is also the one written to.
  const at = { group_id, outline_id: item.id };
  const onRichChange = (written: WrittenText) => writeOnPage({ kind: 'chapter', at }, written);
  return (
    <WebPage
      title={title ?? item.title}
      isSlow
      address={localPage(localPath('groupOutline', { ...at, mode }))}
      handlers={{ ...localPageHandlers, onRichChange }}
    />
  );
}
