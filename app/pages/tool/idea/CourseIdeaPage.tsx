import { useState } from 'react';
import { Header, PageContainer } from '#/components';
import { feedbackTitle } from '#/domain/supervision';
import { IdeaList } from '#/parts/supervision/IdeaList';
import { push } from '#/session/navigation';
import { readState } from '#/session/session';

/** What supervisors have written about the open course, for those who teach it. */
export default function CourseIdeaPage() {
  // When the screen closes, the course may have closed already.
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
