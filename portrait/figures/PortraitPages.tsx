/*
 * Shows how far sub-groups have come with their tasks, for all those of a schema or for a single
 * one. Both pages load their data with ids from the route and pass it to a component that builds
 * key figures and bar charts. They share `percent` for the overall rate and `progress` for the
 * single bars, which both treat an unknown total differently from a known one.
 */
import { transTimeHm } from '#/domain/dates';
import type { Progress, SchemaPortrait, SubgroupPortrait } from '#/domain/portraits';
import { callApp } from '../app';
import { Loaded } from '../Loaded';
import type { Route } from '../route';
import { Bars } from './Bars';
import { KeyFigures } from './KeyFigures';

const add = (values: number[]) => values.reduce((sum, value) => sum + value, 0);
/**
 * A total that is missing or 0 gives 0, so there is no division by zero.
 */
const share = (done: number, total = 0) => (total ? done / total : 0);
/**
 * Weighs the parts by their totals: 1 of 2 and 3 of 8 give 4 of 10, so 40%, not the mean of 50%
 * and 37.5%.
 */
const percent = (parts: Progress[]) => {
  // Missing totals drop out here, which makes the list shorter than `parts`. The rate is then
  // '--', since the sum would cover only some of the parts.
  const totals = parts.flatMap(({ total }) => total ?? []);
  const total = totals.length === parts.length ? add(totals) : 0;
  return total ? `${Math.round(100 * share(add(parts.map(({ done }) => done)), total))}%` : '--';
};
/**
 * An undefined total shows '--' and a total of 0 says that there are no tasks; the bar is empty in
 * both cases.
 */
const progress = ({ id, name, done, total }: Progress) => ({
  id,
  name,
  value: share(done, total),
  text: total === undefined ? '--' : total ? `已完成 ${done}/${total}` : '暂无任务',
});

/**
 * The second chart sets no `full`, so the sub-group with the most members fills its bar and the
 * others are relative to it.
 */
const Schema = ({ subgroups }: { subgroups: SchemaPortrait }) => (
  <>
    <KeyFigures
      figures={[
        { name: '小组', text: `${subgroups.length}` },
        { name: '成员', text: `${add(subgroups.map(({ members }) => members))}` },
        { name: '任务完成率', text: percent(subgroups) },
      ]}
    />
    <Bars title="任务完成情况" full={1} bars={subgroups.map(progress)} emptyText="暂无小组" />
    <Bars
      title="成员人数"
      bars={subgroups.map(({ id, name, members }) => ({ id, name, value: members, text: `${members}人` }))}
      emptyText="暂无小组"
    />
  </>
);

function Subgroup({ tasks, size, minutes: all, members }: SubgroupPortrait) {
  // Unknown minutes show '--', while 0 is formatted as a time. The bars below draw both as empty.
  const time = (minutes?: number) => (minutes === undefined ? '--' : transTimeHm(minutes, 'minutes'));
  return (
    <>
      <KeyFigures
        figures={[
          { name: '成员', text: `${size}` },
          { name: '任务完成率', text: percent(tasks) },
          { name: '学习时长', text: time(all) },
        ]}
      />
      <Bars title="任务完成情况" full={1} bars={tasks.map(progress)} emptyText="暂无任务" />
      <Bars
        title="成员学习时长"
        bars={members.map(({ id, name, minutes }) => ({
          id,
          name,
          value: minutes ?? 0,
          text: time(minutes),
        }))}
        emptyText="暂无成员"
      />
    </>
  );
}

const field = ({ fields }: Route, name: string) => fields.get(name) ?? '';

/** Statistics of the sub-groups of a schema: `#/groupPortrait?group_id=…&schema_id=…`. */
export const SchemaPortraitPage = (route: Route) => (
  <Loaded
    load={() => callApp('schemaPortrait', { group_id: field(route, 'group_id'), schema_id: field(route, 'schema_id') })}
  >
    {(subgroups) => <Schema subgroups={subgroups} />}
  </Loaded>
);

/** Statistics of one sub-group: `#/subGroupPortrait?group_id=…&&subgroup_id=…`. */
export const SubgroupPortraitPage = (route: Route) => (
  <Loaded
    load={() =>
      callApp('subgroupPortrait', { group_id: field(route, 'group_id'), subgroup_id: field(route, 'subgroup_id') })
    }
  >
    {(portrait) => <Subgroup {...portrait} />}
  </Loaded>
);
