/*
 * Asks for a tag name, checks it against the tags in the store and creates the tag through an
 * action, whose answer goes back to the card.
 */
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, NewNameCard } from '#/components';
import { ensure, limitText } from '#/feedback/checks';
import { dispatchAsync, readState } from '#/session/session';

const MAX_TAG_LENGTH = 30;

const checkTagName = (name: string) => {
  // Read at each check and not at render, so tags that arrived while the card was open count too.
  const isTaken = readState(({ home }) => home.documentTags).some((tag) => tag.name === name);
  // `&&` stops at the first failure, so a blank name is reported once.
  return ensure(name.trim() !== '', '标签名不能为空') && ensure(!isTaken, '标签名不能重复！');
};

/** Asks for the name of a new tag. It is open while mounted. */
export const CreateTagModal = ({ onClose }: { onClose: () => void }) => (
  <NewNameCard
    title="添加标签"
    autoFocus
    placeholder="请输入标签名"
    InputLeftElement={<AppIcon.collect size={sizes.BigIcon} color={colors.BLUE} />}
    truncate={(name) => limitText(name, MAX_TAG_LENGTH, `标签名不能超过${MAX_TAG_LENGTH}个字符`)}
    validate={checkTagName}
    onCreate={(name) => dispatchAsync(HomeActions.createDocumentTag({ name }))}
    onClose={onClose}
  />
);
