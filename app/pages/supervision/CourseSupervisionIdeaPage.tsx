import { useState } from 'react';
import { BarButton, BottomBar, Header, PageContainer } from '#/components';
import { feedbackTitle } from '#/domain/supervision';
import { IdeaList } from '#/parts/supervision/IdeaList';
import { push } from '#/session/navigation';
import { readState } from '#/session/session';

/** The feedback of the signed-in supervisor on the current course. */
export default function CourseSupervisionIdeaPage() {
  // Read once, since the store may drop the course before the screen has closed.
  const [{ course, userId }] = useState(() =>
    readState(({ home, auth }) => ({ course: home.course, userId: auth.user.userId })),
  );
  return (
    <PageContainer>
      <Header title="督导过的建议和意见" />
      <IdeaList
        course={course}
        supervisorUserId={userId}
        onPress={(item) => push('courseSuperIdeaDetail', { item, type: 'edit', title: feedbackTitle(item) })}
      />
      <BottomBar>
        <BarButton
          text="添加督导意见"
          onPress={() => push('courseSuperIdeaDetail', { type: 'add', title: '添加督导意见' })}
        />
      </BottomBar>
    </PageContainer>
  );
}
