import { StyleSheet } from 'react-native';
import { ClassButton, getCourseAvatarUrl, useBack, useQuery } from '#/components';
import { APPOINTED, AT_RANDOM, type Candidate, loadedMembersLine, membersLine } from '#/domain/classroomPick';
import { HomeApi } from '#/net/api';
import { GradeCard, RatingNote } from '#/parts/classroom/GradeCard';
import { groupPicture } from '#/parts/classroom/groupPictures';
import { Stage } from './Stage';
import type { Pick } from './usePick';

/** How a candidate looks on the large card; who is in a group stands there once it is picked. */
function useLook({ scheme, kind, picked }: Pick, candidate: Candidate) {
  const { id, name, class_name, student_number, people } = candidate;
  const isAsked = scheme && picked && people;
  const members = useQuery(
    HomeApi.querySubgroupMembers,
    isAsked ? { subgroup_groups_id: id, group_id: scheme.group_id } : undefined,
  );
  if (!scheme) return { picture: { uri: getCourseAvatarUrl(id) }, name, lines: [class_name, student_number] };
  const label = scheme.schema_type === 1 ? '小组' : '班级';
  return {
    picture: groupPicture(kind === APPOINTED ? APPOINTED : AT_RANDOM),
    name: `${scheme.title ?? ''}-${name}`,
    lines: picked && [label + (people ? loadedMembersLine(members) : membersLine([]))],
  };
}

type PickedCardProps = {
  pick: Pick;
  /** who shows before somebody is picked */
  face?: Candidate;
  onBack: () => void;
};

/** Whom the class looks at. Once they are picked the teacher can rate them. */
export function PickedCard({ pick, face, onBack }: PickedCardProps) {
  const { picked, stars, rate } = pick;
  const shown = picked ?? (face as Candidate);
  const look = useLook(pick, shown);
  const star = stars[shown.id];
  useBack(onBack, picked !== undefined);
  if (!picked)
    return (
      <Stage>
        <GradeCard {...look} />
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
      <GradeCard {...look} stars={star ?? null} pickStar={rate} />
    </Stage>
  );
}

const styles = StyleSheet.create({ away: { marginBottom: 12 } });
