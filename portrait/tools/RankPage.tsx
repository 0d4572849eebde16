/*
 * Ranks the students of a group by a measure that the user picks from tabs. `RankPage` loads the
 * students through the app, and `Ranking` holds the chosen measure. Changing the tab sorts the
 * loaded list again with `rankBy` and makes no new request.
 */
import { useState } from 'react';
import { type Measure, type RankedStudent, rankBy } from '#/domain/ranking';
import { callApp } from '../app';
import { Loaded } from '../Loaded';
import { MEASURES } from '../measures';
import type { Route } from '../route';
import { Titled } from '../Titled';

function Ranking({ students }: { students: RankedStudent[] }) {
  // The measure whose tab is selected at first.
  const [measure, setMeasure] = useState<Measure>('learn_length');
  // Each measure may format its values in its own way. `String` is used if it has no `show` or is
  // not in `MEASURES`.
  const show = MEASURES.find((one) => one.measure === measure)?.show ?? String;
  return (
    <>
      <div className="tabs" role="tablist">
        {MEASURES.map(({ measure: one, name }) => (
          <button key={one} type="button" role="tab" aria-selected={one === measure} onClick={() => setMeasure(one)}>
            {name}
          </button>
        ))}
      </div>
      {students.length === 0 && <p className="notice">暂无数据</p>}
      <section className="card">
        {rankBy(students, measure).map(({ id, name, value, place }) => (
          <div key={id} className="row">
            <span className="place">{place}</span>
            <span>{name}</span>
            {show(value)}
          </div>
        ))}
      </section>
    </>
  );
}

/** The ranking of a course's students: `#/groupRank?group_id=…`. */
export const RankPage = ({ fields }: Route) => (
  <Titled title="排行榜">
    <Loaded load={() => callApp('ranking', { group_id: fields.get('group_id') ?? '' })}>
      {(students) => <Ranking students={students} />}
    </Loaded>
  </Titled>
);
