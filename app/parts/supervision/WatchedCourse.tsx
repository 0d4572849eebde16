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
import { getCourseFuncItems } from '#/domain/functions';
import type { Course } from '#/domain/records';
import { toast_fail, toast_info } from '#/feedback/toast';
import { getGroupInfoBySiteId } from '#/flows/courseCalls';
import { type FolderRoute, ordinary } from '#/parts/resource/courseHandlers';
import { pop } from '#/session/navigation';
import { userRoleSelector } from '#/state/selectors';
import { CourseHeader } from '../course/home/CourseHeader';
import { CourseHome, type HomeKind } from '../course/home/CourseHome';
import { Entry } from '../course/home/useOpenCourse';

/** The home of a course as supervisors and reviewers see it. */
export const watched = (folderRoute: FolderRoute): HomeKind => ({
  functionsOf: getCourseFuncItems,
  resources: { ...ordinary, folderRoute },
  hasClasses: true,
  entry: Entry.observer,
});

type WatchedCourseProps = {
  /** what the user's list told of it; its teachers hold good later, too */
  known: Pick<Course, 'name' | 'teachers' | 'cover_img'> & { site_id: string };
  kind: HomeKind;
  /** why the course may not be looked at */
  problemOf?: (course: Course) => string | undefined;
  /** where this user's opinion of the course goes */
  opinions: { text: string; show: (course: Course) => void };
};

/** A course that the user only looks at, to give an opinion of it. */
export function WatchedCourse({ known, kind, problemOf = () => undefined, opinions }: WatchedCourseProps) {
  const { site_id } = known;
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
          course={known}
          functions={kind.functionsOf()}
          onFunction={() => toast_info('课程数据异常，无法访问')}
        />
        <QueryView {...answer} />
      </PageContainer>
    );
  }
  // Even to somebody who belongs to it: here they only look.
  const course = { ...data, role, teachers: known.teachers ?? data.teachers };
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
  const lowest = height - SIZE - MARGIN;
  return (
    <Draggable left={right} top={lowest} minX={MARGIN} maxX={right} minY={MARGIN} maxY={lowest}>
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
