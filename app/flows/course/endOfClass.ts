import { isRunning } from '#/domain/checkIns';
import { unfinished } from '#/domain/classroomRush';
import { type Answer, doneAnyway } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { quietly } from '#/net/request';
import { wait } from '#/platform/wait';

/** What the school is slow to tell of holds up nothing else. */
async function end<Data>(ask: () => Promise<Answer<Data>>, close: (found: Data) => (Promise<unknown> | undefined)[]) {
  const answer = await quietly(ask);
  if (answer?.success) await quietly(() => Promise.all(close(answer.data)));
}

type InClass = { group_id: string; course_id: string };
/**
 * Ends what students still do in a class. Once it is over nobody finds that any more, and a check-in that never ended is in
 * no record.
 */
export const endActivities = (place: InClass) => {
  const { group_id, course_id } = place;
  return Promise.all([
    end(
      () => HomeApi.courseRegisterList(place),
      (checkIns) => checkIns.filter(isRunning).map(({ id }) => HomeApi.registerClose({ ...place, register_id: id })),
    ),
    end(
      () => HomeApi.getRushNormalHistory({ group_id }),
      (rushes) => {
        const rush = unfinished(rushes, course_id);
        return [rush && HomeApi.closeRushAnswer({ group_id, rush_id: rush.id })];
      },
    ),
    end(
      () => HomeApi.getRushThemeHistory({ group_id }),
      (tasks) => {
        const task = unfinished(tasks, course_id);
        return [task && HomeApi.closeRushThemeActivity({ group_id, rush_activity_id: task.id })];
      },
    ),
    end(
      () => HomeApi.checkRaiseHandStart(place),
      (hands) => {
        const round = hands?.ongoing_raise_hand;
        return [round && HomeApi.closeRaiseHand({ ...place, raise_hand_id: round.id })];
      },
    ),
    quietly(() => HomeApi.closePickStudent(place)),
  ]);
};

/** On a bad line the class ends all the same. */
const PATIENCE = 3000;
export async function endClass(place: InClass) {
  await Promise.race([endActivities(place), wait(PATIENCE)]);
  return doneAnyway(
    HomeApi.closeCourse(place),
    () => HomeApi.getOpenCourse({ group_id: place.group_id, is_in_course: 1 }),
    (open) => open?.id !== place.course_id,
  );
}
