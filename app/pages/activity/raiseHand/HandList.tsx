/*
 * Shows raised hands as a paged list of person cards, for hands still up as well as for picked
 * ones. Whether `pickStar` is given decides between the two looks: with it a row has stars and a
 * yellow hand, without it a green hand and no stars. Rows are memoized, so the handlers are
 * wrapped before they are passed down.
 */
import { memo } from 'react';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, getCourseAvatarUrl, PagedList, type Pager, PersonCard, useLatestCallback } from '#/components';
import type { RaisedHand } from '#/domain/records';

type HandRowProps = {
  hand: RaisedHand;
  onPress: (hand: RaisedHand) => void;
  /** only for picked hands */
  pickStar?: (star: number, hand: RaisedHand) => unknown;
};

/** Memoized: in a large class the list changes all the time. */
const HandRow = memo(({ hand, onPress, pickStar }: HandRowProps) => (
  <PersonCard
    avatar={getCourseAvatarUrl(hand.user_id)}
    name={hand.nickname ?? ''}
    text={[hand.class_name, hand.student_number].filter((line) => line?.trim()).join('\n')}
    mark={<AppIcon.raise_hand size={sizes.BigMoreIcon} color={pickStar ? colors.YELLOW : colors.MIDDLEGREEN} />}
    stars={pickStar && (hand.star ?? null)}
    pickStar={pickStar && ((star) => pickStar(star, hand))}
    onPress={() => onPress(hand)}
  />
));

type HandListProps = Omit<HandRowProps, 'hand'> & { rows: RaisedHand[]; filterKey?: string; pager: Pager };

/** Students who have raised their hands. */
export function HandList({ rows, filterKey, pager, onPress, pickStar }: HandListProps) {
  // Callers pass inline functions that are new on each render; handed on directly, they would
  // defeat the memo of the rows.
  const press = useLatestCallback(onPress);
  // This wrapper exists even without `pickStar`, so `renderItem` passes it on only if `pickStar`
  // is given. Otherwise hands that are not picked would get stars too.
  const rate = useLatestCallback((star: number, hand: RaisedHand) => pickStar?.(star, hand));
  return (
    <PagedList
      pager={pager}
      color={colors.LimitGRAY}
      data={rows}
      filterKey={filterKey}
      keyExtractor={({ student_raise_hand_id }) => student_raise_hand_id}
      renderItem={({ item }) => <HandRow hand={item} onPress={press} pickStar={pickStar && rate} />}
    />
  );
}
