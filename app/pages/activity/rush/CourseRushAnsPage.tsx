/*
 * Puts the two kinds of rush into the tabs of the shared activity page and passes them the live
 * class, the chosen classes and the callback that reports a running rush.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { getRushRemind } from '#/domain/classroomPeople';
import type { Routes } from '#/session/routes';
import { TeacherActivityPage } from '../TeacherActivityPage';
import { RushAnswerTab } from './RushAnswerTab';
import { RushTaskTab } from './RushTaskTab';

/** The teacher lets students rush: for an answer, or for tasks. */
export default function CourseRushAnsPage({ route }: NativeStackScreenProps<Routes, 'courseRushAns'>) {
  const { item, class_ids } = route.params;
  return (
    <TeacherActivityPage title="抢一抢" tabs={['抢答', '抢任务']} remind={getRushRemind} class_ids={class_ids}>
      {(tab, setRunning) => {
        // These are different components, so React discards one tab's local state when the other
        // is shown.
        const Tab = tab === 0 ? RushAnswerTab : RushTaskTab;
        return <Tab liveClass={item} class_ids={class_ids} onRun={setRunning} />;
      }}
    </TeacherActivityPage>
  );
}
