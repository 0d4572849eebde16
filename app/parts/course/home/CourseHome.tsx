import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import { BottomBar, EmptyView, PageContainer, useLatestCallback, useTimeout } from '#/components';
import { getEmptyRemind, WatchType } from '#/domain/courses';
import type { CourseFunction } from '#/domain/functions';
import type { Course, Role } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { rootOf, topLevelOf } from '#/domain/tree';
import { judgeCanWatch } from '#/feedback/courses';
import { CreateBar } from '#/parts/resource/CreateBar';
import { type CourseKind, courseHandlers } from '#/parts/resource/courseHandlers';
import { ResourceList } from '#/parts/resource/ResourceList';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { ClassButton, useClassChoice } from '../ClassButtons';
import { openScanner } from '../showCourse';
import { Assistant } from './Assistant';
import { CourseHeader, HeaderButton } from './CourseHeader';
import { remindOfScale, useCourseHome } from './useCourseHome';
import type { Entry } from './useOpenCourse';

/** What differs in the home of courses of another kind. */
export type HomeKind = {
  functionsOf: (role?: Role) => CourseFunction[];
  resources: CourseKind;
  /** live classes are held in it */
  hasClasses: boolean;
  /** for people who only look on, and are no members */
  entry?: Entry;
  /** stands before the course's name */
  mark?: ReactNode;
};

const NONE: never[] = [];

const SOON = 50;
const LATEST = 400;
/** Whether it is time to draw what the resources need not wait for: right after them, or when they take long. */
function useTimeForRest(hasResources: boolean) {
  const [isTime, setTime] = useState(false);
  const later = useTimeout();
  useEffect(() => later(() => setTime(true), hasResources ? SOON : LATEST), [later, hasResources]);
  return isTime;
}

type CourseHomeProps = { item: Course; kind: HomeKind; children?: ReactNode };

/** Where everything of a course begins: what it leads to, its resources, and the live class. */
export function CourseHome({ item, kind, children }: CourseHomeProps) {
  const { course, role, limit, isOver, content } = useCourseHome(item, kind);
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  const setting = useSelector(({ home }: RootState) => home.teamFiledSetting);
  const classChoice = useClassChoice(course);
  const choice = kind.hasClasses ? classChoice : undefined;
  const { bottom } = useSafeAreaInsets();

  const root = rootOf(tree)?.id;
  const handlers = courseHandlers({ course, folder: root, refresh: content.refresh, kind: kind.resources });
  const mayCreate = judgeRoleHasCourseOperationWeight(role) && root !== undefined;
  const takesPart = !kind.entry;
  // Who only looks on has seen the functions already, while the course was looked up.
  const isComplete = useTimeForRest(root !== undefined) || !takesPart;
  const hasBar = !isOver && (mayCreate || choice !== undefined);
  // Its buttons share the width: what came first would move when the others come.
  const isSettled = root !== undefined || content.data !== undefined || content.failed;

  // Until the school has told what a course that is over leaves open, its students see nothing of it.
  const mayWatch = judgeCanWatch(WatchType.content, role, course, setting);

  const openFunction = useLatestCallback(({ type, route, params, watch }: CourseFunction) => {
    if (isOver && type !== 'manager') return remindOfScale(role, limit);
    if (watch && !judgeCanWatch(watch, role, course, setting)) return;
    push(route, { ...params, item: course });
  });

  return (
    <PageContainer useSafeAreaView={false} style={{ paddingBottom: bottom }}>
      <CourseHeader
        course={course}
        mark={kind.mark}
        functions={isComplete ? kind.functionsOf(course.role) : NONE}
        onFunction={openFunction}
        onHistory={takesPart ? () => push('courseResourceHistory', { item: course, title: '查看记录' }) : undefined}
        actions={takesPart && <HeaderButtons course={course} />}
      />
      <View style={styles.content}>
        {mayWatch || !setting.can_watch_module ? (
          <ResourceList
            rows={mayWatch ? topLevelOf(tree) : NONE}
            tree={tree}
            course={course}
            handlers={handlers}
            pager={content}
            emptyText={getEmptyRemind(role, { limit, isOver })}
          />
        ) : (
          <EmptyView title="课程已结课，禁止访问课程内容" />
        )}
      </View>
      {hasBar && isSettled && (
        <BottomBar>
          {mayCreate && <CreateBar course={course} handlers={handlers} />}
          {choice && <ClassButton course={course} choice={choice} />}
        </BottomBar>
      )}
      {isComplete && takesPart && !isOver && <Assistant above={(hasBar ? 100 : 80) + bottom} />}
      {children}
    </PageContainer>
  );
}

const HeaderButtons = ({ course }: { course: Course }) => (
  <>
    <HeaderButton icon="qrcode" label="课程二维码" onPress={() => push('courseQrcode', { item: course })} />
    <HeaderButton icon="scan" label="扫一扫" onPress={openScanner} />
  </>
);

const styles = StyleSheet.create({ content: { flex: 1, backgroundColor: colors.BG } });
