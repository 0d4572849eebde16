import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { localPageHandlers } from '#/flows/pageCalls';
import { saveInOrder } from '#/flows/saving';
import { localPath } from '#/net/localPath';
import { WebPage } from '#/parts/web/WebPage';
import { localPage } from '#/platform/localPage';
import type { Routes } from '#/session/routes';
import { ask } from '#/session/session';
import type { RootState } from '#/state';

/** A chapter of what the open course says about itself. Each change is stored at once. */
export default function CourseOutlinePage({ route }: NativeStackScreenProps<Routes, 'courseOutline'>) {
  const { item, mode, title } = route.params;
  const [{ id: group_id = '' }] = useState(useSelector(({ home }: RootState) => home.course));
  const course_outline_id = item.id;
  const save = (content: string) =>
    saveInOrder(course_outline_id, async () => {
      const change = { group_id, course_outline_id, content, hideToast: true };
      return (await ask(HomeActions.putCourseOutline(change)))?.success === true;
    });
  return (
    <WebPage
      title={title ?? item.title}
      isSlow
      address={localPage(localPath('groupOutline', { group_id, outline_id: course_outline_id, mode }))}
      handlers={{ ...localPageHandlers, onRichChange: ({ content }: { content: string }) => save(content) }}
    />
  );
}
