/*
 * Shows students whom the teacher has picked or called up, with the stars once they are given.
 * Both components turn state from the store into a picture, a name and lines of text, and leave
 * the drawing to `PickedPanel`. They differ in their sources: a pick and its rating are stored
 * apart and the group's members are requested, while a call in random order has everything but the
 * members' names in one record. Closing resets that state to empty objects.
 */
import { useSelector } from 'react-redux';
import { ImActions } from '#/actions';
import { getCourseAvatarUrl, useQuery } from '#/components';
import { loadedMembersLine, membersLine, PickChoice, RANDOM_ORDER } from '#/domain/classroomPick';
import type { GivenStars } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { ActivityPanel } from '#/parts/classroom/ActivityPanel';
import { GradeCard, RatingComment } from '#/parts/classroom/GradeCard';
import { groupPicture } from '#/parts/classroom/groupPictures';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';

type CardProps = {
  picture: number | { uri: string };
  name?: string;
  lines: (string | undefined)[];
  /**
   * Without `star` there is no rating yet, whereas a `star` of 0 is one that the teacher has
   * given.
   */
  rating: Partial<GivenStars>;
  onClose: () => void;
};

/**
 * Compares with undefined because 0 stars have a comment, too; a plain truth test would hide it.
 */
const PickedPanel = ({ rating, onClose, ...card }: CardProps) => (
  <ActivityPanel label="选人" onClose={onClose}>
    <GradeCard {...card} stars={rating.star} />
    {rating.star !== undefined && <RatingComment star={rating.star} random={rating.random} />}
  </ActivityPanel>
);

/** The person or group that the teacher has picked, and later their stars. */
export function StudentPicked() {
  const picked = useSelector(({ im }: RootState) => im.pickPerson);
  const rating = useSelector(({ im }: RootState) => im.teacherScoreContent);
  const { id = '', nickname = '', group_id = '', choice_type, pick_type, subgroup_schemas_name = '' } = picked;
  // A student has no members to ask for, so the parameters are undefined unless a group is picked.
  const members = useQuery(
    HomeApi.querySubgroupMembers,
    choice_type === PickChoice.group ? { subgroup_groups_id: id, group_id } : undefined,
  );
  // Anything but a student is drawn as a group. `id` and `nickname` then belong to the group: 学习小组
  // and 第01组 give the name 学习小组-第01组.
  const details =
    choice_type === PickChoice.student
      ? {
          picture: { uri: getCourseAvatarUrl(id) },
          name: nickname,
          lines: [rating.be_evaluator_class_name, rating.be_evaluator_student_number],
        }
      : {
          picture: groupPicture(pick_type),
          name: `${subgroup_schemas_name}-${nickname}`,
          lines: [loadedMembersLine(members)],
        };
  // Both parts have to go: stars left behind would show up with the next pick.
  const close = () => {
    dispatch(ImActions.setIMPickPerson({}));
    dispatch(ImActions.setIMTeacherScoreContent({}));
  };
  return <PickedPanel {...details} rating={rating} onClose={close} />;
}

/** The stars of a person or group that the teacher has called up in random order. */
export function StudentCalledUp() {
  // Holds the stars as well as whom they are for, so clearing this one record on close is enough.
  const rating = useSelector(({ im }: RootState) => im.randomNumScoreContent);
  const members = useSelector(({ home }: RootState) => home.courseMembers);
  // The defaults let an incomplete record render: a group without `user_ids` matches no member,
  // and the card still shows its name.
  const { choice_type, be_evaluator_user_id = '', user_ids = [] } = rating;
  const details =
    choice_type === PickChoice.student
      ? {
          picture: { uri: getCourseAvatarUrl(be_evaluator_user_id) },
          name: rating.be_evaluator_nickname,
          lines: [rating.be_evaluator_class_name, rating.be_evaluator_student_number],
        }
      : {
          picture: groupPicture(RANDOM_ORDER),
          name: `${rating.subgroup_schemas_name ?? ''}-${rating.assign_to_name ?? ''}`,
          lines: [
            // The student is a member, too: an empty list means that it could not be loaded.
            members.length
              ? membersLine(
                  members.filter(({ user_id }) => user_ids.includes(user_id)),
                  ',',
                )
              : loadedMembersLine({ failed: true }),
          ],
        };
  return (
    <PickedPanel {...details} rating={rating} onClose={() => dispatch(ImActions.setIMRandomNumScoreContent({}))} />
  );
}
