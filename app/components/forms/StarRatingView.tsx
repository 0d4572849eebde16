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
  /** false, at once or later, takes the stars back that were picked */
  pickStar?: (stars: number) => unknown;
  style?: StyleProp<ViewStyle>;
};

export function StarRatingView({
  total = 5,
  stars: rated = 0,
  starSize = sizes.MiddleIcon,
  starSpacing = 0,
  starTint = colors.YELLOW,
  canPick = false,
  pickStar = () => {},
  style,
}: StarRatingViewProps) {
  const [stars, setStars] = useState(rated);
  const full = Math.ceil(stars);
  /** Counts picks without an answer: until the last has one, the owner only knows of those before. */
  const underWay = useRef(0);
  useEffect(() => {
    if (!underWay.current) setStars(rated);
  }, [rated]);
  const takeBack = useLatestCallback(() => setStars(rated));
  const pick = async (place: number) => {
    // The last full star takes the rating back.
    const next = place === stars ? 0 : place;
    setStars(next);
    underWay.current++;
    const accepted = await pickStar(next);
    underWay.current--;
    if (accepted === false && !underWay.current) takeBack();
  };
  return (
    <View style={[styles.row, style]} role={canPick ? 'radiogroup' : 'img'} aria-label={`${full}星`}>
      {Array.from({ length: Math.max(total, full) }, (_, index) => index + 1).map((place) => {
        const color = place <= full ? starTint : colors.LimitGRAY;
        const cell = [styles.cell, { width: starSize * 0.93, marginHorizontal: starSpacing }];
        return canPick ? (
          <CustomPressable
            key={place}
            style={cell}
            hitSlop={{ top: sizes.PressableSlop, bottom: sizes.PressableSlop, left: starSpacing, right: starSpacing }}
            // Nobody takes a rating back by a double tap.
            repeats={place !== stars}
            onPress={() => void pick(place)}
            role="radio"
            aria-checked={place === full}
            aria-label={`${place}星`}
          >
            <AppIcon.star size={starSize} color={color} />
          </CustomPressable>
        ) : (
          <View key={place} style={cell}>
            <AppIcon.star size={starSize} color={color} />
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({ row: baseStyles.row_vc, cell: baseStyles.row_hc_vc });
