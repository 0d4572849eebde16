/*
 * Puts a course's home together from store data, the hook that loads it and the `HomeKind` that
 * says what its kind offers. For members, the functions and the assistant follow after the
 * resource list, while the bar waits until its buttons are known. The role, the size limit and the
 * settings of an ended course decide what is shown, and a tap on a function has to pass such
 * checks before it navigates.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import { BottomBar, EmptyView, PageContainer, useLatestCallback, useNow, useTimeout } from '#/components';
import { getEmptyRemind, mayWatch, WatchType } from '#/domain/courses';
import type { CourseFunction } from '#/domain/menuTiles';
import type { Course, Role } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { rootOf, topLevelOf } from '#/domain/tree';
import { judgeCanWatch } from '#/feedback/courses';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { CreateBar } from '../../resource/CreateBar';
import { type CourseKind, courseHandlers } from '../../resource/courseHandlers';
import { ResourceList } from '../../resource/ResourceList';
import { LiveClassButton, useLiveClassAction } from '../LiveClassButton';
import { openScanner } from '../showCourse';
import { Assistant } from './Assistant';
import { CourseHeader, HeaderButton } from './CourseHeader';
import type { Entry } from './useAsCurrentCourse';
import { remindOfScale, useCourseHome } from './useCourseHome';

/** What differs between kinds of courses. */
export type HomeKind = {
  /**
   * Gets `course.role`, which may be missing, so it has to answer for undefined too.
   */
  functionsOf: (role?: Role) => CourseFunction[];
  resources: CourseKind;
  /** whether it has live classes */
  hasClasses: boolean;
  /** for users who are no members */
  entry?: Entry;
  /** shown before the course's name */
  mark?: ReactNode;
};

/**
 * One shared array, so that an empty list is the same prop on every render.
 */
const EMPTY: never[] = [];

/**
 * If the resources are there 100 ms after mounting, the rest follows at about 150 ms; if they stay
 * away, at 400 ms.
 */
const REST_DELAY_MS = 50;
const MAX_REST_DELAY_MS = 400;
/** Whether to render everything besides the resources: right after them, or earlier if they take long. */
function useShouldRenderRest(hasResources: boolean) {
  // Goes from false to true once and never back, so later changes of the resources hide nothing.
  const [isReady, setReady] = useState(false);
  const runLater = useTimeout();
  useEffect(
    () => runLater(() => setReady(true), hasResources ? REST_DELAY_MS : MAX_REST_DELAY_MS),
    [runLater, hasResources],
  );
  return isReady;
}

type CourseHomeProps = { item: Course; kind: HomeKind; children?: ReactNode };

/** The home of a course: its functions, resources and live class. */
export function CourseHome({ item, kind, children }: CourseHomeProps) {
  const { course, role, limit, isOver, content } = useCourseHome(item, kind);
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  // As long as this has no `can_watch_module`, users who may not see the content get an empty
  // list; after that, the message that the course has ended.
  const setting = useSelector(({ home }: RootState) => home.teamFiledSetting);
  // A hook has to run on every render, so a kind without live classes only discards its answer.
  const classAction = useLiveClassAction(course);
  const liveClassAction = kind.hasClasses ? classAction : undefined;
  const { bottom } = useSafeAreaInsets();

  // Undefined until the tree has a root. The handlers take it as their folder, so `mayCreate`
  // waits for it.
  const root = rootOf(tree)?.id;
  const handlers = courseHandlers({ course, folder: root, refresh: content.refresh, kind: kind.resources });
  const mayCreate = judgeRoleHasCourseOperationWeight(role) && root !== undefined;
  // An `entry` marks users who are no members: they get no history, header buttons or assistant.
  const takesPart = !kind.entry;
  // Non-members have seen the functions already, while the course was loading.
  const isComplete = useShouldRenderRest(root !== undefined) || !takesPart;
  // Also sets the assistant's distance from the bottom before the bar itself is shown: with a
  // bottom inset of 34 it is 134 with a bar and 114 without.
  const hasBar = !isOver && (mayCreate || liveClassAction !== undefined);
  // The buttons share the width: the first would move when another one appears.
  const isBarComplete = root !== undefined || content.data !== undefined || content.failed;

  // Until the settings of an ended course have loaded, its students see none of its content.
  const seesContent = mayWatch(WatchType.content, role, course, setting, useNow());

  const openFunction = useLatestCallback(({ type, route, params, watch }: CourseFunction) => {
    // The size limit comes first and spares only the manager function; one with `watch` must then
    // pass that check as well.
    if (isOver && type !== 'manager') return remindOfScale(role, limit);
    if (watch && !judgeCanWatch(watch, role, course, setting)) return;
    // `item` comes last, so the course replaces any `item` among the params.
    push(route, { ...params, item: course });
  });

  return (
    <PageContainer useSafeAreaView={false} style={{ paddingBottom: bottom }}>
      <CourseHeader
        course={course}
        mark={kind.mark}
        functions={isComplete ? kind.functionsOf(course.role) : EMPTY}
        onFunction={openFunction}
        onHistory={takesPart ? () => push('courseResourceHistory', { item: course, title: '查看记录' }) : undefined}
        actions={takesPart && <HeaderButtons course={course} />}
      />
      <View style={styles.content}>
        {seesContent || !setting.can_watch_module ? (
          <ResourceList
            rows={seesContent ? topLevelOf(tree) : EMPTY}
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
      {hasBar && isBarComplete && (
        <BottomBar>
          {mayCreate && <CreateBar course={course} handlers={handlers} />}
          {liveClassAction && <LiveClassButton course={course} action={liveClassAction} />}
        </BottomBar>
      )}
      {isComplete && takesPart && !isOver && <Assistant bottomMargin={(hasBar ? 100 : 80) + bottom} />}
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
