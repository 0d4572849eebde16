/*
 * Loads the statistics of a course by its `group_id` and shows them as a row of key figures above
 * two bar charts. Board derives the averages from the students, and MEASURES gives each one its
 * name and format.
 */
import type { CourseBoard } from '#/domain/portraits';
import { averageOf } from '#/domain/ranking';
import { callApp } from '../app';
import { Loaded } from '../Loaded';
import { MEASURES } from '../measures';
import type { Route } from '../route';
import { Titled } from '../Titled';
import { Bars } from './Bars';
import { KeyFigures } from './KeyFigures';

function Board({ students, resources }: CourseBoard) {
  // Without an average the measures show '--' and the first chart gets no bars, so its empty text
  // appears.
  const average = averageOf(students);
  // Takes the unit first and returns the function for `map`: a count of 3 with '人' gives the text
  // '3人'. The name is also the id and so the React key, so names within one chart must differ.
  const toBar = (unit: string) => (one: { name: string; count: number }) => ({
    id: one.name,
    name: one.name,
    value: one.count,
    text: `${one.count}${unit}`,
  });
  return (
    <>
      <KeyFigures
        figures={[
          { name: '学生', text: `${students.count}` },
          ...MEASURES.map(({ measure, name, show }) => ({
            name: `人均${name}`,
            text: average ? show(average[measure]) : '--',
          })),
        ]}
      />
      <Bars
        title="学习时长分布"
        bars={average ? (students.learn_spans ?? []).map(toBar('人')) : []}
        emptyText="暂无学生"
      />
      <Bars title="资源构成" bars={resources.map(toBar('个'))} emptyText="暂无资源" />
    </>
  );
}

/** Statistics of a course: `#/groupBoard?group_id=…`. */
export const BoardPage = ({ fields }: Route) => (
  <Titled title="课程看板">
    <Loaded load={() => callApp('courseBoard', { group_id: fields.get('group_id') ?? '' })}>
      {(board) => <Board {...board} />}
    </Loaded>
  </Titled>
);
