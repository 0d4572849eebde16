import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Desc } from '../basics/Text';
import { StarRatingView } from '../forms/StarRatingView';
import { Avatar } from '../pictures/Avatar';
import { Row, Rows } from './Row';

type DarkCardProps = {
  /** in the corner, such as "No.1" */
  place?: string;
  /** highlighted: selected, or the user's own */
  chosen?: boolean;
  children: ReactNode;
};

/** An entry of a list on a dark page. */
export const DarkCard = ({ place, chosen = false, children }: DarkCardProps) => (
  <Rows style={[styles.card, chosen && styles.chosen]}>
    {children}
    {place && <Text style={styles.place}>{place}</Text>}
  </Rows>
);

type PersonCardProps = Omit<DarkCardProps, 'children'> & {
  avatar?: string;
  /** replaces the avatar */
  picture?: ReactNode;
  name: string;
  /** class and number, a line each */
  text?: string;
  /** stands beside the name */
  mark?: ReactNode;
  /** null if not rated yet; left out for people who can't be rated */
  stars?: number | null;
  pickStar?: (stars: number) => unknown;
  onPress?: () => void;
};

/** A person in a list on a dark page. */
export const PersonCard = ({
  avatar,
  picture = <Avatar avatar={avatar} style={styles.avatar} />,
  name,
  text,
  mark,
  stars,
  pickStar,
  onPress,
  ...card
}: PersonCardProps) => (
  <DarkCard {...card}>
    <Row
      picture={picture}
      title={name}
      isBold
      titleStyle={styles.name}
      mark={mark}
      text={text}
      textStyle={styles.text}
      control={stars !== undefined && <Rating stars={stars} pickStar={pickStar} />}
      onPress={onPress}
    />
  </DarkCard>
);

const Rating = ({ stars, pickStar }: Pick<PersonCardProps, 'pickStar'> & { stars: number | null }) => (
  <View style={[styles.rating, !pickStar && styles.still]}>
    <StarRatingView stars={stars ?? 0} starSpacing={2} canPick={Boolean(pickStar)} pickStar={pickStar} />
    <Desc text={stars === null ? '未评星' : `${stars}星`} style={stars ? styles.rated : styles.text} />
  </View>
);

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderColor: colors.DEEPBLUE, backgroundColor: colors.DARKBLUE },
  chosen: { borderWidth: 2, borderColor: colors.MIDDLEGREEN },
  avatar: { width: 48, height: 48, borderRadius: 24 },
  name: { fontSize: 20, lineHeight: 28, color: colors.WHITE },
  text: { color: colors.LimitGRAY },
  rating: { alignItems: 'center', gap: 2 },
  still: { pointerEvents: 'none' },
  rated: { color: colors.YELLOW },
  place: {
    pointerEvents: 'none',
    position: 'absolute',
    top: 0,
    right: 0,
    paddingHorizontal: 8,
    borderBottomLeftRadius: sizes.MiddleRadius,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 20,
    fontWeight: 'bold',
    color: colors.WHITE,
    backgroundColor: colors.RED,
  },
});
