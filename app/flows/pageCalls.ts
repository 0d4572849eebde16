import type { Given, Gotten, NotePlace, PageCall } from '#/domain/pageCalls';
import { toast_fail } from '#/feedback/toast';
import { whileUploading } from '#/feedback/uploads';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { getApiPrefix } from '#/net/prefix';
import { uploadFileToOss } from '#/net/upload';
import { randomUuid } from '#/platform/cipher';
import { pickFromAlbum } from '#/platform/picker';
import { select } from '#/session/session';
import { loadCourseBoard, loadMemberPortrait, loadSchemaPortrait, loadSubgroupPortrait } from './portraits';
import { saved, saveInOrder } from './saving';
import { toolAnswers } from './toolPages';

const LARGEST_PICTURE = 10 * 1024 * 1024;

/** The address holds for everybody who reads the text later, unlike the one that the store gives out. */
async function picture() {
  const picked = await pickFromAlbum('photo');
  if (!picked || picked === 'cancelled') return;
  if (picked.size >= LARGEST_PICTURE) return void toast_fail('上传文件大小限制为10M');
  const stored = await whileUploading(picked.name, () => uploadFileToOss(picked.id ?? randomUuid(), picked));
  if (!stored?.success) return void toast_fail('上传图片失败');
  return `${getApiPrefix('baseApi_out')}cloud/file_access/${encodeURIComponent(stored.data.id)}`;
}

type Notes = {
  read: (note: { node_id: string }) => ReturnType<typeof HomeApi.queryNote>;
  store?: (note: { node_id: string; group_id: string; content: string }) => Promise<Answer<unknown>>;
};
/** How a note is read and stored, by where it lies. */
const notes: Record<NotePlace['type'], Notes> = {
  course: { read: HomeApi.queryNote, store: HomeApi.updateNote },
  subgroup: { read: HomeApi.querySubgroupNote, store: HomeApi.updateSubgroupNote },
  document: {
    read: HomeApi.queryDocumentNote,
    store: ({ node_id, content }) => HomeApi.updateDocumentNote({ node_id, content }),
  },
  shared: {
    read: ({ node_id }) =>
      HomeApi.querySharedNote({ node_id, from_type: 1, from_user_id: select(({ auth }) => auth.user.id) }),
  },
};

const answers: { [Name in PageCall]: (fields: Given<Name>) => Promise<Gotten<Name>> } = {
  note: async ({ node_id, type }) => {
    await saved(node_id);
    const answer = await notes[type].read({ node_id });
    return answer?.success ? { content: answer.data.resource.content } : undefined;
  },
  saveNote: ({ node_id, group_id, type, content }) =>
    saveInOrder(node_id, async () => (await notes[type].store?.({ node_id, group_id, content }))?.success === true),
  outline: async ({ group_id, outline_id }) => {
    await saved(outline_id);
    const answer = await HomeApi.queryOutlineByGroup({ group_id });
    const content = answer?.success ? answer.data.find(({ id }) => id === outline_id)?.content : undefined;
    return content === undefined ? undefined : { content };
  },
  description: async ({ site_id }) => {
    await saved(site_id);
    const answer = await HomeApi.queryDescription({ site_id });
    return answer?.success ? { content: answer.data.description } : undefined;
  },
  questions: async ({ paper_id }) => {
    await saved(paper_id);
    const answer = await HomeApi.queryQuestions({ paper_id });
    return answer?.success ? answer.data.questions : undefined;
  },
  saveQuestions: (paper) =>
    saveInOrder(paper.paper_id, async () => (await HomeApi.updatePaper(paper))?.success === true),
  schemaPortrait: loadSchemaPortrait,
  subgroupPortrait: loadSubgroupPortrait,
  courseBoard: loadCourseBoard,
  memberPortrait: loadMemberPortrait,
  picture,
  ...toolAnswers,
};

/** For the screens of pages that travel inside the app, and for no others: it acts for the user. */
export const localPageHandlers = {
  onAsk: ({ name, fields }: { name: PageCall; fields: never }) =>
    Object.hasOwn(answers, name) ? answers[name](fields) : undefined,
};
