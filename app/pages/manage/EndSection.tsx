/*
 * Lets staff choose what students may view after a course has ended. The open areas are read from
 * the store and requested again here, and each checkbox saves its own area through `change`.
 */
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Desc, FailedLine, SectionCard, useQuery } from '#/components';
import { areasAfterEnd } from '#/domain/courseSettings';
import type { Course } from '#/domain/records';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { CheckRow } from './CheckRow';
import { useOptimisticChanges } from './useOptimisticChanges';

/** What students may still open once the course is over. */
export function EndSection({ course }: { course: Partial<Course> }) {
  const { id: group_id = '' } = course;
  // Undefined until the setting is known, which disables the rows. Once a list is there, a failed
  // refresh shows no error and the old list stays usable.
  const open = useSelector(({ home }: RootState) => home.teamFiledSetting.can_watch_module);
  // Other teachers may have changed it since the home of the course loaded it.
  const { failed, retry } = useQuery((course) => dispatchAsync(HomeActions.getTeamFiledSetting(course)), { group_id });
  // Keyed by area. With areas 1 and 3 open, unchecking 3 makes `pending[3]` false, and this wins
  // over the list that still contains 3.
  const { pending, apply } = useOptimisticChanges<Record<number, boolean>>();
  const change = (area: number, isOpen: boolean) =>
    apply({ [area]: isOpen }, () => dispatchAsync(HomeActions.updateTeamFiledSetting({ group_id, area, isOpen })));
  return (
    <SectionCard title="结课设置">
      <Desc text="请勾选课程结束后允许学生查看的内容" />
      {failed && !open && <FailedLine onRetry={retry} />}
      <View>
        {areasAfterEnd(course).map(([area, name]) => (
          <CheckRow
            key={area}
            title={name}
            checked={pending[area] ?? open?.includes(area) ?? false}
            disabled={!open}
            onPress={(isOpen) => void change(area, isOpen)}
          />
        ))}
      </View>
    </SectionCard>
  );
}
