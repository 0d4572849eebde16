import { useState } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Desc, FailedLine, SectionCard, useAnswer } from '#/components';
import { areasAfterEnd } from '#/domain/courseSettings';
import type { Course } from '#/domain/records';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { CheckRow } from './CheckRow';
import { FOLLOWS } from './follows';

/** What students may still open once the course is over. */
export function EndSection({ course }: { course: Partial<Course> }) {
  const { id: group_id = '' } = course;
  const open = useSelector(({ home }: RootState) => home.teamFiledSetting.can_watch_module);
  // Colleagues may have changed it since the home of the course asked.
  const { failed, retry } = useAnswer((course) => ask(HomeActions.getTeamFiledSetting(course)), { group_id }, FOLLOWS);
  /** What the school has not answered yet. The last tap on a box shows, and counts. */
  const [taps, setTaps] = useState<{ area: number; isOpen: boolean }[]>([]);
  const change = async (area: number, isOpen: boolean) => {
    const tap = { area, isOpen };
    setTaps((before) => [...before, tap]);
    await ask(HomeActions.updateTeamFiledSetting({ group_id, ...tap }));
    setTaps((before) => before.filter((one) => one !== tap));
  };
  const isChecked = (area: number) =>
    taps.findLast((tap) => tap.area === area)?.isOpen ?? open?.includes(area) ?? false;
  return (
    <SectionCard title="结课设置">
      <Desc text="请勾选课程结束后允许学生查看的内容" />
      {failed && !open && <FailedLine onRetry={retry} />}
      <View>
        {areasAfterEnd(course).map(([area, name]) => (
          <CheckRow
            key={area}
            title={name}
            checked={isChecked(area)}
            disabled={!open}
            onPress={(isOpen) => void change(area, isOpen)}
          />
        ))}
      </View>
    </SectionCard>
  );
}
