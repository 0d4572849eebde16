/*
 * Connects three parts: the sound that plays, the recorder that counts the playing time, and the
 * controls on the page. Events of the sound update the position and drive the recorder; the button
 * and the seek bar act on the sound. The recorder in turn can pause the sound, and its `isPlayed`
 * decides what the button shows and does. Every change of position passes through
 * `updatePosition`, which keeps the page, the recorder and the parent in step.
 */
import { useState } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomImage, CustomPressable, EmptyView } from '#/components';
import { transRushTime } from '#/domain/dates';
import { MediaType, type WatchRecord } from '#/domain/records';
import { session } from '#/session/session';
import { SeekBar } from './SeekBar';
import { useRecorder } from './useRecorder';
import { useSound } from './useSound';

type WatchedAudioProps = {
  /** URL of the sound */
  url: string;
  name?: string;
  media_id: string;
  /** the sound's course: with it, the playing time is reported to the server */
  group_id?: string;
  record?: WatchRecord;
  /** initial position in seconds */
  played?: number;
  onPlayed?: (seconds: number) => void;
  onWatched?: () => void;
};

const PLATFORM_NAME = Platform.select({ android: 'Android', ios: 'iOS', default: '浏览器' });

/** Plays a sound and records the playing time. To reload it, mount a new component. */
export function WatchedAudio({
  url,
  name = '',
  media_id,
  group_id,
  record,
  played = 0,
  onPlayed,
  onWatched,
}: WatchedAudioProps) {
  const [position, setPosition] = useState(played);
  const [duration, setDuration] = useState(0);
  // Set from the end of the sound until it plays again; the seek bar is disabled meanwhile.
  const [hasEnded, setHasEnded] = useState(false);
  const [isError, setError] = useState(false);
  const recorder = useRecorder({
    media: group_id ? { media_type: MediaType.audio, media_id, group_id } : undefined,
    record,
    onWatched,
    // `sound` is declared further down, so this must stay a function that runs later; reading
    // `sound` here during the render would throw.
    pause: () => sound.pause(),
  });
  // `length` is for `onLoad`, where the `duration` of this render is still 0 because the new state
  // arrives with the next render. The recorder gets whole seconds: a length of 61.7 is passed as
  // 61.
  const updatePosition = (seconds: number, length = duration) => {
    setPosition(seconds);
    recorder.setPosition(seconds, Math.floor(length));
    onPlayed?.(seconds);
  };
  const sound = useSound(url, name, {
    onLoad: (length) => {
      setDuration(length);
      updatePosition(position, length);
      // Until the sound has loaded the seek bar is disabled, so `position` is still the initial
      // one here; at 0 there is nothing to skip.
      if (position) sound.seek(position);
    },
    onPlay: () => {
      setHasEnded(false);
      recorder.start();
    },
    onPause: recorder.pause,
    onWaiting: (isWaiting) => recorder.setBuffering(isWaiting),
    onProgress: (seconds) => updatePosition(seconds),
    onEnd: () => {
      setHasEnded(true);
      // Must come before `recorder.end()`, so that the last report carries position 0 and not the
      // end of the sound.
      updatePosition(0);
      recorder.end();
    },
    // Nothing resets this, so the message stays until a new component is mounted.
    onError: () => setError(true),
  });

  // Stands after all the hooks, because React needs the same hooks in every render.
  if (isError) return <EmptyView title={`${PLATFORM_NAME}不支持播放此文件`} />;
  const { isPlayed } = recorder;
  return (
    <View style={styles.page}>
      <View style={styles.upper}>
        <CustomImage source={require('#/assets/img/media/audio_bg.svg')} style={styles.picture} />
      </View>
      <View style={styles.lower}>
        <SeekBar
          position={position}
          duration={duration}
          disabled={!duration || hasEnded}
          onSeek={(seconds) => {
            // Moves the bar at once, without waiting for the sound to report its progress.
            updatePosition(seconds);
            sound.seek(seconds);
          }}
          style={styles.slider}
        />
        {duration ? (
          <View style={styles.times}>
            <Text style={styles.time}>{transRushTime(position)}</Text>
            <Text style={styles.time}>{transRushTime(duration)}</Text>
          </View>
        ) : (
          <Text style={styles.time}>音频加载中...</Text>
        )}
        <CustomPressable
          aria-label={isPlayed ? '暂停' : '播放'}
          onPress={() => {
            session.group_touch_time = Date.now();
            if (isPlayed) sound.pause();
            else sound.start();
          }}
        >
          <CustomImage
            source={
              isPlayed ? require('#/assets/img/media/audio_pause.svg') : require('#/assets/img/media/audio_play.svg')
            }
            style={styles.button}
          />
        </CustomPressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  upper: { ...baseStyles.column_hc_vc, flex: 3 },
  picture: { width: 97, height: 93.5 },
  lower: { flex: 2, minHeight: 160, alignItems: 'center', paddingHorizontal: 40 },
  slider: { alignSelf: 'stretch', flexGrow: 0, height: 44 },
  times: { ...baseStyles.row_hsb_vc, alignSelf: 'stretch' },
  time: { fontSize: sizes.SubtitleFont, lineHeight: 20, color: colors.MIDDLEBLACK, fontVariant: ['tabular-nums'] },
  button: { width: 75, height: 77, marginTop: 12 },
});
