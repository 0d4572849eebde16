import type { NewNode } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { cancelButton, confirmButton, type MenuItem, showAlertDialog, showMenu } from '#/feedback/dialog';
import { checkShowable, pickFile } from '#/feedback/pickFile';
import { withSpinner } from '#/feedback/toast';
import { uploadResource } from '#/flows/uploadResource';
import type { ApiResponse } from '#/net/response';
import { readState } from '#/session/session';

/** How new nodes are created in a folder. */
export type CreateHandlers = {
  create: (node: NewNode) => Promise<ApiResponse<unknown>>;
  /** left out for the user's own documents, whose menu has slightly different texts */
  createDiscussion?: () => void;
  paste: () => void;
};

/** The menu for creating nodes. `mayCreate` is checked once the user has chosen an entry. */
export function showCreateMenu({ create, createDiscussion, paste }: CreateHandlers, mayCreate = () => true) {
  const createNode = (type: number, name: string) => () =>
    void withSpinner(() => create({ type, name }), '正在创建资源...');
  /** For resources that can be edited only on the web. */
  const withConfirmation = (kind: string, run: () => void, toDo = '编辑完善') => {
    const question = `创建${kind}后，需要去web端${toDo}，是否继续创建${kind}？`;
    return () => showAlertDialog('提示', question, [cancelButton(undefined, '否'), confirmButton('是', run)]);
  };
  const upload = () => pickFile('请选择资源途径', (file) => checkShowable(file) && void uploadResource(file, create));

  const isDisk = !createDiscussion;
  const makeQuestions = createNode(NodeType.questions, '作业/测练');
  const items: MenuItem[] = [
    { text: '文件夹', run: createNode(NodeType.folder, '新建文件夹') },
    { text: '笔记', run: createNode(NodeType.note, '新建笔记') },
    { text: '导图', run: withConfirmation('导图', createNode(NodeType.mindMap, '新建导图')) },
    {
      text: '作业/测练',
      run: isDisk ? withConfirmation('作业/测练', makeQuestions, '完善作业/测练题目') : makeQuestions,
    },
    { text: '讨论', when: !isDisk, run: () => createDiscussion?.() },
    { text: '教学设计', run: withConfirmation('教学设计', createNode(NodeType.teachingDesign, '教学设计')) },
    { text: isDisk ? '本地上传' : '本地资源', run: upload },
    { text: '文档粘贴', when: Boolean(readState(({ home }) => home.clipboard.source)), run: paste },
  ];
  showMenu(items.map((item) => ({ ...item, run: () => mayCreate() && item.run() })));
}
