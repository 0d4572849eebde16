import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, sizes } from '#/assets/theme';
import { ClassButton, getCourseAvatarUrl, Layer, useAppSize } from '#/components';
import type { GivenStars } from '#/domain/records';
import { GradeCard, RatingComment } from './GradeCard';

type ActivityPanelProps = {
  /** name of the activity */
  label: string;
  /** the part of the screen's height that it covers; more on low screens */
  heightRatio?: number;
  /** Called by a touch above the panel and by the back key; without it only the content can close the panel. */
  onClose?: () => void;
  /** stays at the bottom while the rest scrolls */
  button?: ReactNode;
  children: ReactNode;
};

/** The usual content fits into this height without scrolling. */
const USUAL_HEIGHT = 600;

/** The panel over a live class on students' phones while they take part in an activity. */
export function ActivityPanel({ label, heightRatio = 0.8, onClose, button, children }: ActivityPanelProps) {
  const { width, height } = useAppSize();
  const { top, bottom } = useSafeAreaInsets();
  // Leaves room above the panel that can be touched.
  const panelHeight = Math.max(height * heightRatio, Math.min(USUAL_HEIGHT, height - top - sizes.Touch));
  return (
    <Layer open place="bottom" label={label} onClose={onClose}>
      <View style={[styles.panel, { width, height: panelHeight, paddingBottom: bottom }]}>
        <ScrollView contentContainerStyle={styles.content}>{children}</ScrollView>
        {button}
      </View>
    </Layer>
  );
}

/** A person whom the teacher has rated, as the whole class sees them. */
export const RatedPerson = ({ rating }: { rating: Partial<GivenStars> }) => (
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

type RatedPanelProps = { label: string; rating: Partial<GivenStars>; onBack: () => void };

/** The same, shown over an activity. */
export function RatedPanel({ label, rating, onBack }: RatedPanelProps) {
  // A new key for each rating: a tap meant for the last one must not close the next unread.
  const button = (
    <ClassButton key={`${rating.be_evaluator_user_id} ${rating.star}`} text="返回" ghost onPress={onBack} />
  );
  return (
    <ActivityPanel label={label} heightRatio={0.9} button={button}>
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
