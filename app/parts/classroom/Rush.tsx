import type { ComponentProps } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import {
  AppIcon,
  Avatar,
  CustomImage,
  Desc,
  EmptyListView,
  getCourseAvatarUrl,
  MainTitle,
  PersonCard,
  TextDivider,
  TimeMillCountdown,
  useAppSize,
} from '#/components';
import { isFull, placesText, starOf } from '#/domain/classroomRush';
import type { RushTaker } from '#/domain/records';

type RushHeadProps = { theme?: string; takers: RushTaker[] /** 0 for no limit */; places?: number };

/** The topic of a rush, and how many places are taken. */
export const RushHead = ({ theme = '', takers, places = 0 }: RushHeadProps) => (
  <View style={styles.head}>
    {theme.trim() !== '' && <MainTitle title={theme} style={styles.theme} />}
    <View style={styles.count}>
      <Desc text="参与抢答：" style={styles.word} />
      <Text style={[styles.number, isFull(takers, places) && styles.full]}>{placesText(takers, places)}</Text>
      <Desc text="人" style={styles.word} />
    </View>
  </View>
);

type RushTimeProps = {
  /** timestamp of its end; undefined without a time limit */
  deadline?: number;
  onEnd: () => void;
};

/** The countdown to the end of a rush. */
export function RushTime({ deadline, onEnd }: RushTimeProps) {
  const { isLow } = useAppSize();
  return (
    <View style={[styles.watch, isLow && styles.lowWatch]}>
      <CustomImage source={require('#/assets/img/classroom/rush_time.svg')} style={StyleSheet.absoluteFill} />
      <Desc text="剩余时间" style={styles.word} />
      {deadline === undefined ? (
        <Text style={styles.unlimited}>不限制</Text>
      ) : (
        <TimeMillCountdown
          time={deadline - Date.now()}
          onEnd={onEnd}
          textStyle={[styles.digits, isLow && styles.lowDigits]}
        />
      )}
    </View>
  );
}

/**
 * The students who have a place so far. It stands above the button, so that it is visible however long the question is.
 */
export const TakersStrip = ({ takers }: { takers: RushTaker[] }) => (
  <View style={styles.takers}>
    <TextDivider text="抢答中..." />
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.row}
    >
      {takers.map(({ user_id }, index) => (
        <View key={user_id} style={styles.taker}>
          <Avatar avatar={getCourseAvatarUrl(user_id)} />
          <Desc text={`No.${index + 1}`} style={styles.place} />
        </View>
      ))}
    </ScrollView>
  </View>
);

type TakerCardProps = Pick<ComponentProps<typeof PersonCard>, 'place' | 'chosen' | 'pickStar' | 'onPress'> & {
  taker: RushTaker;
};

/** A student who has a place, with their stars. */
export const TakerCard = ({ taker, ...card }: TakerCardProps) => (
  <PersonCard
    avatar={getCourseAvatarUrl(taker.user_id)}
    name={takerName(taker)}
    text={takerLines(taker).join('\n')}
    stars={starOf(taker) ?? null}
    {...card}
  />
);
export const takerName = ({ username, nickname }: RushTaker) => username ?? nickname ?? '';
export const takerLines = ({ class_name, student_number }: RushTaker) =>
  [class_name, student_number].filter((line) => line?.trim());

/** The results of a rush, for students. They can tap the stars, but these are not sent. */
export const TakersList = ({ takers, me }: { takers: RushTaker[]; me?: string }) => (
  <View style={styles.list}>
    {takers.map((taker) => (
      <TakerCard key={taker.user_id} taker={taker} chosen={taker.user_id === me} pickStar={() => {}} />
    ))}
    <EmptyListView rows={takers} color={colors.LimitGRAY} style={styles.empty} />
  </View>
);

type RushOutcomeProps = {
  text: string;
  isTaken: boolean;
  /** all places are taken */
  isFull: boolean;
};

/** The result for the student who sees it. */
export function RushOutcome({ text, isTaken, isFull }: RushOutcomeProps) {
  const Sign = isFull ? AppIcon.group : AppIcon.courseTime;
  return isTaken ? (
    <TextDivider
      text={text}
      textStyle={styles.won}
      icon={<AppIcon.complete size={26} color={colors.MIDDLEGREEN} />}
      color={colors.MIDDLEGREEN}
    />
  ) : (
    <TextDivider text={text} textStyle={styles.over} icon={<Sign size={24} color={colors.ORANGE} />} />
  );
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 4 },
  theme: { maxWidth: '100%', fontSize: 22, lineHeight: 30, textAlign: 'center', color: colors.WHITE },
  count: { flexDirection: 'row', alignItems: 'baseline', gap: 4 },
  word: { fontSize: 18, lineHeight: 26, color: colors.WHITE },
  number: { fontSize: 44, fontWeight: 'bold', fontVariant: ['tabular-nums'], color: colors.MIDDLEGREEN },
  full: { color: colors.ORANGE },
  watch: { ...baseStyles.column_hc_vc, alignSelf: 'center', width: 300, height: 240, paddingTop: 32 },
  // A question of several lines leaves no more.
  lowWatch: { width: 200, height: 160, paddingTop: 20 },
  digits: { fontSize: 56, fontWeight: 'bold' },
  lowDigits: { fontSize: 36 },
  unlimited: { fontSize: 32, lineHeight: 44, fontWeight: 'bold', color: colors.RED },
  takers: { gap: 12, paddingVertical: 12 },
  // Reserves its height from the start: else the first student would move everything above.
  strip: { flexGrow: 0, minHeight: 64 },
  row: { gap: 30, paddingHorizontal: 30 },
  taker: { alignItems: 'center', gap: 4 },
  place: { fontWeight: 'bold', color: colors.WHITE },
  list: { gap: 12 },
  empty: { height: 400 },
  won: { fontSize: 26, lineHeight: 36, fontWeight: 'bold', color: colors.MIDDLEGREEN },
  over: { fontSize: 20, lineHeight: 28, fontWeight: 'bold' },
});
