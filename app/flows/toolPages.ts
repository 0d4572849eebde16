import type { AppraisalPlace, Given, Gotten, PageCall } from '#/domain/pageCalls';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';

type Asked = Extract<
  PageCall,
  'judgeSheet' | 'submitScores' | 'appraisalResults' | 'playerResult' | 'ranking' | 'reflection'
>;

const dataOf = async <Data>(asked: Promise<Answer<Data>>) => {
  const answer = await asked;
  return answer?.success ? answer.data : undefined;
};
const activity = ({ group_id, activity_id }: AppraisalPlace) => ({ group_id, evaluation_activity_id: activity_id });

/** What the pages of the course tools ask for. */
export const toolAnswers: { [Name in Asked]: (fields: Given<Name>) => Promise<Gotten<Name>> } = {
  judgeSheet: (place) => dataOf(HomeApi.queryEvaPlayers(activity(place))),
  submitScores: async ({ scores, ...place }) =>
    (await HomeApi.submitEvaScores({ ...activity(place), scores }))?.success === true,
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
