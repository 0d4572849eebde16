import { daysFromNow } from './courses';

/** What lies in any tree: that of a course, of a sub-group, or somebody's own documents. */
export type StoredNode = {
  id: string;
  /** the folder that holds it; '1' for the root */
  parent_id: string;
  name: string;
  /** 1 folder, 2 note, 3 mind map, 6 file, 7 questions, 8 discussion, 9 video, 10 audio, 11 teaching design */
  type: number;
  creator: string;
  created_at: string;
  sort_position: number;
  /** the content behind it: a stored file, a paper, a discussion … */
  quote_id: string;
  mimetype?: string;
  /** what it was made of, such as the text of a note */
  resource?: Record<string, unknown>;
};

/** Something in the tree of a course, or of one of its sub-groups. */
export type ResourceNode = StoredNode & {
  group_id: string;
  /** 2 deleted */
  del: number;
  /** 2 students see it */
  public: number;
  /** 2 students may download it */
  download: number;
  /** 1 a task is published on it */
  published: number;
  /** 1 taught in a class */
  finish_teaching: number;
  tag: string;
  /** what one learns from it */
  knowledge: string[];
  /** only in the tree of a sub-group */
  subgroup_schemas_id?: string;
  subgroup_groups_id?: string;
  /** shown to students of other sub-groups */
  is_shared?: boolean;
  description?: string;
  open_anonymous_mode?: boolean;
  start_time?: string;
  end_time?: string;
};

/** Somebody looked at a resource. */
export type View = { user_id: string; group_id: string; node_id: string; view_time: string };

/** A file in the school's store. Copies of a node share it. */
type StoredFile = { id: string; filename: string; mimetype: string };

const mimetypes: Record<string, string> = {
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  pdf: 'application/pdf',
  txt: 'text/plain',
  png: 'image/png',
  mp3: 'audio/mpeg',
  mp4: 'video/mp4',
};
const mimetypeOf = (name: string) => mimetypes[name.split('.').pop() ?? ''] ?? 'application/octet-stream';

/** The text of a note, as the platform's editor stores it. */
const noteText = (heading: string, ...blocks: object[]) => ({
  info: {},
  content: JSON.stringify({ entityMap: {}, blocks: [{ type: 'header-one', text: heading }, ...blocks] }),
});

const FOLDER = 1;
const NOTE = 2;
const FILM = 9;
const STORED_FILES = [6, FILM, 10];
type Needed = Pick<StoredNode, 'id' | 'parent_id' | 'name' | 'type' | 'creator' | 'sort_position'>;
/** A node as it is when somebody has just made it. */
export const newNode = <Node extends Needed>(node: Node) => ({
  created_at: daysFromNow(0),
  quote_id: node.type === FOLDER ? '' : `quote-${node.id}`,
  ...(node.type === NOTE && { resource: noteText(node.name, { type: 'paragraph', text: '内容' }) }),
  ...(node.type === FILM && { resource: { id: `quote-${node.id}`, video_id: `quote-${node.id}` } }),
  ...(STORED_FILES.includes(node.type) && { mimetype: mimetypeOf(node.name) }),
  ...node,
});
export const newResource = (node: Partial<ResourceNode> & Needed & { group_id: string }): ResourceNode => ({
  del: 1,
  public: 1,
  download: 1,
  published: 0,
  finish_teaching: 0,
  tag: '',
  knowledge: [],
  ...newNode(node),
});

/** The files behind the nodes that somebody wrote down here. */
export const filesOf = (nodes: StoredNode[]): StoredFile[] =>
  nodes.flatMap(({ quote_id: id, name: filename, mimetype }) => (mimetype ? [{ id, filename, mimetype }] : []));

/** A tree as it is written down below: each folder with what it holds. */
export type Sketch<Node> = Partial<Node> & { id: string; name: string; type: number; holds?: Sketch<Node>[] };
export type Flattened<Node> = Omit<Sketch<Node>, 'holds' | 'parent_id' | 'sort_position'> & {
  parent_id: string;
  sort_position: number;
};
/** Flattens a tree into the list that the school stores, in which each node has the id of its folder. */
export const flatten = <From, Node>(
  sketches: Sketch<From>[],
  parent_id: string,
  make: (node: Flattened<From>) => Node,
): Node[] =>
  sketches.flatMap(({ holds = [], ...node }, index) => [
    make({ ...node, parent_id, sort_position: index + 1 } as Flattened<From>),
    ...flatten(holds, node.id, make),
  ]);

const seen = { public: 2 };
const free = { public: 2, download: 2 };
const assistant = { creator: '1002' };

const math: Sketch<ResourceNode>[] = [
  {
    id: 'math-limits',
    name: '第一章 函数与极限',
    type: 1,
    holds: [
      { id: 'math-slides', name: '函数与极限.pptx', type: 6, finish_teaching: 1, knowledge: ['函数', '极限'], ...free },
      {
        id: 'math-note',
        name: '极限的定义',
        type: 2,
        finish_teaching: 1,
        knowledge: ['极限'],
        resource: noteText(
          '极限的定义',
          {
            type: 'paragraph',
            text: '当自变量无限接近一点时，函数值无限接近的那个数叫做极限。',
            styles: [{ offset: 25, length: 2, style: 'bold' }],
          },
          { type: 'paragraph', text: '例：x 趋于 0 时，sin x / x 的极限是 1。' },
        ),
        ...seen,
      },
      { id: 'math-homework', name: '第一次作业', type: 7, published: 1, tag: '课后作业' },
      {
        id: 'math-examples',
        name: '例题',
        type: 1,
        holds: [
          { id: 'math-solutions', name: '例题精讲.pdf', type: 6, ...seen },
          { id: 'math-board', name: '板书.png', type: 6 },
        ],
      },
    ],
  },
  {
    id: 'math-derivatives',
    name: '第二章 导数与微分',
    type: 1,
    holds: [{ id: 'math-lecture', name: '导数讲义.docx', type: 6 }],
  },
  {
    id: 'math-exercises',
    name: '习题课',
    type: 1,
    ...assistant,
    holds: [
      { id: 'math-table', name: '求导公式.xlsx', type: 6, ...assistant },
      { id: 'math-answers', name: '参考答案.pdf', type: 6 },
    ],
  },
  { id: 'math-integrals', name: '第三章 积分', type: 1 },
  { id: 'math-plan', name: '教学进度.pdf', type: 6, ...free },
  { id: 'math-map', name: '知识结构', type: 3, ...seen },
  { id: 'math-quiz', name: '课堂测验', type: 7 },
  { id: 'math-discussion', name: '为什么需要极限？', type: 8, ...seen },
  { id: 'math-film', name: '导数的几何意义.mp4', type: 9, published: 1, knowledge: ['导数'], ...seen },
  { id: 'math-talk', name: '数学史话.mp3', type: 10, ...free },
  { id: 'math-design', name: '极限的教学设计', type: 11 },
  { id: 'math-data', name: '实验数据.dat', type: 6 },
];

const mooc: Sketch<ResourceNode>[] = [
  {
    id: 'mooc-start',
    name: '第一讲 什么是人工智能',
    type: 1,
    holds: [
      { id: 'mooc-film', name: '人工智能简史.mp4', type: 9, ...seen },
      { id: 'mooc-quiz', name: '随堂练习', type: 7 },
    ],
  },
  { id: 'mooc-homework', name: '第一次作业', type: 7 },
  { id: 'mooc-draft', name: '第二次作业', type: 7 },
  { id: 'mooc-debate', name: '机器会思考吗？', type: 8 },
  { id: 'mooc-reading', name: '阅读材料.pdf', type: 6, ...free },
];

/** What people find who look into an open course. */
const python: Sketch<ResourceNode>[] = [
  {
    id: 'python-start',
    name: '第一讲 变量与类型',
    type: 1,
    holds: [
      {
        id: 'python-note',
        name: '变量是什么',
        type: 2,
        resource: noteText('变量是什么', { type: 'paragraph', text: '变量是值的名字。' }),
        ...seen,
      },
      { id: 'python-film', name: '第一个程序.mp4', type: 9, ...seen },
    ],
  },
  { id: 'python-guide', name: '安装指南.pdf', type: 6, ...free },
  { id: 'python-quiz', name: '课前小测', type: 7 },
  { id: 'python-debate', name: '你想用程序做什么？', type: 8, ...seen },
];

/** Where a tree of resources belongs: to a course, or to one of its sub-groups. */
export type Place = Pick<ResourceNode, 'group_id' | 'subgroup_schemas_id' | 'subgroup_groups_id'>;
/** What every tree begins with. */
export function treeRoot({ group_id, subgroup_schemas_id, subgroup_groups_id }: Place) {
  const place = { group_id, subgroup_schemas_id, subgroup_groups_id };
  const id = `${subgroup_groups_id ?? group_id}-root`;
  return newResource({ ...place, id, parent_id: '1', name: '课程资源', type: FOLDER, creator: '', sort_position: 0 });
}

/** A tree with its root; `common` holds for all of it. */
function seedTree(sketches: Sketch<ResourceNode>[], place: Place, creator = '1001') {
  const root = treeRoot(place);
  const make = (node: Omit<Needed, 'creator'> & Partial<ResourceNode>) =>
    newResource({ created_at: daysFromNow(-30), creator, ...place, ...node });
  return [root, ...flatten(sketches, root.id, make)];
}

const firstGroup: Sketch<ResourceNode>[] = [
  { id: 'group-plan', name: '小组分工', type: 2, is_shared: true },
  {
    id: 'group-sources',
    name: '参考资料',
    type: 1,
    holds: [{ id: 'group-paper', name: '极限的历史.pdf', type: 6 }],
  },
  { id: 'group-talk', name: '怎样证明夹逼定理？', type: 8 },
];

export const seedResources = () => [
  ...seedTree(math, { group_id: 'math' }),
  ...seedTree(mooc, { group_id: 'mooc' }),
  ...seedTree(python, { group_id: 'open-2' }, 'staff-刘文涛'),
  ...seedTree(
    firstGroup,
    { group_id: 'math', subgroup_schemas_id: 'assigned', subgroup_groups_id: 'assigned-1' },
    '1004',
  ),
];
