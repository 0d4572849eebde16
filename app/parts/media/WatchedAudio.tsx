import { useState } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomImage, CustomPressable, EmptyView } from '#/components';
import { transRushTime } from '#/domain/dates';
import type { WatchRecord } from '#/domain/records';
import { session } from '#/session/session';
import { SeekBar } from './SeekBar';
import { useRecorder } from './useRecorder';
import { useSound } from './useSound';

type WatchedAudioProps = {
  /** where the sound is to be had */
  url: string;
  name?: string;
  media_id: string;
  /** the course that the sound belongs to: then the school hears how long it is played */
  group_id?: string;
  record?: WatchRecord;
  /** the second at which it begins */
  played?: number;
  onPlayed?: (seconds: number) => void;
  onWatched?: () => void;
};

const SYSTEM = Platform.select({ android: 'Android', ios: 'iOS', default: '浏览器' });

/** Plays a sound and records that. Loading it anew takes a new component. */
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
  const [at, setAt] = useState(played);
  const [duration, setDuration] = useState(0);
  const [isAtEnd, setAtEnd] = useState(false);
  const [isError, setError] = useState(false);
  const recorder = useRecorder({
    media: group_id ? { media_type: 2, media_id, group_id } : undefined,
    record,
    onWatched,
    pause: () => sound.pause(),
  });
  const place = (seconds: number, length = duration) => {
    setAt(seconds);
    recorder.at(seconds, Math.floor(length));
    onPlayed?.(seconds);
  };
  const sound = useSound(url, name, {
    onLoad: (length) => {
      setDuration(length);
      place(at, length);
      if (at) sound.seek(at);
    },
    onPlay: () => {
      setAtEnd(false);
      recorder.start();
    },
    onPause: recorder.pause,
    onWaiting: (isWaiting) => recorder.flow(!isWaiting),
    onProgress: (seconds) => place(seconds),
    onEnd: () => {
      setAtEnd(true);
      place(0);
      recorder.end();
    },
    onError: () => setError(true),
  });

  if (isError) return <EmptyView title={`${SYSTEM}不支持播放此文件`} />;
  const { isPlayed } = recorder;
  return (
    <View style={styles.page}>
      <View style={styles.upper}>
        <CustomImage source={require('#/assets/img/media/audio_bg.svg')} style={styles.picture} />
      </View>
      <View style={styles.lower}>
        <SeekBar
          at={at}
          duration={duration}
          disabled={!duration || isAtEnd}
          onSeek={(seconds) => {
            place(seconds);
            sound.seek(seconds);
          }}
          style={styles.slider}
        />
        {duration ? (
          <View style={styles.times}>
            <Text style={styles.time}>{transRushTime(at)}</Text>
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
