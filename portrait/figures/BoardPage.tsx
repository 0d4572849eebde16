import type { CourseBoard } from '#/domain/portraits';
import { averageOf } from '#/domain/ranking';
import { ask } from '../app';
import { Loaded } from '../Loaded';
import { MEASURES } from '../measures';
import type { Route } from '../route';
import { Titled } from '../Titled';
import { Bars } from './Bars';
import { Sums } from './Sums';

function Board({ students, resources }: CourseBoard) {
  const average = averageOf(students);
  const counted = (unit: string) => (one: { name: string; count: number }) => ({
    id: one.name,
    name: one.name,
    value: one.count,
    text: `${one.count}${unit}`,
  });
  return (
    <>
      <Sums
        sums={[
          { name: '学生', text: `${students.count}` },
          ...MEASURES.map(({ measure, name, show }) => ({
            name: `人均${name}`,
            text: average ? show(average[measure]) : '--',
          })),
        ]}
      />
      <Bars
        title="学习时长分布"
        bars={average ? (students.learn_spans ?? []).map(counted('人')) : []}
        nothing="暂无学生"
      />
      <Bars title="资源构成" bars={resources.map(counted('个'))} nothing="暂无资源" />
    </>
  );
}

/** How a course is built and used: `#/groupBoard?group_id=…`. */
export const BoardPage = ({ fields }: Route) => (
  <Titled title="课程看板">
    <Loaded load={() => ask('courseBoard', { group_id: fields.get('group_id') ?? '' })}>
      {(board) => <Board {...board} />}
    </Loaded>
  </Titled>
);
