/*
 * Loads the video that the route's parameters name and plays it below a header, with the
 * resource's footer at the bottom. The loaded `media_id` goes to `useCurrentResource`, and the
 * player's `onWatched` leads back to it to finish the task. The player also reports its position,
 * which a reload uses to continue, and decides through `onShowNav` whether header and footer are
 * visible.
 */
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
import type { Opened } from '#/session/routes';
import { ResourceFooter } from './ResourceFooter';
import { useCourseOf } from './useCourseOf';
import { useCurrentResource } from './useCurrentResource';

/**
 * The first match wins: a video named by a web page is identified by its own ids, any other by the
 * item's id and its place. An item with both `isSub` and `isCourse` counts as `subgroup`; without
 * any flag, `from` is undefined.
 */
function sourceOf({ item, isCourse, isSub, isDocument, fromBridge }: Opened): VideoSource {
  if (fromBridge) return { video_id: item.video_id, quote_id: item.quote_id };
  const document = item.from_shared ? 'sharedDocument' : 'document';
  return { id: item.id, from: isSub ? 'subgroup' : isCourse ? 'course' : isDocument ? document : undefined };
}

/** The name may have no extension. */
const MIME_TYPE = 'video/*';

/** The height that a video in landscape leaves for the header and the task's button. */
const RESERVED_HEIGHT = 44 + 80;

/** Plays a video of a course, of the user's documents, or one that a web page names. */
export default function VideoPage() {
  const opened = useRoute().params as Opened;
  const { item, isCourse } = opened;
  const { data: video, busy, failed, retry, refresh } = useQuery(loadVideo, sourceOf(opened), { once: true });
  const course = useCourseOf(opened);
  // `media_id` is undefined until the video has loaded; until then the check whether it was
  // watched returns without a request.
  const resource = useCurrentResource(opened, { isMedia: true, media_id: video?.media_id, course });
  const [showNav, setShowNav] = useState(true);
  const { width, height } = useAppSize();

  /** the position in seconds at which a reload continues */
  const position = useRef<number>(undefined);
  // Undefined until the first reload, so playback starts at the recorded position. A reload sets
  // it once; the running position stays in the ref, where it causes no rendering. Because of `??`,
  // a 0 here really starts from the beginning instead of falling back to the record.
  const [played, setPlayed] = useState<number>();
  const reload = () => {
    // The position is only tracked in courses: other videos start again.
    setPlayed(isCourse ? position.current : 0);
    refresh();
  };

  // The order matters: a failure is shown first, with a way to retry, then missing data as
  // loading. A video that has loaded without `play_auth` can't be played yet and gets a notice
  // instead of the player.
  const renderVideo = () => {
    if (failed) return <FailedView onRetry={retry} />;
    if (busy || !video) return <LoadingView />;
    if (!video.play_auth) return <EmptyView title="视频转码中，可稍后刷新进行播放！" />;
    return (
      <WatchedVideo
        video={video}
        group_id={isCourse ? item.group_id : undefined}
        played={played ?? video.record?.played}
        onPlayed={(seconds) => {
          position.current = seconds;
        }}
        analytics={{ id: item.paper_id, name: item.name, nodeId: item.id }}
        onShowNav={setShowNav}
        onWatched={resource.finishing.onWatched}
      />
    );
  };

  const Cloud = video?.private_url ? AppIcon.private_cloud : AppIcon.public_cloud;
  // The frame is 16:9 unless that leaves too little room: at 400 × 800 it is min(225, 676) = 225
  // high, at 800 × 400 it is min(450, 276) = 276. Without the navigation it fills the page.
  return (
    <PageContainer style={!showNav && styles.dark}>
      {showNav && (
        <FileHeader
          title={item.name}
          titleIcon={<Cloud size={sizes.MiddleIcon} color={colors.BLUE} />}
          onSave={mayDownload(item) ? () => void downloadToCamera({ ...item, mimetype: MIME_TYPE }) : undefined}
          onRefresh={reload}
        />
      )}
      <View style={showNav ? { height: Math.min((width * 9) / 16, height - RESERVED_HEIGHT) } : styles.fill}>
        {renderVideo()}
      </View>
      {showNav && <View style={styles.fill} />}
      {showNav && <ResourceFooter {...resource} />}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  dark: { backgroundColor: colors.BLACK },
  fill: { flex: 1 },
});
