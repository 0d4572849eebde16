import { APPOINTED, AT_RANDOM, BY_DRUM, RANDOM_ORDER } from '#/domain/classroomPick';

/** The picture of a group, by the way in which it was picked. */
const pictures: Record<number, number> = {
  [APPOINTED]: require('#/assets/img/classroom/appoint.svg'),
  [AT_RANDOM]: require('#/assets/img/classroom/random_group.svg'),
  [BY_DRUM]: require('#/assets/img/classroom/drum_flower.svg'),
  [RANDOM_ORDER]: require('#/assets/img/classroom/random_order.svg'),
};
export const groupPicture = (kind = AT_RANDOM) => pictures[kind] ?? (pictures[AT_RANDOM] as number);
