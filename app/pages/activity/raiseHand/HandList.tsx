import { colors, sizes } from '#/assets/theme';
import { AppIcon, getCourseAvatarUrl, PagedList, type Pager, PersonCard } from '#/components';
import type { RaisedHand } from '#/domain/records';

type HandListProps = {
  rows: RaisedHand[];
  pager: Pager;
  onPress: (hand: RaisedHand) => void;
  /** for those who have been picked */
  pickStar?: (star: number, hand: RaisedHand) => unknown;
};

/** Students who have raised their hands. */
export const HandList = ({ rows, pager, onPress, pickStar }: HandListProps) => (
  <PagedList
    pager={pager}
    color={colors.LimitGRAY}
    data={rows}
    keyExtractor={({ student_raise_hand_id }) => student_raise_hand_id}
    renderItem={({ item }) => (
      <PersonCard
        avatar={getCourseAvatarUrl(item.user_id)}
        name={item.nickname ?? ''}
        text={[item.class_name, item.student_number].filter((line) => line?.trim()).join('\n')}
        mark={<AppIcon.raise_hand size={sizes.BigMoreIcon} color={pickStar ? colors.YELLOW : colors.MIDDLEGREEN} />}
        stars={pickStar && (item.star ?? null)}
        pickStar={pickStar && ((star) => pickStar(star, item))}
        onPress={() => onPress(item)}
      />
    )}
  />
);
