/*
 * Answers the calls that bundled web pages make by name. `onAsk` finds the name in one table of
 * handlers and hands it the page's fields. Text calls go through the saving module, so that a page
 * reads back what was written here before; portrait calls go to their loaders, and pictures are
 * uploaded from here. A picture that is cancelled, refused or not stored comes back as undefined.
 */
import { Platform } from 'react-native';
import {
  type CallPayload,
  type CallResult,
  MAX_PICTURE_BYTES,
  type PageCall,
  type PastedPicture,
} from '#/domain/pageCalls';
import { checkShowable } from '#/feedback/pickFile';
import { toast_fail } from '#/feedback/toast';
import { whileUploading } from '#/feedback/uploads';
import { getApiPrefix } from '#/net/prefix';
import { uploadFileToOss } from '#/net/upload';
import { randomUuid } from '#/platform/ids';
import { type PickedFile, pickFromAlbum } from '#/platform/picker';
import { getRouter } from '#/session/navigation';
import { readState } from '#/session/session';
import { courseIdSelector } from '#/state/selectors';
import { loadCourseBoard, loadMemberPortrait, loadSchemaPortrait, loadSubgroupPortrait } from './portraits';
import { openText, writeOnPage, writeText } from './texts/saving';
import type { TextPlace } from './texts/texts';
import { toolHandlers } from './toolPages';

/** Phones upload a data URL as it is, browsers a file. */
async function fileOf(pasted: PastedPicture): Promise<PickedFile> {
  const { uri, name, type } = pasted;
  if (Platform.OS !== 'web' || !uri) return pasted;
  const content = await (await fetch(uri)).blob();
  return { ...pasted, file: new File([content], name, { type }) };
}

/** Returns an address that works for everybody who reads the text later, unlike the one that the upload returns. */
async function addPicture({ pasted }: CallPayload<'picture'>) {
  // Read before the first wait: the user may move to another screen while picking, and the upload
  // belongs to the one where it began.
  const { key: screen } = getRouter();
  const picked = await (pasted ? fileOf(pasted) : pickFromAlbum('photo'));
  if (!picked || picked === 'cancelled' || !checkShowable(picked)) return;
  // A picture of exactly `MAX_PICTURE_BYTES` is refused too.
  if (picked.size >= MAX_PICTURE_BYTES) return void toast_fail('上传文件大小限制为10M');
  const stored = await whileUploading(picked.name, () => uploadFileToOss(picked.id ?? randomUuid(), picked), screen);
  if (!stored?.success) return void toast_fail('上传图片失败');
  // Encoding keeps the id within one path segment: `a/b` becomes `a%2Fb`.
  return `${getApiPrefix('baseApi_out')}cloud/file_access/${encodeURIComponent(stored.data.id)}`;
}

const content = async (place: TextPlace) => {
  // Compares with undefined because an empty text is a valid answer: `''` becomes `{ content: ''
  // }`.
  const text = await openText<string>(place);
  return text === undefined ? undefined : { content: text };
};

const handlers: { [Name in PageCall]: (fields: CallPayload<Name>) => Promise<CallResult<Name>> } = {
  note: (at) => content({ kind: 'note', at }),
  // What is left in `at` names the place, so the written content must be taken out first.
  saveNote: ({ content, before, isComposing, ...at }) =>
    writeOnPage({ kind: 'note', at }, { content, before, isComposing }),
  outline: (at) => content({ kind: 'chapter', at }),
  // The current course is the default. It is spread first, so a `group_id` from the page replaces
  // it.
  description: (at) => content({ kind: 'description', at: { group_id: readState(courseIdSelector), ...at } }),
  questions: (at) => openText({ kind: 'paper', at }),
  saveQuestions: ({ questions, before, isComposing, ...at }) =>
    writeText({ kind: 'paper', at }, questions, before, isComposing),
  schemaPortrait: loadSchemaPortrait,
  subgroupPortrait: loadSubgroupPortrait,
  courseBoard: loadCourseBoard,
  memberPortrait: loadMemberPortrait,
  picture: addPicture,
  toastNoPaste: async () => void toast_fail('有图片或公式无法粘贴'),
  ...toolHandlers,
};

/** Only for the web pages that are bundled with the app: these calls act with the user's rights. */
export const localPageHandlers = {
  // The name comes from a page at run time. Looking at own keys alone keeps inherited ones such as
  // `toString` from being called.
  onAsk: ({ name, fields }: { name: PageCall; fields: never }) =>
    Object.hasOwn(handlers, name) ? handlers[name](fields) : undefined,
};
