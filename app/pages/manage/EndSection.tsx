import { useRef } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Desc, FailedLine, SectionCard, useAnswer } from '#/components';
import { areasAfterEnd, withArea } from '#/domain/courseSettings';
import type { Course } from '#/domain/records';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { CheckRow } from './CheckRow';

/** What students may still open once the course is over. The list goes to the school as a whole. */
export function EndSection({ course }: { course: Partial<Course> }) {
  const { id: group_id = '' } = course;
  const open = useSelector(({ home }: RootState) => home.teamFiledSetting.can_watch_module);
  // The home of the course has asked for it before, but may not have got it.
  const { failed, retry } = useAnswer(
    (missing) => ask(HomeActions.getTeamFiledSetting(missing)),
    open ? undefined : { group_id },
  );
  /** What was sent last: a quick second change must not undo the first. */
  const sent = useRef<number[]>(undefined);
  const change = async (area: number, isOpen: boolean) => {
    const can_watch_module = withArea(sent.current ?? open ?? [], area, isOpen);
    sent.current = can_watch_module;
    await ask(HomeActions.updateTeamFiledSetting({ group_id, can_watch_module }));
    if (sent.current === can_watch_module) sent.current = undefined;
  };
  return (
    <SectionCard title="结课设置">
      <Desc text="请勾选课程结束后允许学生查看的内容" />
      {failed && <FailedLine onRetry={retry} />}
      <View>
        {areasAfterEnd(course).map(([area, name]) => (
          <CheckRow
            key={area}
            title={name}
            checked={open?.includes(area) ?? false}
            disabled={!open}
            onPress={(isOpen) => void change(area, isOpen)}
          />
        ))}
      </View>
    </SectionCard>
  );
}
