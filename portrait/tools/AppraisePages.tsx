/*
 * Shows the pages of an appraisal: a form for judging others, the results of everybody, and the
 * result of one person. Each page takes its ids from the route and loads its data through
 * `callApp` inside `Loaded`. The form copies the loaded sheet into its own state, hands the scores
 * to the app after each change, and locks once they are submitted or the activity is closed. The
 * two result pages only display what they load, as key figures and bars.
 */
import { useState } from 'react';
import type { JudgeSheet, Player } from '#/domain/appraise';
import { type AppraisalPlace, isRefused, type Refused } from '#/domain/pageCalls';
import { YES } from '#/domain/yesNo';
import { callApp } from '../app';
import { Bars } from '../figures/Bars';
import { KeyFigures } from '../figures/KeyFigures';
import { Loaded } from '../Loaded';
import type { Route } from '../route';
import { Titled } from '../Titled';

/**
 * A field that the route lacks becomes an empty string, so calls get both ids in any case.
 */
const placeOf = ({ fields }: Route): AppraisalPlace => ({
  group_id: fields.get('group_id') ?? '',
  activity_id: fields.get('activity_id') ?? '',
});
/**
 * Compares with undefined because 0 is a real score: it shows as 0分, and only a missing score as
 * dashes.
 */
const marks = (score?: number) => (score === undefined ? '--' : `${score}分`);

type ScoreProps = { player: Player; total: number; isFixed: boolean; onChange: (score?: number) => void };

/** A person to judge. Scores are clamped to the full marks, with a hint, and can be removed again. */
function Score({ player: { name, score }, total, isFixed, onChange }: ScoreProps) {
  // Kept here because the sheet gets only the clamped score, from which an excessive entry can no
  // longer be recognized.
  const [isClamped, setClamped] = useState(false);
  return (
    <div className="row">
      <span>
        {name}
        {isClamped && <em role="alert">只能评0-{total}分</em>}
      </span>
      {isFixed ? (
        marks(score)
      ) : (
        <input
          aria-label={name}
          inputMode="decimal"
          type="number"
          min={0}
          max={total}
          placeholder={`0-${total}`}
          value={score ?? ''}
          onChange={({ target }) => {
            // An emptied field gives NaN, which stands for no score below.
            const typed = Number.parseFloat(target.value);
            // Comparisons with NaN are false, so emptying the field also removes the hint.
            setClamped(typed < 0 || typed > total);
            // With a total of 100, 120 becomes 100, -5 becomes 0 and 7.5 stays. NaN has to be
            // caught first, since `Math.min` and `Math.max` would pass it on.
            onChange(Number.isNaN(typed) ? undefined : Math.min(total, Math.max(0, typed)));
          }}
        />
      )}
    </div>
  );
}

/**
 * Shown if the submission was not accepted and the sheet, read again, does not show that it is
 * settled.
 */
const NOT_REACHED: Refused = { refusal: '提交失败，请重新提交' };

/**
 * Leaves out people without a score, so the length of the result tells how many have been judged.
 * A score of 0 is included.
 */
const scoresOf = (players: Player[]) =>
  players.flatMap(({ player_id, score }) => (score === undefined ? [] : { player_id, score }));

function Judging({ place, loaded }: { place: AppraisalPlace; loaded: JudgeSheet }) {
  // `loaded` is only the initial value. From then on this copy holds what the user enters.
  const [sheet, setSheet] = useState(loaded);
  // A single state, so that a new attempt also clears the refusal of the previous one.
  const [state, setState] = useState<'idle' | 'sending' | Refused>('idle');
  const { name = '', total_score: total = 100, players } = sheet;
  const isSent = sheet.is_submit === YES;
  const isFixed = isSent || sheet.is_open !== YES;
  const scores = scoresOf(players);
  // Also true without any players, which is why the button checks their number separately.
  const isComplete = scores.length === players.length;

  const setScore = (player_id: string, score?: number) => {
    const changed = players.map((one) => (one.player_id === player_id ? { ...one, score } : one));
    setSheet({ ...sheet, players: changed });
    // Sends the scores from `changed`, since `scores` still belongs to the render before this
    // change. The whole list is sent, so a removed score is missing from it. The page does not
    // wait for the result.
    void callApp('keepScores', { ...place, scores: scoresOf(changed) });
  };
  // Accepted scores lock the form at once. Otherwise the sheet is read again to find out what the
  // server has, and the outcome is a locked form, the reason of a refusal, or a request to submit
  // again.
  const submit = async () => {
    setState('sending');
    const isAccepted = await callApp('submitScores', { ...place, scores });
    // Otherwise the server may have them although no response came, or the activity is over.
    const stored = isAccepted ? { ...sheet, is_submit: YES } : await callApp('judgeSheet', place);
    // The refusal replaces 'sending', so the form is unlocked with its scores intact.
    if (isRefused(stored)) return setState(stored);
    // No sheet at all counts as not done. A closed activity counts as done, because submitting
    // again would be pointless.
    const isDone = stored && (stored.is_submit === YES || stored.is_open !== YES);
    // An unsettled sheet is not taken over: it would replace the scores on the page with those
    // that the server has.
    if (isDone) setSheet(stored);
    setState(isDone ? 'idle' : NOT_REACHED);
  };
  return (
    <>
      <KeyFigures
        figures={[
          { name: '评价总分值', text: `${total}` },
          { name: '被评人数', text: `${players.length}` },
          { name: '状态', text: isSent ? '已提交' : '未提交' },
        ]}
      />
      <p className="hint">{name}</p>
      {isFixed && !isSent && <p className="alert">评价活动已结束，不能再评价</p>}
      {players.length === 0 && <p className="notice">暂无被评人员</p>}
      {/* Locked while the scores are being submitted. */}
      <section className="card" inert={state === 'sending'}>
        {players.map((player) => (
          <Score
            key={player.player_id}
            player={player}
            total={total}
            isFixed={isFixed}
            onChange={(score) => setScore(player.player_id, score)}
          />
        ))}
      </section>
      {isRefused(state) && (
        <p className="alert" role="alert">
          {state.refusal}
        </p>
      )}
      {!isFixed && players.length > 0 && (
        <button
          type="button"
          className="submit"
          disabled={!isComplete || state === 'sending'}
          onClick={() => void submit()}
        >
          提交
        </button>
      )}
    </>
  );
}

/** The form in which a student judges others: `#/appraiseActive?group_id=…&activity_id=…`. */
export function JudgingPage(route: Route) {
  // Shared by loading, keeping and submitting, so that all of them concern the same activity.
  const place = placeOf(route);
  return (
    <Titled title="参与评价">
      <Loaded load={() => callApp('judgeSheet', place)}>{(loaded) => <Judging place={place} loaded={loaded} />}</Loaded>
    </Titled>
  );
}

/** The results of everybody: `#/groupAppraise?group_id=…&activity_id=…`. */
export const ResultsPage = (route: Route) => (
  <Titled title="评价详情">
    <Loaded load={() => callApp('appraisalResults', placeOf(route))}>
      {({ name = '', total_score = 100, assign_count = 0, submit_count = 0, players }) => (
        <>
          <KeyFigures
            figures={[
              { name: '评价总分值', text: `${total_score}` },
              { name: '应参评', text: `${assign_count}` },
              { name: '已提交', text: `${submit_count}` },
            ]}
          />
          <Bars
            title={name}
            full={total_score}
            bars={players.map(({ player_id, name: who = '', score }) => ({
              id: player_id,
              name: who,
              value: score ?? 0,
              text: marks(score),
            }))}
            emptyText="暂无被评人员"
          />
        </>
      )}
    </Loaded>
  </Titled>
);

/** The result of one person: `#/appraisePlayerDetail?group_id=…&activity_id=…&player_id=…`. */
export const PlayerPage = (route: Route) => (
  <Titled title="评价详情">
    <Loaded load={() => callApp('playerResult', { ...placeOf(route), player_id: route.fields.get('player_id') ?? '' })}>
      {({ name = '', total_score = 100, score, scores }) => (
        <>
          <KeyFigures
            figures={[
              { name: '我的得分', text: marks(score) },
              { name: '评价总分值', text: `${total_score}` },
              { name: '评价人数', text: `${scores.length}` },
            ]}
          />
          <Bars
            title={name}
            full={total_score}
            bars={scores.map((value, index) => ({
              id: `${index}`,
              name: `评价${index + 1}`,
              value,
              text: marks(value),
            }))}
            emptyText="暂无评价"
          />
        </>
      )}
    </Loaded>
  </Titled>
);
