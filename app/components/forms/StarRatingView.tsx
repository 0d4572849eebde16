/*
 * Shows a rating as a row of stars and, with `canPick`, lets the user change it. A picked rating
 * appears at once, before `pickStar` has answered; `pendingRatings` counts the answers still
 * awaited. While there are any, changes of the `stars` prop don't touch what is shown, and only
 * the answer that brings the count to zero can revert it.
 */
import { useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable } from '../basics/CustomPressable';
import { useLatestCallback } from '../hooks/useLatestCallback';
import { AppIcon } from '../pictures/AppIcon';

type StarRatingViewProps = {
  total?: number;
  stars?: number;
  starSize?: number;
  starSpacing?: number;
  starTint?: string;
  canPick?: boolean;
  /** returning false, or a promise of it, reverts the rating */
  pickStar?: (stars: number) => unknown;
  style?: StyleProp<ViewStyle>;
};

export function StarRatingView({
  total = 5,
  stars: savedStars = 0,
  starSize = sizes.MiddleIcon,
  starSpacing = 0,
  starTint = colors.YELLOW,
  canPick = false,
  pickStar = () => {},
  style,
}: StarRatingViewProps) {
  const [stars, setStars] = useState(savedStars);
  // A fraction fills the whole star: 3.2 shows four.
  const fullStars = Math.ceil(stars);
  /**
   * Ratings that are still being sent. Until the last one is done, the `stars` prop may be older than the user's
   * choice.
   */
  const pendingRatings = useRef(0);
  useEffect(() => {
    if (!pendingRatings.current) setStars(savedStars);
  }, [savedStars]);
  // Reads the prop as it is when the answer arrives, which may have changed since the tap.
  const revert = useLatestCallback(() => setStars(savedStars));
  // The comparison is with the exact rating, not the filled stars: at 3.5, tapping the fourth star
  // gives 4 instead of clearing.
  const pick = async (star: number) => {
    // Tapping the current rating clears it.
    const next = star === stars ? 0 : star;
    setStars(next);
    pendingRatings.current++;
    const accepted = await pickStar(next);
    pendingRatings.current--;
    // Only a plain `false` reverts, so a `pickStar` that returns nothing counts as accepted. If 5
    // and then 2 are sent and 5 is refused first, 2 stays, as its own answer is still awaited.
    if (accepted === false && !pendingRatings.current) revert();
  };
  return (
    <View style={[styles.row, style]} role={canPick ? 'radiogroup' : 'img'} aria-label={`${fullStars}星`}>
      {Array.from({ length: Math.max(total, fullStars) }, (_, index) => index + 1).map((star) => {
        const color = star <= fullStars ? starTint : colors.LimitGRAY;
        const cell = [styles.cell, { width: starSize * 0.93, marginHorizontal: starSpacing }];
        return canPick ? (
          <CustomPressable
            key={star}
            style={cell}
            hitSlop={{ top: sizes.PressableSlop, bottom: sizes.PressableSlop, left: starSpacing, right: starSpacing }}
            // A double tap must not clear the rating.
            allowsRapidTaps={star !== stars}
            onPress={() => void pick(star)}
            role="radio"
            aria-checked={star === fullStars}
            aria-label={`${star}星`}
          >
            <AppIcon.star size={starSize} color={color} />
          </CustomPressable>
        ) : (
          <View key={star} style={cell}>
            <AppIcon.star size={starSize} color={color} />
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({ row: baseStyles.row_vc, cell: baseStyles.row_hc_vc });
