import { daysFromNow } from './courses';
import { flatten, newNode, type Sketch, type StoredNode } from './resources';

/** One of somebody's own documents. */
export type DocumentNode = StoredNode & {
  updated_at: string;
  /** not set for the content of a folder in the bin */
  in_trash: boolean;
  /** guarded by the reading password */
  is_locked: boolean;
  is_shared: boolean;
  /** 1 friends only, 2 everybody who has the link */
  share_type: number;
  is_copyable: boolean;
  shared_at: string | null;
  /** none for ever */
  expired_at: string | null;
};

/** A shared document among a user's favourites. */
export type Collection = { collection_id: string; user_id: string; node_id: string; created_at: string };
type DocumentTag = { id: string; user_id: string; name: string };

export const newDocument = (
  node: Partial<DocumentNode> & Pick<StoredNode, 'id' | 'parent_id' | 'name' | 'type' | 'creator' | 'sort_position'>,
): DocumentNode => ({
  updated_at: daysFromNow(0),
  in_trash: false,
  is_locked: false,
  is_shared: false,
  share_type: 2,
  is_copyable: false,
  shared_at: null,
  expired_at: null,
  ...newNode(node),
});

const shared = { is_shared: true, shared_at: daysFromNow(-3) };

const disks: Record<string, Sketch<DocumentNode>[]> = {
  '1001': [
    {
      id: 'doc-lessons',
      name: '备课资料',
      type: 1,
      holds: [
        { id: 'doc-plan', name: 'plan.docx', type: 6 },
        { id: 'doc-exams', name: '历年试卷', type: 1, holds: [{ id: 'doc-exam', name: '期末试卷.pdf', type: 6 }] },
        { id: 'doc-talk', name: '数学史话.mp3', type: 10 },
      ],
    },
    {
      id: 'doc-open',
      name: '公开课资料',
      type: 1,
      ...shared,
      holds: [
        { id: 'doc-open-notes', name: '评课记录', type: 2, expired_at: daysFromNow(7), ...shared },
        { id: 'doc-open-slides', name: '极限的概念.pptx', type: 6 },
      ],
    },
    { id: 'doc-note', name: '教研笔记', type: 2 },
    { id: 'doc-map', name: '课程导图', type: 3 },
    { id: 'doc-questions', name: '题库草稿', type: 7 },
    { id: 'doc-picture', name: '校园.png', type: 6 },
    { id: 'doc-film', name: '微课.mp4', type: 9 },
    { id: 'doc-design', name: '公开课设计', type: 11 },
    { id: 'doc-shared', name: '教学经验.docx', type: 6, is_copyable: true, expired_at: daysFromNow(27), ...shared },
    { id: 'doc-old', name: '旧教案.docx', type: 6, in_trash: true },
    {
      id: 'doc-old-folder',
      name: '去年',
      type: 1,
      in_trash: true,
      holds: [{ id: 'doc-old-note', name: '总结', type: 2 }],
    },
  ],
  '1002': [
    { id: 'doc-tips', name: '助教手册.pdf', type: 6, is_copyable: true, ...shared },
    { id: 'doc-list', name: '答疑记录', type: 2, expired_at: daysFromNow(9), ...shared },
    { id: 'doc-answers', name: '往届答疑.pdf', type: 6, expired_at: daysFromNow(-1), ...shared },
    {
      id: 'doc-reading',
      name: '课外阅读',
      type: 1,
      ...shared,
      holds: [
        { id: 'doc-history', name: '数学史.pdf', type: 6 },
        { id: 'doc-draft', name: '草稿', type: 2, in_trash: true },
        { id: 'doc-chapters', name: '选读', type: 1, holds: [{ id: 'doc-chapter', name: '第一章', type: 2 }] },
      ],
    },
  ],
};

export const diskRoot = (creator: string) =>
  newDocument({ id: `disk-${creator}`, parent_id: '1', name: '我的文档', type: 1, creator, sort_position: 0 });

export const seedDocuments = () => ({
  documents: Object.entries(disks).flatMap(([creator, sketches]) => {
    const root = diskRoot(creator);
    // Documents are shown by their age.
    const make = (node: Omit<Parameters<typeof newDocument>[0], 'creator'>) => {
      const made = daysFromNow(node.sort_position - 30);
      return newDocument({ created_at: made, updated_at: made, ...node, creator });
    };
    return [root, ...flatten(sketches, root.id, make)];
  }),
  collections: [
    { collection_id: 'collection-1', user_id: '1001', node_id: 'doc-tips', created_at: daysFromNow(-4) },
    { collection_id: 'collection-2', user_id: '1001', node_id: 'doc-list', created_at: daysFromNow(-3) },
    { collection_id: 'collection-3', user_id: '1001', node_id: 'doc-answers', created_at: daysFromNow(-2) },
  ] as Collection[],
  documentTags: [{ id: 'tag-1', user_id: '1001', name: '公开课' }] as DocumentTag[],
});
