import type { NewNode } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { cancel, type MenuItem, proceed, showAlertDialog, showMenu } from '#/feedback/dialog';
import { pickFile } from '#/feedback/pickFile';
import { withSpinner } from '#/feedback/toast';
import { uploadResource } from '#/flows/uploadResource';
import type { Answer } from '#/net/answer';
import { readState } from '#/session/session';

/** What a place does with new nodes. */
export type Creation = {
  create: (node: NewNode) => Promise<Answer<unknown>>;
  /** left out for one's own documents, whose menu has a few words of its own */
  createDiscussion?: () => void;
  paste: () => void;
};

/** Offers everything that can be made in a place. `mayCreate` is asked once the user has chosen. */
export function showCreateMenu({ create, createDiscussion, paste }: Creation, mayCreate = () => true) {
  const make = (type: number, name: string) => () => void withSpinner(() => create({ type, name }), '正在创建资源...');
  /** For what only the web can fill. */
  const confirmed = (kind: string, run: () => void, toDo = '编辑完善') => {
    const question = `创建${kind}后，需要去web端${toDo}，是否继续创建${kind}？`;
    return () => showAlertDialog('提示', question, [cancel(undefined, '否'), proceed('是', run)]);
  };
  const upload = () => pickFile('请选择资源途径', (file) => void uploadResource(file, create));

  const isDisk = !createDiscussion;
  const makeQuestions = make(NodeType.questions, '作业/测练');
  const items: MenuItem[] = [
    { text: '文件夹', run: make(NodeType.folder, '新建文件夹') },
    { text: '笔记', run: make(NodeType.note, '新建笔记') },
    { text: '导图', run: confirmed('导图', make(NodeType.mindMap, '新建导图')) },
    {
      text: '作业/测练',
      run: isDisk ? confirmed('作业/测练', makeQuestions, '完善作业/测练题目') : makeQuestions,
    },
    { text: '讨论', when: !isDisk, run: () => createDiscussion?.() },
    { text: '教学设计', run: confirmed('教学设计', make(NodeType.teachingDesign, '教学设计')) },
    { text: isDisk ? '本地上传' : '本地资源', run: upload },
    { text: '文档粘贴', when: Boolean(readState(({ home }) => home.clipboard.source)), run: paste },
  ];
  showMenu(items.map((item) => ({ ...item, run: () => mayCreate() && item.run() })));
}
