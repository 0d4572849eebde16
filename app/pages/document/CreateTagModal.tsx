import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, NewNameCard } from '#/components';
import { ensure, limitText } from '#/feedback/checks';
import { dispatchAsync, readState } from '#/session/session';

const LONGEST = 30;

const fits = (name: string) => {
  const isTaken = readState(({ home }) => home.documentTags).some((tag) => tag.name === name);
  return ensure(name.trim() !== '', '标签名不能为空') && ensure(!isTaken, '标签名不能重复！');
};

/** Asks for the name of a new tag. It shows as long as it is mounted. */
export const CreateTagModal = ({ onClose }: { onClose: () => void }) => (
  <NewNameCard
    title="添加标签"
    autoFocus
    placeholder="请输入标签名"
    InputLeftElement={<AppIcon.collect size={sizes.BigIcon} color={colors.BLUE} />}
    limit={(name) => limitText(name, LONGEST, `标签名不能超过${LONGEST}个字符`)}
    fits={fits}
    onCreate={(name) => dispatchAsync(HomeActions.createDocumentTag({ name }))}
    onClose={onClose}
  />
);
