/*
 * Answers three requests about the caller's own use: how many things of each kind they made, which
 * courses they created or joined, and how many bytes their files take up. The counts and the sizes
 * start from the same list, which leaves out folders, deleted resources and documents in the bin.
 * Each request computes its answer anew from the school's records.
 */
import { paths } from '../prefixes';
import type { StoredNode } from '../records/resources';
import { ROLE } from '../rights';
import { type Caller, on, service } from '../service';
import { contentOf } from '../store';
import { DELETED, FILE, FOLDER, VIDEO } from '../trees';
import { isInBin } from './documents';

/** What the kinds of resources are called in the report. */
const NAMES: Record<number, string> = {
  2: '笔记',
  3: '思维导图',
  7: '作业/测练',
  8: '讨论',
  9: '视频',
  10: '音频',
  11: '教学设计',
};
const FILES: [name: string, endings: RegExp][] = [
  ['PDF', /\.pdf$/i],
  ['PPT', /\.pptx?$/i],
  ['Word', /\.docx?$/i],
  ['Excel', /\.xlsx?$/i],
  ['图片', /\.(png|jpe?g|gif|webp)$/i],
  ['音频', /\.(mp3|wav|m4a)$/i],
  ['视频', /\.mp4$/i],
];
/**
 * The type decides first, so the name matters only for files: a file `a.PPTX` gives 'PPT'. A file
 * without a listed ending gives '其他', as does a type that isn't in the table.
 */
const kindOf = ({ type, name }: StoredNode) =>
  NAMES[type] ?? ((type === FILE && FILES.find(([, endings]) => endings.test(name))?.[0]) || '其他');

/** Everything that somebody has made, in courses and among their own documents. */
const madeBy = ({ school, me }: Caller): StoredNode[] =>
  [
    ...school.resources.filter(({ del }) => del !== DELETED),
    ...school.documents.filter((node) => !isInBin(school.documents, node)),
  ].filter(({ creator, type }) => creator === me.authorId && type !== FOLDER);

/** How much of the platform somebody uses. */
export const usageService = service(paths.statApi, 'ov', {
  'GET group/resource/personal': on({}, (call) => {
    const kinds = madeBy(call).map(kindOf);
    // A kind without nodes gets no entry. Nodes of type 10 and files such as `a.mp3` share the
    // entry '音频'.
    return [...new Set(kinds)].map((resource_type) => ({
      resource_type,
      count: kinds.filter((kind) => kind === resource_type).length,
    }));
  }),
  'GET group/personal': on({}, ({ school, me }) => {
    const mine = school.members.filter(({ user_id }) => user_id === me.authorId);
    // Any role but creator counts as joined. A membership whose course isn't found adds nothing.
    const courses = (isCreator: boolean) =>
      mine
        .filter(({ role }) => (role === ROLE.creator) === isCreator)
        .flatMap(({ group_id }) => school.courses.filter(({ id }) => id === group_id))
        .map(({ id, name, start_time, end_time }) => ({ id, name, start_time, end_time }));
    return { created: courses(true), joined: courses(false) };
  }),
  'GET group/resource/personalFilesize': on({}, (call) => {
    // Copies of a file share its place in the store.
    const size = (isWanted: (node: StoredNode) => boolean) =>
      [
        ...new Set(
          madeBy(call)
            .filter(isWanted)
            .map(({ quote_id }) => quote_id),
        ),
      ]
        .map((id) => contentOf(call.school, `files/${id}`)?.bytes.length ?? 0)
        .reduce((sum, bytes) => sum + bytes, 0);
    // What isn't a video, notes included, goes into the first sum; an id without content adds 0.
    return {
      ossfilesize: size(({ type }) => type !== VIDEO),
      mediafilesize: size(({ type }) => type === VIDEO),
    };
  }),
});
