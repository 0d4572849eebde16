/*
 * Draws the course's activity feed as one paged list. Each day's section is flattened into a date
 * line and its notices, and the renderer tells the two apart by the day key. Notices become
 * sentences worded for the current user, next to the operator's avatar and the time.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  Avatar,
  Desc,
  getCourseAvatarUrl,
  LineSeparator,
  PagedList,
  type Pager,
  Popover,
  Rows,
  Title,
} from '#/components';
import { transformMessage } from '#/domain/courseNews';
import { formatDate, getWeekByDate } from '#/domain/dates';
import type { CourseNotice, User } from '#/domain/records';
import type { HomeState } from '#/state/home';

type Section = HomeState['courseNotices'][number];
/** The list is flat, so that long days render row by row: the date, followed by its entries. */
type Line = { day: string } | { notice: CourseNotice; first: boolean; last: boolean };
/**
 * A day with three notices gives four lines: the date, then notices with first/last set to
 * true/false, false/false and false/true. A single notice is both first and last, and a day
 * without notices leaves just its date. The flags tell Rows where a block begins and ends, which
 * the flat list no longer shows.
 */
const linesOf = ({ key: day, data }: Section): Line[] => [
  { day },
  ...data.map((notice, index) => ({ notice, first: index === 0, last: index === data.length - 1 })),
];

type CourseActiveListProps = { sections: Section[]; userInfo: Partial<User>; pager: Pager };

/**
 * Keys are positions in the flat list, not identities: a notice added at the front shifts the key
 * of every line after it. Row components should therefore hold no state that belongs to a
 * particular notice.
 */
export const CourseActiveList = ({ sections, userInfo, pager }: CourseActiveListProps) => (
  <PagedList
    pager={pager}
    data={sections.flatMap(linesOf)}
    keyExtractor={(_, index) => `item${index}`}
    renderItem={({ item }) =>
      'day' in item ? (
        <Day date={item.day} />
      ) : (
        <Rows first={item.first} last={item.last}>
          <Entry {...item.notice} userInfo={userInfo} />
        </Rows>
      )
    }
    contentContainerStyle={styles.list}
  />
);

const Day = ({ date }: { date: string }) => (
  <View style={styles.day}>
    <View style={styles.date}>
      <View style={styles.badge}>
        <Desc text={formatDate(date, 'MM/DD')} style={styles.badgeText} />
      </View>
      <Desc text={getWeekByDate(date)} />
    </View>
    <View style={styles.line}>
      <LineSeparator />
    </View>
  </View>
);

function Entry({ createdAt, body, userInfo }: CourseNotice & { userInfo: Partial<User> }) {
  const sentence = transformMessage(body, userInfo);
  // A notice may come without an operator; id is then undefined and no avatar address is built.
  const { id } = body.msgBody.operator ?? {};
  return (
    <View style={styles.entry}>
      <Avatar avatar={id && getCourseAvatarUrl(id)} cache="default" style={styles.avatar} />
      <View style={styles.sentence}>
        <Popover text={sentence} hitSlop={{ top: 11, bottom: 11 }}>
          <Title title={sentence} numberOfLines={1} />
        </Popover>
      </View>
      <Desc text={formatDate(createdAt, 'HH:mm')} />
    </View>
  );
}

/**
 * Width, height and corner radius share this value, which makes the badge a circle.
 */
const BADGE = 48;
const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: sizes.WarpRowDistance },
  day: { ...baseStyles.row_vc, gap: sizes.WarpInRowDistance, paddingVertical: sizes.WarpRowDistance },
  date: { alignItems: 'center', gap: 2 },
  badge: {
    ...baseStyles.row_hc_vc,
    width: BADGE,
    height: BADGE,
    borderRadius: BADGE,
    backgroundColor: colors.LIGHT4BLUE,
  },
  badgeText: { color: colors.DEEPBLUE },
  line: { flex: 1 },
  entry: {
    ...baseStyles.row_vc,
    gap: sizes.WarpInRowDistance,
    minHeight: 56,
    paddingHorizontal: sizes.WarpInRowDistance,
    borderBottomWidth: 1,
    borderColor: colors.GRAY,
  },
  avatar: { width: 32, height: 32 },
  sentence: { flex: 1 },
});
