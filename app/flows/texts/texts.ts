import { HomeActions } from '#/actions';
import { isLongDescription } from '#/domain/courseSettings';
import { type EvaluationRequest, type FilledForm, SUBMITTED, toFilledForm } from '#/domain/evaluation';
import { parseJson } from '#/domain/json';
import type { Content } from '#/domain/merging';
import type { DescriptionPlace, NotePlace, OutlinePlace, PaperPlace } from '#/domain/pageCalls';
import type { Question } from '#/domain/questions';
import { toast_fail, toast_success } from '#/feedback/toast';
import { HomeApi, QMApi } from '#/net/api';
import { type ApiResponse, mapData } from '#/net/response';
import { dispatchAsync, readState } from '#/session/session';
import type { TextResponse } from './textSync';

/** The page shows this error, since the user can shorten the text. */
export const TOO_LONG = { success: false, code: 413, message: '课程介绍不能超过500字' } as const;
/** For texts that can't be changed at all, such as a submitted form. The user sees no message. */
export const SILENT_REFUSAL = { success: false, code: 400, message: '' } as const;

type TextStorage<Text> = {
  read: () => Promise<TextResponse<Text>>;
  /** `isRetry`: the user has already seen that saving failed, and sees no second toast. */
  write: (text: Text, isRetry: boolean, saves: string[]) => Promise<ApiResponse<unknown>>;
  /** For a form, which is sent when it closes, even if the server already has it: the user sees a toast. */
  savesOnce?: boolean;
};

const contentOfNote = (request: ReturnType<typeof HomeApi.queryNote>) =>
  mapData(request, ({ resource }) => resource.content);

/** How a note is loaded and saved, by its place. */
const notes: Record<NotePlace['type'], (note: NotePlace) => TextStorage<string>> = {
  course: ({ node_id, group_id }) => ({
    read: () => contentOfNote(HomeApi.queryNote({ node_id })),
    write: (content) => HomeApi.updateNote({ node_id, group_id, content }),
  }),
  subgroup: ({ node_id, group_id }) => ({
    read: () => contentOfNote(HomeApi.querySubgroupNote({ node_id })),
    write: (content) => HomeApi.updateSubgroupNote({ node_id, group_id, content }),
  }),
  document: ({ node_id }) => ({
    read: () => contentOfNote(HomeApi.queryDocumentNote({ node_id })),
    write: (content) => HomeApi.updateDocumentNote({ node_id, content }),
  }),
  shared: ({ node_id }) => ({
    read: () =>
      contentOfNote(
        HomeApi.querySharedNote({ node_id, from_type: 1, from_user_id: readState(({ auth }) => auth.user.id) }),
      ),
    write: async () => SILENT_REFUSAL,
  }),
};

/** Names the saves in the note itself: its JSON has room for one more field, which other clients may drop. */
const withSaves = ({ read, write }: TextStorage<string>): TextStorage<string> => ({
  async read() {
    const answer = await read();
    const { saves, ...note } = (answer?.success && parseJson(answer.data)) || {};
    return Array.isArray(saves) ? { success: true, data: JSON.stringify(note), saves } : answer;
  },
  write(content, isRetry, saves) {
    const note = parseJson(content);
    return write(note?.blocks ? JSON.stringify({ ...note, saves }) : content, isRetry, saves);
  },
});

const chapter = ({ group_id, outline_id }: OutlinePlace): TextStorage<string> => ({
  async read() {
    const answer = await HomeApi.queryOutlineByGroup({ group_id });
    if (!answer?.success) return answer;
    const content = answer.data.find(({ id }) => id === outline_id)?.content;
    return content === undefined ? undefined : { success: true, data: content };
  },
  write: (content) =>
    dispatchAsync(HomeActions.putCourseOutline({ group_id, course_outline_id: outline_id, content, hideToast: true })),
});

const description = ({ group_id = '' }: DescriptionPlace): TextStorage<string> => ({
  read: () => mapData(HomeApi.queryDescription({ group_id }), (course) => course.description),
  write: async (text) =>
    isLongDescription(text)
      ? TOO_LONG
      : dispatchAsync(
          HomeActions.updateGroup({ group_id, updateInfo: { description: text, group_id }, hideToast: true }),
        ),
});

const paper = ({ group_id, paper_id }: PaperPlace): TextStorage<Question[]> => ({
  read: () => mapData(HomeApi.queryPaper({ paper_id }), ({ questions }) => questions),
  write: (questions) => HomeApi.updatePaper({ group_id, paper_id, questions }),
});

/** An evaluation form that its student fills in. */
type FormPlace = { form_id: string; schoolId: string; asked: EvaluationRequest };
const form = ({ schoolId, asked }: FormPlace): TextStorage<FilledForm> => ({
  savesOnce: true,
  async read() {
    const answer = await QMApi.getEvaluationResult(asked, { schoolId });
    if (answer?.success && answer.data.status === SUBMITTED) return SILENT_REFUSAL;
    return answer?.success ? { success: true, data: toFilledForm(answer.data) } : answer;
  },
  async write({ advice, detailList }, isRetry) {
    const filled = { advice, evaluationActivityResultDetailList: detailList, ...asked };
    const answer = await QMApi.saveEvaluationResult(filled, { schoolId });
    if (answer && !answer.success && !isRetry) toast_fail(answer.message);
    if (answer?.success) toast_success('保存评教结果');
    return answer;
  },
});

/** Identifies a text that several people can edit, or a form. */
export type TextPlace =
  | { kind: 'note'; at: NotePlace }
  | { kind: 'chapter'; at: OutlinePlace }
  | { kind: 'description'; at: DescriptionPlace }
  | { kind: 'paper'; at: PaperPlace }
  | { kind: 'form'; at: FormPlace };

/** Unique among texts of all kinds. */
export const idOf = ({ at }: TextPlace) => {
  if ('node_id' in at) return at.node_id;
  if ('outline_id' in at) return at.outline_id;
  if ('paper_id' in at) return at.paper_id;
  return 'form_id' in at ? at.form_id : at.site_id;
};

export function textAt(place: TextPlace) {
  const kinds = { note: (at: NotePlace) => withSaves(notes[at.type](at)), chapter, description, paper, form };
  return kinds[place.kind](place.at as never) as TextStorage<Content>;
}
