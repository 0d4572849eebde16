/*
 * Shows two groups of assistants with a checkbox for each one and a heading that switches its
 * whole group. The lists come from the store, while the query here asks for them again and reports
 * failure. Both kinds of checkbox end in the same `change`, which overlays the new values and
 * sends them in one request.
 */
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Desc, FailedLine, SectionCard, useQuery } from '#/components';
import type { AiMenu, Course } from '#/domain/records';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { CheckRow } from './CheckRow';
import { useOptimisticChanges } from './useOptimisticChanges';

type GroupProps = {
  /**
   * `onChange` takes a list, so a single row passes a list of one and the heading passes all its
   * menus. The heading is checked only if all of them are on: with two on and one off it is
   * unchecked.
   */
  title: string;
  menus?: AiMenu[];
  isOn: (menu: AiMenu) => boolean;
  onChange: (menus: AiMenu[], isOn: boolean) => void;
};

/** Some assistants, and a checkbox that switches all of them. */
const Group = ({ title, menus = [], isOn, onChange }: GroupProps) =>
  menus.length > 0 && (
    <View>
      <CheckRow title={title} isGroup checked={menus.every(isOn)} onPress={(on) => onChange(menus, on)} />
      <View style={{ paddingLeft: 16 }}>
        {menus.map((menu) => (
          <CheckRow
            key={menu.menuId}
            title={menu.menuName ?? ''}
            checked={isOn(menu)}
            onPress={(on) => onChange([menu], on)}
          />
        ))}
      </View>
    </View>
  );

/** Which assistants students may use in the course. */
export function AssistantSection({ course }: { course: Partial<Course> }) {
  const { id: group_id = '', site_id = '' } = course;
  const { robot_helper, intelligent_helper } = useSelector(({ home }: RootState) => home.teamAdvanceManager);
  // An empty list counts as present here, but `Group` then draws nothing for it.
  const hasAssistants = Boolean(robot_helper || intelligent_helper);
  const { failed, retry } = useQuery((place) => dispatchAsync(HomeActions.getTeamAdvanceManager(place)), {
    group_id,
    site_id,
  });
  const { pending, apply } = useOptimisticChanges<Record<string, boolean>>();
  // `??` lets a pending `false` win over a stored 1; with `||` a switch to off would not show.
  const isOn = ({ menuId = '', stuStatus }: AiMenu) => pending[menuId] ?? stuStatus === 1;
  const change = (menus: AiMenu[], on: boolean) => {
    const ids = menus.map(({ menuId }) => menuId);
    const changes = ids.map((menuId) => ({ stuStatus: on ? 1 : 0, menuId, siteId: site_id }));
    void apply(Object.fromEntries(ids.map((id) => [id, on])), () =>
      dispatchAsync(HomeActions.updateTeamAdvanceManager({ menus: changes })),
    );
  };
  // Must stay below the hooks, which have to run in the same order on each render. After a failure
  // without any lists the card still appears, so that the user can retry.
  if (!hasAssistants && !failed) return;
  return (
    <SectionCard title="学生的高阶功能管理">
      <Desc text="设置学生能否在本课程使用高阶功能" />
      {failed && !hasAssistants && <FailedLine onRetry={retry} />}
      <Group title="Orvia助手" menus={robot_helper} isOn={isOn} onChange={change} />
      <Group title="智能学习辅助" menus={intelligent_helper} isOn={isOn} onChange={change} />
    </SectionCard>
  );
}
