import { GivenScores, withGiven } from '#/domain/appraise';
import type { AppraisalPlace, Given, Gotten, PageCall } from '#/domain/pageCalls';
import { YES } from '#/domain/yesNo';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { keptDraft } from '#/session/records';

type Asked = Extract<
  PageCall,
  'judgeSheet' | 'keepScores' | 'submitScores' | 'appraisalResults' | 'playerResult' | 'ranking' | 'reflection'
>;

const dataOf = async <Data>(asked: Promise<Answer<Data>>) => {
  const answer = await asked;
  return answer?.success ? answer.data : undefined;
};
const activity = ({ group_id, activity_id }: AppraisalPlace) => ({ group_id, evaluation_activity_id: activity_id });

const keptScores = ({ activity_id }: AppraisalPlace) => keptDraft(`SCORES:${activity_id}`, GivenScores);

/** What the pages of the course tools ask for. */
export const toolAnswers: { [Name in Asked]: (fields: Given<Name>) => Promise<Gotten<Name>> } = {
  judgeSheet: async (place) => {
    const sheet = await dataOf(HomeApi.queryEvaPlayers(activity(place)));
    if (!sheet) return;
    const kept = keptScores(place);
    const isOpen = sheet.is_submit !== YES && sheet.is_open === YES;
    if (!isOpen) void kept.remove();
    const given = isOpen && (await kept.read());
    return given ? withGiven(sheet, given) : sheet;
  },
  keepScores: ({ scores, ...place }) => keptScores(place).write({ scores }),
  submitScores: async ({ scores, ...place }) => {
    const isTaken = (await HomeApi.submitEvaScores({ ...activity(place), scores }))?.success === true;
    if (isTaken) void keptScores(place).remove();
    return isTaken;
  },
  appraisalResults: (place) => dataOf(HomeApi.queryEvaResults(activity(place))),
  playerResult: ({ player_id, ...place }) => dataOf(HomeApi.queryEvaPlayerResult({ ...activity(place), player_id })),
  ranking: ({ group_id }) => dataOf(HomeApi.groupRank({ group_id })),
  reflection: async ({ reflect_id, group_id = '' }) => {
    const all = await dataOf(HomeApi.queryMyRethink({ group_id, sort_filed: 1, sort_type: 1 }));
    const found = all?.find(({ id }) => id === reflect_id);
    // Without its text it would be stored as an empty one.
    return found?.content === undefined ? undefined : { title: found.title ?? '', content: found.content };
  },
};
