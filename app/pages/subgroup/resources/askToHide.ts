import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';

/** Asks for confirmation before hiding a resource from the other sub-groups. */
export const askToHide = (hide: () => void) =>
  showAlertDialog('提示', '取消公开后，除该小组成员外的其他学生将不可再查看本资源', [
    confirmButton('确定', hide),
    cancelButton(undefined, '关闭'),
  ]);
