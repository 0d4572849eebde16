/*
 * Draws one message of a list as two lines beside a picture, with the actions that fit its code,
 * status and kind. A pressable rendered first lies behind the content and opens the message, while
 * the title link, the hint and the buttons on top take their own presses. Which presses reach the
 * back is settled by the `pointerEvents` in the styles, so layout and behaviour must be changed
 * together. Replies are left to `ReplyButtons`, and the other actions go to the helpers in
 * `targets`.
 */
import { StyleSheet, View } from 'react-native';
import type { MessageKind } from '#/actions/message';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  Badge,
  BUTTON_SIZE,
  BUTTON_TYPE,
  Button,
  behindContent,
  CustomImage,
  CustomPressable,
  Desc,
  Popover,
  StateTag,
  Title,
  useSubmit,
} from '#/components';
import { AGREED } from '#/domain/applications';
import { formatDate } from '#/domain/dates';
import { UNREAD } from '#/domain/messages';
import { EventCode, type MessageItem } from '#/domain/records';
import { withSpinner } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { awaitsReply, ReplyButtons } from './ReplyButtons';
import { deleteMessage, enterAppraise, enterGroup, enterMemberAdd, leadsToCourse } from './targets';

const texts = 'message:sub_page.msgContent.renderList.MessageList.renderItem';
/**
 * The path has to be a literal, because Metro resolves a required asset while bundling.
 */
const USER: number = require('#/assets/img/user/default.svg');
const COURSE: number = require('#/assets/img/course/cover.svg');

/**
 * `onPress` receives the item, so one handler can serve all rows. `msg_status` is the filter of
 * the list, not the state of this message, and is merely handed on to `ReplyButtons`.
 */
type MessageRowProps = {
  item: MessageItem;
  noticeType: MessageKind;
  msg_status: number | null;
  onPress: (item: MessageItem) => void;
};

/** A message in its list, with its quick actions. */
export function MessageRow({ item, noticeType, msg_status, onPress }: MessageRowProps) {
  // The defaults keep the word "undefined" out of the label that screen readers get, which is
  // joined from both texts.
  const { title = '', content = '', avatar, createAt, remind, status } = item;
  // Drives the bold title, the dot, the hint and the link for applications. A to-do that is no
  // longer unread shows a tag instead: its text key ends in `text2.true` for `AGREED` and in
  // `text2.false` for any other status.
  const isUnread = status === UNREAD;
  // Decides two things together: whether the title is a link, and whether the default picture is
  // that of a course or of a user.
  const hasCourseLink = leadsToCourse(noticeType, item);
  // Held per row, so a deletion marks the button of its own row as busy and not those of the
  // others.
  const deleting = useSubmit();
  // Built once because it goes either into a link or into a plain view that lets presses through.
  const heading = (
    <Title title={title} numberOfLines={1} style={[isUnread && styles.unread, hasCourseLink && styles.link]} />
  );
  return (
    <View style={styles.row}>
      <CustomPressable style={behindContent} aria-label={`${title} ${content}`} onPress={() => onPress(item)} />
      <View style={styles.about}>
        <CustomImage
          source={typeof avatar === 'string' ? { uri: avatar } : avatar}
          defaultSource={hasCourseLink ? COURSE : USER}
          resizeMode="cover"
          style={styles.picture}
        />
        <Badge dot={isUnread} style={styles.dot} />
      </View>
      <View style={styles.lined}>
        <View style={styles.line}>
          {hasCourseLink ? (
            <CustomPressable
              role="link"
              // Small at the bottom: a press on the text below opens the message.
              hitSlop={{ top: 10, bottom: 8 }}
              style={styles.heading}
              onPress={() => void withSpinner(() => enterGroup(item))}
            >
              {heading}
            </CustomPressable>
          ) : (
            <View style={[styles.heading, styles.still]}>{heading}</View>
          )}
          <Desc text={formatDate(createAt, 'MM月DD日 HH:mm')} style={[styles.time, styles.still]} />
          {isUnread && remind && (
            <Popover text={remind} aria-label="提示" hitSlop={INFO_HIT_SLOP}>
              <AppIcon.info size={sizes.MiddleIcon} color={colors.RED} />
            </Popover>
          )}
        </View>
        <View style={[styles.line, styles.second]}>
          <View style={[styles.content, styles.still]}>
            <Desc text={content} numberOfLines={1} />
          </View>
          {awaitsReply(item) && (
            <ReplyButtons item={item} msg_status={msg_status} size={BUTTON_SIZE.SMALL} style={styles.button} />
          )}
          {isUnread && item.msgCode === EventCode.application && (
            <Link text={t(`${texts}.text1`)} onPress={() => void withSpinner(() => enterMemberAdd(item))} />
          )}
          {item.msgCode === EventCode.appraisalPublished && (
            <Link text={t(`${texts}.text3`)} onPress={() => void withSpinner(() => enterAppraise(item))} />
          )}
          {noticeType !== 'todo' && (
            <Button
              text={t(`${texts}.btn3`)}
              type={DELETE}
              ghost
              size={BUTTON_SIZE.SMALL}
              style={styles.button}
              textStyle={styles.delete}
              busy={deleting.busy}
              onPress={() => deleteMessage('msgContent', item, noticeType, deleting.submit)}
            />
          )}
          {noticeType === 'todo' && !isUnread && (
            <StateTag
              text={t(`${texts}.text2.${status === AGREED}`)}
              color={status === AGREED ? colors.GREEN : colors.PLACEHOLDER}
            />
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * The height of 32 and the slop of 6 above and below give a touch area of 32 + 6 + 6 = 44. Like
 * the constants below, it may be declared after `MessageRow`, since it is read at render time,
 * when the module has been evaluated.
 */
const Link = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <CustomPressable style={styles.open} hitSlop={{ top: 6, bottom: 6 }} onPress={onPress}>
    <Desc text={text} style={styles.link} />
    <AppIcon.right size={sizes.SmallIcon} color={colors.BLUE} />
  </CustomPressable>
);

/** Large towards the time, which can't be pressed, and small towards the buttons right below. */
const INFO_HIT_SLOP = { top: 13, bottom: 4, left: 16, right: 12 };
/**
 * A copy with another colour: the spread leaves the shared `BUTTON_TYPE.ENABLE` as it is for other
 * buttons.
 */
const DELETE = { ...BUTTON_TYPE.ENABLE, color: colors.LIGHTBLACK };
/**
 * Half of it is the radius, 40 / 2 = 20, which makes the picture a circle.
 */
const PICTURE_SIZE = 40;
/**
 * `none` lets a press fall through a view and its children to the pressable behind. `box-none`
 * does so for the view's own area but keeps its children pressable, which the lines need for their
 * buttons. Without these, gaps and plain texts would swallow presses meant to open the message.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: sizes.WarpInRowDistance, paddingLeft: sizes.WarpInRowDistance },
  still: { pointerEvents: 'none' },
  about: { pointerEvents: 'none', marginTop: sizes.WarpInRowDistance },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderRadius: PICTURE_SIZE / 2 },
  dot: { position: 'absolute', top: 1, right: 1 },
  lined: {
    pointerEvents: 'box-none',
    flex: 1,
    gap: 2,
    paddingTop: 10,
    paddingBottom: sizes.WarpInRowDistance,
    paddingRight: sizes.WarpInRowDistance,
    borderBottomWidth: 1,
    borderColor: colors.GRAY,
  },
  line: { ...baseStyles.row_vc, pointerEvents: 'box-none', gap: 8 },
  // Keeps its height without buttons, so that the rows below don't move after an answer.
  second: { height: 32 },
  heading: { flexShrink: 1 },
  unread: { fontWeight: 'bold' },
  link: { color: colors.BLUE },
  time: { flexShrink: 0, marginLeft: 'auto' },
  content: { flex: 1 },
  button: { paddingHorizontal: 12 },
  delete: { color: colors.MIDDLEBLACK },
  open: { ...baseStyles.row_vc, height: 32 },
});
