import { useState } from 'react';
import { Header, PageContainer } from '#/components';
import { feedbackTitle } from '#/domain/supervision';
import { IdeaList } from '#/parts/supervision/IdeaList';
import { push } from '#/session/navigation';
import { readState } from '#/session/session';

/** The feedback of supervisors on the current course, for its teachers. */
export default function CourseIdeaPage() {
  // Read once, since the store may drop the course before the screen has closed.
  const [course] = useState(() => readState(({ home }) => home.course));
  return (
    <PageContainer>
      <Header title="督导反馈" />
      <IdeaList
        course={course}
        onPress={(item) => push('courseSuperIdeaDetail', { item, type: 'preview', title: feedbackTitle(item) })}
      />
    </PageContainer>
  );
}
