/*
 * Loads the statistics of one member and shows bar charts that depend on the answer: with a
 * `student` field it compares the student with the average and lists the scores, otherwise it
 * measures the teaching figures against TARGETS. All charts use a full bar of 1, so values are
 * shares that are capped at 1 while the texts keep the real numbers.
 */
import { toOneDecimal } from '#/domain/attendance';
import { TARGETS, type TeachingFigures } from '#/domain/portraitAdvice';
import type { MemberPortrait } from '#/domain/portraits';
import { callApp } from '../app';
import { Loaded } from '../Loaded';
import { MEASURES } from '../measures';
import type { Route } from '../route';
import { Bars } from './Bars';

/**
 * In the first chart, a student with 30 against an average of 20 gets 30 / 20 / 2 = 0.75 of a bar,
 * and twice the average or more fills it. An average of 0 gives an empty bar instead of a division
 * by zero. The scores use their index as id, so equal titles don't clash.
 */
const Student = ({ student, average, items }: Extract<MemberPortrait, { student: unknown }>) => (
  <>
    <Bars
      title="学习情况"
      full={1}
      bars={MEASURES.map(({ measure, name, show }) => ({
        id: measure,
        name,
        // Half a bar is the average.
        value: average[measure] ? Math.min(1, student[measure] / average[measure] / 2) : 0,
        text: `${show(student[measure])}，人均${show(average[measure])}`,
      }))}
      emptyText="暂无数据"
    />
    <Bars
      title="成绩构成"
      full={1}
      bars={items.map(({ title, score, full }, index) => ({
        id: String(index),
        name: title,
        value: Math.min(1, score / full),
        text: `${score}/${full}分`,
      }))}
      emptyText="暂无成绩"
    />
  </>
);

function Teacher(figures: TeachingFigures) {
  // A single missing figure counts as 0; whether there are figures at all is decided below from
  // the keys of the object.
  const { resource_count = 0, task_count = 0, interaction_count = 0, learn_length_duration = 0 } = figures;
  // With a target of 4, a value of 3 fills 0.75 of the bar and a value of 5 fills it whole, though
  // the text still says 5.
  const bar = (name: string, value: number, target: number, unit: string) => ({
    id: name,
    name,
    value: Math.min(1, value / target),
    text: `${value}${unit}，目标${target}${unit}`,
  });
  // The duration is divided by 60 before it is compared with the target in hours: 90 becomes 1.5.
  const bars = [
    bar('建设资源', resource_count, TARGETS.resources, '个'),
    bar('发布任务', task_count, TARGETS.tasks, '个'),
    bar('发起互动', interaction_count, TARGETS.interactions, '次'),
    bar('备授课时长', toOneDecimal(learn_length_duration / 60), TARGETS.hours, '小时'),
  ];
  // No figures yet, which doesn't mean zero.
  const isCounted = Object.keys(figures).length > 0;
  // One key in `figures` is enough to show all four bars; an empty object leads to the empty text.
  return <Bars title="课程建设情况" full={1} bars={isCounted ? bars : []} emptyText="暂无数据" />;
}

const field = ({ fields }: Route, name: string) => fields.get(name) ?? '';

/** Statistics of one member of a course: `#/memberPortrait?group_id=…&&user_id=…&&role=…`. */
export const MemberPage = (route: Route) => (
  <Loaded
    load={() =>
      callApp('memberPortrait', {
        group_id: field(route, 'group_id'),
        user_id: field(route, 'user_id'),
        role: field(route, 'role'),
      })
    }
  >
    {(portrait) => ('student' in portrait ? <Student {...portrait} /> : <Teacher {...portrait.teaching} />)}
  </Loaded>
);
