import { useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, EmptyView, FailedView, LoadingView, PageContainer, useAppSize, useQuery } from '#/components';
import { mayDownload } from '#/domain/files';
import { downloadToCamera } from '#/flows/download';
import { FileHeader } from '#/parts/media/FileHeader';
import { loadVideo, type VideoSource } from '#/parts/media/loadVideo';
import { WatchedVideo } from '#/parts/media/WatchedVideo';
import { ResourceFooter } from '#/parts/resource/ResourceFooter';
import { useCourseOf } from '#/parts/resource/useCourseOf';
import { useCurrentResource } from '#/parts/resource/useCurrentResource';
import type { Opened } from '#/session/routes';

function sourceOf({ item, isCourse, isSub, isDocument, fromBridge }: Opened): VideoSource {
  if (fromBridge) return { video_id: item.video_id, quote_id: item.quote_id };
  const document = item.from_shared ? 'sharedDocument' : 'document';
  return { id: item.id, from: isSub ? 'subgroup' : isCourse ? 'course' : isDocument ? document : undefined };
}

/** Whoever opens it may have named it without an ending. */
const KIND = 'video/*';

/** On its side, a phone has less room than a film wants: this much is for the header and the task's button. */
const BESIDE = 44 + 80;

/** Plays a film of a course, of the user's documents, or one that a page names. */
export default function VideoPage() {
  const opened = useRoute().params as Opened;
  const { item, isCourse } = opened;
  const { data: video, busy, failed, retry, refresh } = useQuery(loadVideo, sourceOf(opened), { once: true });
  const course = useCourseOf(opened);
  const resource = useCurrentResource(opened, { isMedia: true, media_id: video?.media_id, course });
  const [showNav, setShowNav] = useState(true);
  const { width, height } = useAppSize();

  /** where a film that is loaded anew goes on */
  const reached = useRef<number>(undefined);
  const [played, setPlayed] = useState<number>();
  const again = () => {
    // Of other films nobody follows the place: they begin again.
    setPlayed(isCourse ? reached.current : 0);
    refresh();
  };

  const showFilm = () => {
    if (failed) return <FailedView onRetry={retry} />;
    if (busy || !video) return <LoadingView />;
    if (!video.play_auth) return <EmptyView title="视频转码中，可稍后刷新进行播放！" />;
    return (
      <WatchedVideo
        video={video}
        group_id={isCourse ? item.group_id : undefined}
        played={played ?? video.record?.played}
        onPlayed={(seconds) => {
          reached.current = seconds;
        }}
        named={{ id: item.paper_id, name: item.name, nodeId: item.id }}
        onShowNav={setShowNav}
        onWatched={resource.finishing.watched}
      />
    );
  };

  const Cloud = video?.private_url ? AppIcon.private_cloud : AppIcon.public_cloud;
  return (
    <PageContainer style={!showNav && styles.dark}>
      {showNav && (
        <FileHeader
          title={item.name}
          titleIcon={<Cloud size={sizes.MiddleIcon} color={colors.BLUE} />}
          onSave={mayDownload(item) ? () => void downloadToCamera({ ...item, mimetype: KIND }) : undefined}
          onRefresh={again}
        />
      )}
      <View style={showNav ? { height: Math.min((width * 9) / 16, height - BESIDE) } : styles.fill}>{showFilm()}</View>
      {showNav && <View style={styles.fill} />}
      {showNav && <ResourceFooter {...resource} />}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  dark: { backgroundColor: colors.BLACK },
  fill: { flex: 1 },
});
