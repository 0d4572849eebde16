/*
 * Shows a course to a user who is not a member and lets them collect it or apply to join. Access
 * comes first: `useVisit` enters the course as a visitor, and the resources are requested after
 * that. The rows are read from the store, while `content` carries the state of the query and its
 * retry. `hasAccess` decides whether the outline shows and when the visit is recorded. `JoinBar`
 * doesn't depend on access, and a successful application ends by closing the page.
 */
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  FailedLine,
  IconButton,
  PageContainer,
  type Pager,
  Rows,
  ScrollSelectBar,
  SettingItem,
  useQuery,
  useSubmit,
} from '#/components';
import { joinProblem } from '#/domain/joining';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { VISITOR } from '#/domain/roles';
import { topLevelOf } from '#/domain/tree';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_fail, withSpinner } from '#/feedback/toast';
import type { ApiResponse } from '#/net/response';
import { ApplyJoinClassModal, type ApplyJoinClassModalRef } from '#/parts/course/ApplyJoinClassModal';
import { CourseHeader } from '#/parts/course/home/CourseHeader';
import { Entry, useAsCurrentCourse } from '#/parts/course/home/useAsCurrentCourse';
import { OutlineRows } from '#/parts/course/OutlineRows';
import { setCourseCollect } from '#/parts/course/setCourseCollect';
import { enterOwnCourse, showAnnouncements } from '#/parts/course/showCourse';
import { explainRefusal, isAlreadyMember } from '#/parts/course/useJoinCourse';
import { courseHandlers, standardKind } from '#/parts/resource/courseHandlers';
import { ResourceList } from '#/parts/resource/ResourceList';
import { currentScreen, push } from '#/session/navigation';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * The key is the index, and the page compares `tab` with 0, so the overview must stay first.
 */
const TABS = ['课程概况', '课程内容'].map((title, key) => ({ key, title }));
/**
 * The spread has to come first, or a `folderRoute` in `standardKind` would win.
 */
const kind = { ...standardKind, folderRoute: 'courseVisitFolder' } as const;

/** The overview and resources of a course for visitors, who can collect it and apply to join it. */
export function CourseVisit({ item }: { item: Course }) {
  // Copied at the first render only, so the object stays the same between renders and later
  // changes of `item` are ignored. The role is overwritten whatever the caller passed.
  const [course] = useState<Course>(() => ({ ...item, role: VISITOR }));
  const [tab, setTab] = useState(0);
  const { content, hasAccess } = useVisit(course);
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  const handlers = courseHandlers({ course, refresh: content.refresh, kind });
  const { bottom } = useSafeAreaInsets();
  return (
    <PageContainer useSafeAreaView={false} style={{ paddingBottom: bottom }}>
      <CourseHeader course={course} actions={<CollectButton course={course} />} />
      <ScrollSelectBar
        source={TABS}
        selectedIndex={tab}
        onSelect={({ key }) => setTab(key)}
        isScroll={false}
        style={styles.tabs}
        spaceDistance={0}
        textWarpStyle={styles.tab}
        textStyle={styles.tabTitle}
        selectStyle={styles.chosen}
      />
      {tab === 0 ? (
        <>
          <Overview course={course} hasAccess={hasAccess} content={content} />
          <JoinBar course={course} />
        </>
      ) : (
        <View style={styles.content}>
          <ResourceList rows={topLevelOf(tree)} tree={tree} course={course} handlers={handlers} pager={content} />
        </View>
      )}
    </PageContainer>
  );
}

/** Requests access for the visitor, and loads the resources. Each visit is recorded once. */
function useVisit(course: Course) {
  const { id: group_id } = course;
  const { isOpen, enter } = useAsCurrentCourse(course);
  const [hasAccess, setHasAccess] = useState(false);
  // The outcomes of `enter` are kept apart: `false` becomes an empty success, another falsy value
  // returns nothing, which the query reports as failed, and otherwise the resources are requested.
  const load = async (place: { group_id: string }): Promise<ApiResponse<ResourceNode[]>> => {
    const isAllowed = await enter(Entry.visitor);
    // A refusal is no error: a retry would not help, but the user can still apply.
    if (isAllowed === false) return { success: true, data: [] };
    if (!isAllowed) return;
    // Set before the resources are requested, so the outline shows even if that request fails.
    setHasAccess(true);
    return dispatchAsync(HomeActions.getGroupResources(place));
  };
  // While `isOpen` is false the query gets `undefined` in place of its fields, which holds `load`
  // back.
  const content = useQuery(load, isOpen ? { group_id } : undefined, { once: true });
  // `hasAccess` never returns to false, so a refresh that sets it again doesn't run this effect a
  // second time.
  useEffect(() => {
    if (hasAccess) dispatch(HomeActions.groupVisitRecorder({ group_id, role_type: 'normal' }));
  }, [hasAccess, group_id]);
  return { content, hasAccess };
}

function CollectButton({ course }: { course: Course }) {
  const { site_id = '', enshrine_status = false } = course;
  // Only the first `enshrine_status` counts, so the caller must know it before it renders this
  // page.
  const [isCollected, setCollected] = useState(enshrine_status);
  const { submit } = useSubmit();
  const change = async () => {
    const answer = await setCourseCollect(site_id, !isCollected);
    // The icon changes only after the server has agreed; after a failure it keeps its state, and
    // the next press asks for the same change.
    if (answer?.success) setCollected(!isCollected);
  };
  return (
    <IconButton
      icon="collect"
      label={isCollected ? '取消收藏' : '收藏'}
      color={isCollected ? colors.RED : colors.WHITE}
      style={styles.collect}
      onPress={() => submit(() => withSpinner(change))}
    />
  );
}

type OverviewProps = { course: Course; hasAccess: boolean; content: Pager };

/**
 * Announcements and description can be opened without access, but the outline needs it. After a
 * refusal neither the outline nor the failed line shows, since `load` reported success.
 */
const Overview = ({ course, hasAccess, content }: OverviewProps) => (
  <ScrollView contentContainerStyle={styles.overview}>
    <Rows>
      <SettingItem title="课程公告" onPress={() => showAnnouncements(course.id)} />
      <SettingItem title="课程简介" onPress={() => push('courseDescription', { mode: 'preview' })} />
    </Rows>
    {hasAccess ? (
      <OutlineRows course={course} mode="preview" />
    ) : (
      content.failed && <FailedLine onRetry={content.retry} />
    )}
  </ScrollView>
);

function JoinBar({ course }: { course: Course }) {
  const modal = useRef<ApplyJoinClassModalRef>(null);
  const apply = () => {
    // Whether the user can join a private course is up to the server.
    const problem = joinProblem({ ...course, public_type: undefined });
    if (problem) return toast_fail(problem);
    if (!judgeGroupIsEnd(course)) void modal.current?.show({ group_id: course.id, data: course });
  };
  const join = async ({ id, join_type }: Course, class_id: string, role: Role) => {
    // Taken before the request, since the user may have moved to another screen by the time of the
    // answer.
    const screen = currentScreen();
    const answer = await dispatchAsync(HomeActions.applyJoinGroup({ group_id: id, join_type, class_id, role }));
    // An existing membership counts only while this page is on top; otherwise the user would be
    // pulled into the course from another screen.
    const isMember = isAlreadyMember(answer) && screen.isOnTop();
    if (!answer?.success && !isMember) return void explainRefusal(answer, course);
    modal.current?.hide();
    screen.close();
    // After a fresh application the page just closes. Only a user who was already a member goes on
    // to the course, and `close` comes first so that this page doesn't stay beneath it.
    if (isMember) void enterOwnCourse(id);
  };
  return (
    <BottomBar>
      <BarButton text="申请加入" onPress={apply} />
      <ApplyJoinClassModal ref={modal} onSubmit={join} />
    </BottomBar>
  );
}

const styles = StyleSheet.create({
  tabs: { padding: sizes.WarpInTextLineDistance, backgroundColor: colors.WHITE },
  tab: { flex: 1, paddingVertical: 0 },
  tabTitle: {
    alignSelf: 'stretch',
    borderRadius: sizes.SmallRadius,
    lineHeight: 36,
    textAlign: 'center',
    overflow: 'hidden',
  },
  chosen: { color: colors.WHITE, backgroundColor: colors.BLUE },
  collect: { ...baseStyles.row_hc_vc, width: 44, height: 44 },
  content: { flex: 1 },
  overview: { flexGrow: 1, gap: sizes.ListWarpInColumnDistance, padding: sizes.WarpRowDistance },
});
