import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors } from '#/assets/theme';
import {
  AppIcon,
  CustomPressable,
  Draggable,
  PageContainer,
  QueryView,
  Title,
  useAppSize,
  useQuery,
} from '#/components';
import { getCourseFuncItems } from '#/domain/menuTiles';
import type { Course } from '#/domain/records';
import { toast_fail, toast_info } from '#/feedback/toast';
import { getGroupInfoBySiteId } from '#/flows/course/queryCourse';
import { pop } from '#/session/navigation';
import { userRoleSelector } from '#/state/selectors';
import { type FolderRoute, standardKind } from '../../resource/courseHandlers';
import { CourseHeader } from './CourseHeader';
import { CourseHome, type HomeKind } from './CourseHome';
import { Entry } from './useAsCurrentCourse';

/** The home of a course as supervisors and reviewers see it. */
export const watchedKind = (folderRoute: FolderRoute): HomeKind => ({
  functionsOf: getCourseFuncItems,
  resources: { ...standardKind, folderRoute },
  hasClasses: true,
  entry: Entry.observer,
});

type WatchedCourseProps = {
  /** what the user's list knows of the course; its teachers are used later, too */
  listEntry: Pick<Course, 'name' | 'teachers' | 'cover_img'> & { site_id: string };
  kind: HomeKind;
  /** returns why the course may not be viewed, if so */
  problemOf?: (course: Course) => string | undefined;
  /** the button that opens the user's feedback on the course */
  opinions: { text: string; show: (course: Course) => void };
};

/** The home of a course for users who only observe it to give feedback. */
export function WatchedCourse({ listEntry, kind, problemOf = () => undefined, opinions }: WatchedCourseProps) {
  const { site_id } = listEntry;
  const role = useSelector(userRoleSelector);
  const { data, ...answer } = useQuery(getGroupInfoBySiteId, { site_id }, { once: true });
  const problem = data && problemOf(data);
  useEffect(() => {
    if (!problem) return;
    toast_fail(problem);
    pop();
  }, [problem]);

  if (!data || problem) {
    return (
      <PageContainer useSafeAreaView={false}>
        <CourseHeader
          course={listEntry}
          functions={kind.functionsOf()}
          onFunction={() => toast_info('课程数据异常，无法访问')}
        />
        <QueryView {...answer} />
      </PageContainer>
    );
  }
  // Members of the course only observe here, too.
  const course = { ...data, role, teachers: listEntry.teachers ?? data.teachers };
  return (
    <CourseHome item={course} kind={kind}>
      <OpinionsButton text={opinions.text} onPress={() => opinions.show(course)} />
    </CourseHome>
  );
}

const SIZE = 60;
const MARGIN = 20;

function OpinionsButton({ text, onPress }: { text: string; onPress: () => void }) {
  const { width, height } = useAppSize();
  const right = width - SIZE - MARGIN;
  const maxTop = height - SIZE - MARGIN;
  return (
    <Draggable left={right} top={maxTop} minX={MARGIN} maxX={right} minY={MARGIN} maxY={maxTop}>
      <CustomPressable style={styles.button} onPress={onPress}>
        <AppIcon.supervision_idea size={24} color={colors.WHITE} />
        <Title title={text} style={styles.text} />
      </CustomPressable>
    </Draggable>
  );
}

const styles = StyleSheet.create({
  button: {
    ...baseStyles.column_hc_vc,
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    backgroundColor: colors.BLUE,
  },
  text: { fontSize: 10, lineHeight: 14, fontWeight: 'bold', color: colors.WHITE },
});
