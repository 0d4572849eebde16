/*
 * Shows the pictures, sound and films that are opened as courseware in a live class. Each
 * component loads its file once through a query and offers a retry when that fails. Pictures and
 * sound are looked up by resource_id, films by node_id. Sound and films also pass on how much was
 * played according to their stored record.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FailedView, LoadingView, QueryView, useQuery } from '#/components';
import { queryResourceInfo } from '#/flows/files';
import { LargePicture } from '#/parts/media/LargePicture';
import { loadAudio } from '#/parts/media/loadAudio';
import { loadVideo } from '#/parts/media/loadVideo';
import { WatchedAudio } from '#/parts/media/WatchedAudio';
import { WatchedVideo } from '#/parts/media/WatchedVideo';
import type { PreviewProps } from './props';

export function ImagePre({ courseware, isSpeaker }: PreviewProps) {
  // LargePicture gets the whole query and not just its data, so loading, failure and retry are
  // shown there.
  const file = useQuery(queryResourceInfo, { quote_id: courseware.resource_id ?? '' }, { once: true });
  return (
    <View style={[styles.fill, isSpeaker && styles.aboveTools]}>
      <LargePicture file={file} />
    </View>
  );
}

export function AudioPre({ courseware }: PreviewProps) {
  const { resource_id: media_id = '', courseware_name, group_id } = courseware;
  // The rest of the answer goes to QueryView, which deals with loading and failure; the player
  // mounts only once there is a sound.
  const { data: sound, ...answer } = useQuery(loadAudio, { quote_id: media_id }, { once: true });
  return (
    <QueryView {...answer}>
      {sound && (
        <WatchedAudio
          {...sound}
          name={courseware_name}
          media_id={media_id}
          group_id={group_id}
          played={sound.record?.played}
        />
      )}
    </QueryView>
  );
}

export function VideoPre({ courseware, onShowNav }: PreviewProps) {
  const { node_id: id, resource_id, courseware_name: name, group_id } = courseware;
  const { data: video, busy, failed, retry } = useQuery(loadVideo, { id, from: 'course' }, { once: true });
  const [isFull, setFull] = useState(false);
  if (failed) return <FailedView onRetry={retry} />;
  // The request succeeded, but the film can't be played yet. The check on busy keeps this message
  // away while the first answer, or that of a retry, is still on its way.
  if (!busy && !video?.play_auth)
    return <FailedView subTitle="视频同步需要一段时间，可稍后刷新进行播放！" onRetry={retry} />;
  return (
    <View style={isFull ? styles.fill : styles.film}>
      <LoadingView showLoading={busy}>
        {video && (
          <WatchedVideo
            video={video}
            group_id={group_id}
            played={video.record?.played}
            duration={video.stored_duration}
            explainsErrors
            analytics={{ id: resource_id, name, nodeId: id }}
            onShowNav={(show) => {
              // Hidden navigation means full size: show = false sets isFull, and the box changes
              // from 16:9 to the whole area. The class page is told in the same step, so that both
              // switch together.
              setFull(!show);
              onShowNav(show);
            }}
          />
        )}
      </LoadingView>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // Leaves room for the round tools button.
  aboveTools: { marginBottom: 75 },
  film: { width: '100%', maxHeight: '100%', aspectRatio: 16 / 9 },
});
