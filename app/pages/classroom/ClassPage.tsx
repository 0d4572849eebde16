import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { FailedView, Header, IconButton, LoadingView, PageContainer, type Pager } from '#/components';
import { previewKindOf } from '#/domain/classroomCourseware';
import type { Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import type { RootState } from '#/state';
import { OfferedCourseware } from './OfferedCourseware';
import { previews } from './preview';

type ClassPageProps = {
  title: string;
  titleIcon?: ReactNode;
  /** stands at the right of the title */
  badge?: ReactNode;
  role: Role;
  isSpeaker?: boolean;
  onMenu: () => void;
  /** the state of the request that enters the class */
  entry: Partial<Pager>;
  /** shown while no courseware plays */
  empty: ReactNode;
  /** shown over the courseware */
  children?: ReactNode;
};

/** The screen of a live class: the courseware, and a header with a menu for everything else. */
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
  // Courseware that has become a task has another page for students.
  const published = role === STUDENT && Boolean(nodeOf(tree, courseware.node_id)?.published);
  const playerKey = `${courseware.node_id} ${published}`;
  const [fullScreenPlayer, setFullScreenPlayer] = useState<string>();
  const isFullScreen = fullScreenPlayer === playerKey;
  const kind = previewKindOf(courseware);
  const Preview = kind && previews[kind];

  return (
    <PageContainer style={isFullScreen && styles.black}>
      {!isFullScreen && (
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
            key={playerKey}
            courseware={courseware}
            role={role}
            isSpeaker={isSpeaker}
            onShowNav={(show) => setFullScreenPlayer(show ? undefined : playerKey)}
          />
        )}
        {!isFullScreen && children}
      </View>
      <OfferedCourseware />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  black: { backgroundColor: colors.BLACK },
  content: { flex: 1 },
});
