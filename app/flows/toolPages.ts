/*
 * Answers the course tool pages by turning each call into a `HomeApi` request and its answer into
 * data, a refusal to show, or undefined. Scores that are not submitted yet live in a stored draft
 * per activity: `keepScores` writes it, `judgeSheet` fills it into the sheet, and it is removed
 * once the server has the scores.
 */
import { GivenScores, withGivenScores } from '#/domain/appraise';
import {
  type AppraisalPlace,
  type CallPayload,
  type CallResult,
  isRefused,
  type PageCall,
  type Refused,
} from '#/domain/pageCalls';
import { YES } from '#/domain/yesNo';
import { HomeApi } from '#/net/api';
import { getFriendlyMsg } from '#/net/errors';
import { type ApiResponse, isExplicitRefusal } from '#/net/response';
import { storedDraft } from '#/session/records';

/**
 * `toolHandlers` is mapped over these names, so adding one here requires a handler there.
 */
type ToolCall = Extract<
  PageCall,
  'judgeSheet' | 'keepScores' | 'submitScores' | 'appraisalResults' | 'playerResult' | 'ranking' | 'reflection'
>;

const dataOf = async <Data>(request: Promise<ApiResponse<Data>>): Promise<Data | Refused | undefined> => {
  const answer = await request;
  if (answer?.success) return answer.data;
  // Only an explicit refusal gets a text for the user; no answer, or another failure, becomes
  // undefined.
  return answer && isExplicitRefusal(answer) ? { refusal: getFriendlyMsg(answer.code, answer.message) } : undefined;
};
const activity = ({ group_id, activity_id }: AppraisalPlace) => ({ group_id, evaluation_activity_id: activity_id });

/**
 * The key has no user id: keeping users apart is left to `storedDraft`.
 */
const keptScores = ({ activity_id }: AppraisalPlace) => storedDraft(`SCORES:${activity_id}`, GivenScores);

/** Handles the calls from the pages of the course tools. */
export const toolHandlers: { [Name in ToolCall]: (fields: CallPayload<Name>) => Promise<CallResult<Name>> } = {
  judgeSheet: async (place) => {
    const sheet = await dataOf(HomeApi.queryEvaPlayers(activity(place)));
    if (!sheet || isRefused(sheet)) return sheet;
    const draft = keptScores(place);
    const isSubmitted = sheet.is_submit === YES;
    if (isSubmitted) void draft.remove();
    // The removal above isn't awaited, so a submitted sheet skips the read and can't pick up the
    // old draft.
    const given = !isSubmitted && (await draft.read());
    return given ? withGivenScores(sheet, given) : sheet;
  },
  keepScores: ({ scores, ...place }) => keptScores(place).write({ scores }),
  submitScores: async ({ scores, ...place }) => {
    const isAccepted = (await HomeApi.submitEvaScores({ ...activity(place), scores }))?.success === true;
    // After a refusal or a missing answer the draft stays, and the next `judgeSheet` can restore
    // it.
    if (isAccepted) void keptScores(place).remove();
    return isAccepted;
  },
  appraisalResults: (place) => dataOf(HomeApi.queryEvaResults(activity(place))),
  playerResult: ({ player_id, ...place }) => dataOf(HomeApi.queryEvaPlayerResult({ ...activity(place), player_id })),
  ranking: ({ group_id }) => dataOf(HomeApi.groupRank({ group_id })),
  reflection: async ({ reflect_id, group_id = '' }) => {
    const all = await HomeApi.queryMyRethink({ group_id, sort_filed: 1, sort_type: 1 });
    // A failed request gives false and an unknown id undefined; both end as undefined below.
    const found = all?.success && all.data.find(({ id }) => id === reflect_id);
    // Without its content, the page would save an empty text.
    return found && found.content !== undefined ? { title: found.title ?? '', content: found.content } : undefined;
  },
};
