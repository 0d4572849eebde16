/*
 * Picks the tabs and the content for one way of picking, which it looks up by the name of the
 * route. The frame calls back with the chosen tab and a `setRunning` that the content uses to
 * report a run.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { getPickerRemind } from '#/domain/classroomPeople';
import { RANDOM_ORDER } from '#/domain/classroomPick';
import type { Routes } from '#/session/routes';
import { useClassNames } from '../ClassNames';
import { TeacherActivityPage } from '../TeacherActivityPage';
import { OwnItems } from './OwnItems';
import { GroupTab, StudentTab } from './PickTabs';
import { type PickRoute, ways } from './ways';

/** The teacher picks students or groups of the class, in the way that the route names. */
export default function PickPage({ route }: NativeStackScreenProps<Routes, PickRoute>) {
  const { item, class_ids } = route.params;
  const way = ways[route.name];
  const names = useClassNames(class_ids);
  const tabs = way.kind === RANDOM_ORDER ? ['排学生', '排小组', '排其他'] : ['选学生', '选小组'];
  return (
    <TeacherActivityPage title={way.title} tabs={tabs} remind={(tab) => getPickerRemind(way.kind, tab, names) ?? ''}>
      {(tab, setRunning) => {
        // Only a random order has a third tab, so the other ways don't get here.
        if (tab === 2) return <OwnItems item={item} setRunning={setRunning} />;
        // Two component types, so React doesn't carry the state of one tab over to the other.
        const Tab = tab === 0 ? StudentTab : GroupTab;
        return <Tab way={way} item={item} class_ids={class_ids} setRunning={setRunning} />;
      }}
    </TeacherActivityPage>
  );
}
