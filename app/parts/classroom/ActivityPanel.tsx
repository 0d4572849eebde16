import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, sizes } from '#/assets/theme';
import { ClassButton, getCourseAvatarUrl, Layer, useAppSize } from '#/components';
import type { Evaluation } from '#/domain/records';
import { GradeCard, RatingComment } from './GradeCard';

type ActivityPanelProps = {
  /** names the activity */
  label: string;
  /** the part of the screen that it covers; more on a low one */
  share?: number;
  /** A touch above it or the back key asks for this; without it only what it holds can close the panel. */
  onClose?: () => void;
  /** stays in reach of the thumb while the rest scrolls */
  button?: ReactNode;
  children: ReactNode;
};

/** So much fits without scrolling. */
const USUAL = 600;

/** Lies over the class on students' phones while they take part in something. */
export function ActivityPanel({ label, share = 0.8, onClose, button, children }: ActivityPanelProps) {
  const { width, height } = useAppSize();
  const { top, bottom } = useSafeAreaInsets();
  // What is left above it can still be touched.
  const covered = Math.max(height * share, Math.min(USUAL, height - top - sizes.Touch));
  return (
    <Layer open place="bottom" label={label} onClose={onClose}>
      <View style={[styles.panel, { width, height: covered, paddingBottom: bottom }]}>
        <ScrollView contentContainerStyle={styles.content}>{children}</ScrollView>
        {button}
      </View>
    </Layer>
  );
}

/** Somebody whom the teacher has rated, as the whole class sees it. */
export const RatedPerson = ({ rating }: { rating: Partial<Evaluation> }) => (
  <>
    <GradeCard
      picture={{ uri: getCourseAvatarUrl(rating.be_evaluator_user_id ?? '') }}
      name={rating.be_evaluator_nickname}
      lines={[rating.be_evaluator_class_name, rating.be_evaluator_student_number]}
      stars={rating.star ?? null}
    />
    <RatingComment star={rating.star} random={rating.random} />
  </>
);

type RatedPanelProps = { label: string; rating: Partial<Evaluation>; onBack: () => void };

/** The same while they take part in something. */
export function RatedPanel({ label, rating, onBack }: RatedPanelProps) {
  // New with each rating, or it would put away one that nobody has read.
  const button = (
    <ClassButton key={`${rating.be_evaluator_user_id} ${rating.star}`} text="返回" ghost onPress={onBack} />
  );
  return (
    <ActivityPanel label={label} share={0.9} button={button}>
      <RatedPerson rating={rating} />
    </ActivityPanel>
  );
}

const styles = StyleSheet.create({
  panel: {
    borderTopLeftRadius: sizes.BigRadius,
    borderTopRightRadius: sizes.BigRadius,
    backgroundColor: colors.DARK,
    overflow: 'hidden',
  },
  content: { flexGrow: 1, gap: 20, paddingHorizontal: sizes.WarpRowDistance, paddingVertical: 24 },
});
