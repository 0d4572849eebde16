import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { FailedView, Header, IconButton, LoadingView, PageContainer, type Pager } from '#/components';
import { previewOf } from '#/domain/classroomCourseware';
import type { Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import type { RootState } from '#/state';
import { previews } from '../preview';
import { OfferedCourseware } from './OfferedCourseware';

type ClassPageProps = {
  title: string;
  titleIcon?: ReactNode;
  /** stands at the right of the title */
  badge?: ReactNode;
  role: Role;
  isSpeaker?: boolean;
  onMenu: () => void;
  /** how entering the class goes */
  entry: Partial<Pager>;
  /** stands where the courseware would be while nothing plays */
  empty: ReactNode;
  /** lies over the courseware */
  children?: ReactNode;
};

/** The screen of a live class: what plays, and a header with the way to everything else. */
export function ClassPage({
  title,
  titleIcon,
  badge,
  role,
  isSpeaker = false,
  onMenu,
  entry,
  empty,
  children,
}: ClassPageProps) {
  const courseware = useSelector(({ im }: RootState) => im.playCourseware);
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  // What has become a task since is another page for students.
  const published = role === STUDENT && Boolean(nodeOf(tree, courseware.node_id)?.published);
  const player = `${courseware.node_id} ${published}`;
  const [filledBy, setFilledBy] = useState<string>();
  const isFilled = filledBy === player;
  const kind = previewOf(courseware);
  const Preview = kind && previews[kind];

  return (
    <PageContainer style={isFilled && styles.black}>
      {!isFilled && (
        <Header
          title={title}
          titleIcon={titleIcon}
          LeftAction={<IconButton icon="menu" label="菜单" size={sizes.BigMoreIcon} onPress={onMenu} />}
        >
          {badge}
        </Header>
      )}
      <View style={styles.content}>
        {!courseware.node_id &&
          (entry.failed && entry.retry ? (
            <FailedView onRetry={entry.retry} />
          ) : (
            <LoadingView showLoading={entry.busy}>{empty}</LoadingView>
          ))}
        {Preview && (
          <Preview
            key={player}
            courseware={courseware}
            role={role}
            isSpeaker={isSpeaker}
            onShowNav={(show) => setFilledBy(show ? undefined : player)}
          />
        )}
        {!isFilled && children}
      </View>
      <OfferedCourseware />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  black: { backgroundColor: colors.BLACK },
  content: { flex: 1 },
});
