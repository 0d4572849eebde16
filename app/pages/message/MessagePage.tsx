/*
 * Lists the kinds of messages as cards with their unread counts, where a press opens the list of
 * that kind. The counts take a detour: `loadUnreadCounts` sends one request per channel, and the
 * numbers shown are read from the store, not from the answers. The query itself serves just for
 * refreshing, retrying and the failure line, so the cards stay visible when loading fails.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import type { MessageKind } from '#/actions/message';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Badge, FailedLine, Header, PageContainer, Row, Rows, useQuery, VirtualizedView } from '#/components';
import { UNREAD } from '#/domain/messages';
import { message_item_point } from '#/domain/trackingPoints';
import { kinds } from '#/flows/message/kinds';
import { t } from '#/i18n/t';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * `noticeType` is also the key into `kinds`, which supplies the name, the load action and the name
 * of the counter.
 */
type Channel = { noticeType: MessageKind; icon: IconName; bkColor: string };
/**
 * Drives both the cards, in this order, and the requests for the counts, so a new entry gets both.
 */
const channels: Channel[] = [
  { noticeType: 'todo', icon: 'daibanshixiang', bkColor: '#709DDD' },
  { noticeType: 'task', icon: 'renwugonggao', bkColor: '#E78D34' },
  { noticeType: 'course', icon: 'kechenggonggao', bkColor: '#45BA94' },
  { noticeType: 'person', icon: 'gerenxiaoxi', bkColor: '#F27D5D' },
  { noticeType: 'sys', icon: 'xitongxiaoxi', bkColor: '#7BA5E1' },
];

/** Loads the number of unread messages of each kind into the store. */
async function loadUnreadCounts() {
  // The requests start together and are awaited as a group, so the slowest one sets the duration.
  const answers = await Promise.all(
    channels.map(({ noticeType }) => dispatchAsync(kinds[noticeType].load({ msg_status: UNREAD }))),
  );
  // One answer without success makes the whole result undefined: four successes and one failure
  // count as no result. Otherwise the first answer stands for all, since its content isn't used
  // here.
  return answers.every((answer) => answer?.success) ? answers[0] : undefined;
}

/** The message centre. */
export default function MessagePage() {
  // Subscribes to the counts, so the badges also follow changes that other screens make to them.
  const counts = useSelector(({ message }: RootState) => message.msgCountInfo);
  const { failed, refresh, retry } = useQuery(loadUnreadCounts, {});
  return (
    <PageContainer>
      <Header title={t('message:renderHeader.title')} showBackAction={false} />
      <VirtualizedView onRefresh={refresh}>
        {failed && (
          <View style={styles.card}>
            <FailedLine text="未读消息加载失败" onRetry={retry} />
          </View>
        )}
        {channels.map(({ noticeType, icon, bkColor }) => {
          // `count` is not a number but the key of one in `msgCountInfo`, hence `counts[count]`
          // below.
          const { name: title, count } = kinds[noticeType];
          const Icon = AppIcon[icon];
          return (
            <Rows key={noticeType} style={styles.card}>
              <Row
                picture={
                  <View style={[styles.square, { backgroundColor: bkColor }]}>
                    <Icon size={sizes.MiddleIcon} color={colors.WHITE} />
                  </View>
                }
                title={title}
                state={<Badge number={counts[count]} limit={false} />}
                onPress={() => push('msgContent', { noticeType, title, point: message_item_point(title) })}
                style={styles.channel}
              />
            </Rows>
          );
        })}
      </VirtualizedView>
    </PageContainer>
  );
}

/**
 * Margins don't collapse in React Native. Without the zero at the bottom, the gap between two
 * cards would be twice the margin at the sides.
 */
const styles = StyleSheet.create({
  card: { margin: sizes.WarpRowDistance, marginBottom: 0 },
  channel: { minHeight: 56 },
  square: { ...baseStyles.row_hc_vc, width: 32, height: 32, borderRadius: sizes.MiddleRadius },
});
