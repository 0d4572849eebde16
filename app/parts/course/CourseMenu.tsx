import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { CustomImage, Header, PageContainer, Row, Rows } from '#/components';
import { courseScale } from '#/domain/courses';
import type { Course } from '#/domain/records';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { remindOfScale } from './home/useCourseHome';

export type MenuPageEntry = {
  title: string;
  picture: number;
  open: () => void;
  /** also available in a course with more people than the platform supports */
  ignoresLimit?: boolean;
  /** not available yet: `open` only says so */
  isUnavailable?: boolean;
};
type MenuPageProps = { title: string; entries: MenuPageEntry[] };

/** A screen that is only a menu. */
export const MenuPage = ({ title, entries }: MenuPageProps) => (
  <PageContainer>
    <Header title={title} />
    <ScrollView contentContainerStyle={styles.menu}>
      {entries.map((entry) => (
        <Rows key={entry.title} style={entry.isUnavailable && styles.closed}>
          <Row
            picture={<CustomImage source={entry.picture} style={styles.picture} />}
            title={entry.title}
            onPress={entry.open}
          />
        </Rows>
      ))}
    </ScrollView>
  </PageContainer>
);

type CourseMenuProps = MenuPageProps & { course: Course };

/** The same for a course. If it has too many people, most entries only show a message. */
export function CourseMenu({ title, course, entries }: CourseMenuProps) {
  const role = useSelector(userRoleSelector);
  const config = useSelector(({ home }: RootState) => home.courseConfig);
  const { limit, isOver } = courseScale(course, config);
  const showLimit = () => remindOfScale(role, limit);
  const availableEntries = entries.map((entry) =>
    isOver && !entry.ignoresLimit ? { ...entry, open: showLimit } : entry,
  );
  return <MenuPage title={title} entries={availableEntries} />;
}

const styles = StyleSheet.create({
  menu: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  picture: { width: 32, height: 32 },
  closed: { backgroundColor: colors.GRAY },
});
