/*
 * Draws one candidate on a large card, first while faces are still changing and again once
 * somebody is picked. `useCardContent` turns the candidate into a picture, a name and lines of
 * text, and `PickedCard` spreads that into the card. The picked candidate and the stars live in
 * the `pick` control passed in, so rating goes through `pick.rate` and comes back as a new `stars`
 * entry.
 */
import { StyleSheet } from 'react-native';
import { ClassButton, getCourseAvatarUrl, useBack, useQuery } from '#/components';
import { APPOINTED, AT_RANDOM, type Candidate, loadedMembersLine, membersLine } from '#/domain/classroomPick';
import { isOwnSchema } from '#/domain/subgroups';
import { HomeApi } from '#/net/api';
import { GradeCard, RatingNote } from '#/parts/classroom/GradeCard';
import { groupPicture } from '#/parts/classroom/groupPictures';
import { Stage } from './Stage';
import type { PickControl } from './usePick';

/** What the large card shows of a candidate; a group's members are loaded once it is picked. */
function useCardContent({ schema, kind, picked }: PickControl, candidate: Candidate) {
  const { id, name, class_name, student_number, people } = candidate;
  // Faces that merely flash by are not picked yet, so they pass undefined instead of query fields.
  const needsMembers = schema && picked && people;
  const members = useQuery(
    HomeApi.querySubgroupMembers,
    needsMembers ? { subgroup_groups_id: id, group_id: schema.group_id } : undefined,
  );
  // Without a schema the candidate is a student. This return stands after `useQuery`, so the hooks
  // run in the same order on every render.
  if (!schema) return { picture: { uri: getCourseAvatarUrl(id) }, name, lines: [class_name, student_number] };
  const label = isOwnSchema(schema) ? '小组' : '班级';
  return {
    picture: groupPicture(kind === APPOINTED ? APPOINTED : AT_RANDOM),
    name: `${schema.title ?? ''}-${name}`,
    lines: picked && [label + (people ? loadedMembersLine(members) : membersLine([]))],
  };
}

type PickedCardProps = {
  pick: PickControl;
  /** shown before somebody is picked */
  face?: Candidate;
  onBack: () => void;
};

/** A candidate on a large card. Once they are picked, the teacher can rate them. */
export function PickedCard({ pick, face, onBack }: PickedCardProps) {
  const { picked, stars, rate } = pick;
  // Before a pick the caller must pass `face`: the cast hides a missing one from the compiler, and
  // `shown.id` is read below.
  const shown = picked ?? (face as Candidate);
  const content = useCardContent(pick, shown);
  // Undefined means not rated yet and reaches the card as null, while a rating of 0 stays 0
  // because of `??`.
  const star = stars[shown.id];
  useBack(onBack, picked !== undefined);
  if (!picked)
    return (
      <Stage>
        <GradeCard {...content} />
      </Stage>
    );
  return (
    <Stage
      bottom={
        <>
          <ClassButton text="返回" ghost style={styles.away} onPress={onBack} />
          <RatingNote star={star} />
        </>
      }
    >
      <GradeCard {...content} stars={star ?? null} pickStar={rate} />
    </Stage>
  );
}

const styles = StyleSheet.create({ away: { marginBottom: 12 } });
