/*
 * Shows who a member is and when they joined, above a box of advice that can be closed. The role
 * decides which advice component is mounted; each runs its own query and renders nothing until it
 * has something to say. Both put their text into the same box, which keeps its open state to
 * itself.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  Avatar,
  Desc,
  getCourseAvatarUrl,
  IconButton,
  LinkTag,
  MainTitle,
  Popover,
  StarRatingView,
  useQuery,
} from '#/components';
import { formatDate } from '#/domain/dates';
import { tranStudyInfo, tranTeachInfo } from '#/domain/portraitAdvice';
import type { Member } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { HomeApi } from '#/net/api';

type CourseMember = { group_id: string; user: Member };

/** A member's name and picture, with a short advice. */
export function PortraitUserInfo({ group_id, user, onRecommend }: CourseMember & { onRecommend?: () => void }) {
  // A member without a role is treated as a student, as in the address of the portrait page.
  const { user_id, nickname, last_join_time, role = STUDENT } = user;
  // The choice is between components, not between queries inside one, because hooks must not be
  // called conditionally.
  const Advice = role === STUDENT ? StudyAdvice : TeachingAdvice;
  return (
    <>
      <View style={styles.person}>
        <Avatar avatar={getCourseAvatarUrl(user_id)} cache="default" style={styles.avatar} />
        <View style={styles.about}>
          <View style={styles.line}>
            <MainTitle title={nickname} numberOfLines={1} style={styles.name} />
            {onRecommend && <LinkTag text="推荐给我的学习资源" onPress={onRecommend} />}
          </View>
          <Desc text={`加入时间： ${last_join_time ? formatDate(last_join_time, 'YYYY-MM-DD HH:mm') : '暂无数据'}`} />
        </View>
      </View>
      <Advice group_id={group_id} user={user} />
    </>
  );
}

function StudyAdvice({ group_id, user: { user_id, nickname } }: CourseMember) {
  const { data } = useQuery(HomeApi.gradeStudentTip, { group_id, user_id });
  // Before the data arrives the text is empty, so the component returns nothing and the zero stars
  // are never drawn.
  const { star, desc } = data ? tranStudyInfo(data, nickname) : { star: 0, desc: '' };
  if (!desc) return null;
  return (
    <AdviceBox hint="次日更新预警数据" beside={<StarRatingView stars={star} starSize={16} starSpacing={3} />}>
      <Text style={styles.words}>{desc}</Text>
    </AdviceBox>
  );
}

function TeachingAdvice({ group_id, user }: CourseMember) {
  const { data } = useQuery(HomeApi.groupTeachingTip, { group_id, user_id: user.user_id });
  // Must come before the translation, which needs the data. Nothing is shown while loading or when
  // the query yields no data.
  if (!data) return null;
  const { goodTag, badTag } = tranTeachInfo(data, user);
  // With the good tags A and B and no bad ones, the text reads 本课程AB均已达标，请继续保持. Each bad tag adds
  // a sentence of its own instead of that ending, and serves as its key, so the tags have to
  // differ.
  return (
    <AdviceBox hint="本提醒是根据课程资源建设、任务发布、互动发起、备授课时长等情况进行的整体考量">
      <Text style={styles.words}>
        {goodTag.length > 0 && `本课程${goodTag.join('')}均已达标，`}
        {badTag.length === 0 && '请继续保持'}
        {badTag.map((tag) => (
          <Text key={tag}>
            <Text style={styles.bad}>{tag}</Text>还有很大的提升空间，继续加油~
          </Text>
        ))}
      </Text>
    </AdviceBox>
  );
}

/** Once closed, it stays closed until another member is shown. */
function AdviceBox({ hint, beside, children }: { hint: string; beside?: ReactNode; children: ReactNode }) {
  // The state is lost on unmounting. As the detail page changes the portrait's key with every
  // choice, choosing the same member again also brings the box back.
  const [isOpen, setOpen] = useState(true);
  if (!isOpen) return null;
  return (
    <View style={styles.box}>
      <View style={styles.head}>
        <Popover text={hint} hitSlop={HIT_SLOP} aria-label="说明">
          <AppIcon.info size={sizes.BigIcon} color={colors.WHITE} />
        </Popover>
        <View style={styles.beside}>{beside}</View>
        <IconButton
          icon="close"
          label="关闭提醒"
          size={sizes.MiddleIcon}
          color={colors.WHITE}
          onPress={() => setOpen(false)}
        />
      </View>
      {children}
    </View>
  );
}

/**
 * Enlarges the touch area around the small info icon. It may stand below its use, since the
 * component reads it only when rendering, after the module has been evaluated.
 */
const HIT_SLOP = { top: 12, bottom: 12, left: 12, right: 12 };
const styles = StyleSheet.create({
  person: { ...baseStyles.row_vc, gap: 12, padding: sizes.WarpRowDistance },
  avatar: { width: 64, height: 64 },
  about: { flex: 1, gap: 4 },
  line: { ...baseStyles.row_vc, gap: 8 },
  name: { flexShrink: 1 },
  box: {
    gap: 8,
    marginHorizontal: sizes.WarpRowDistance,
    padding: 12,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.DARK,
  },
  head: { ...baseStyles.row_vc, gap: 8 },
  beside: { flex: 1 },
  words: { fontSize: sizes.TitleFont, lineHeight: 22, color: colors.WHITE },
  bad: { color: colors.LIGHT_RED },
});
