/*
 * Renders one activity as a card: name and staff actions on top, descriptive lines below, and a
 * bar to join or read results. `appraisalActions` decides from role, list and phase which actions
 * exist, and the card shows only those. Each press hands the activity and its phase to a handler
 * of the page, so the card itself sends no request and keeps no state.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, Desc, IconButton, LineSeparator, MainTitle, Tag } from '#/components';
import {
  type Appraisal,
  appraisalActions,
  judgesLine,
  type ListKind,
  marksLine,
  Phase,
  periodLine,
} from '#/domain/appraise';
import type { Role } from '#/domain/records';
import { YES } from '#/domain/yesNo';

type Handler = (activity: Appraisal, phase: Phase) => void;
/** The actions on an activity; those that change it are only set on the staff's page. */
export type AppraisalHandlers = {
  /**
   * The two required handlers serve the bar, which both the student's and the staff's page can
   * show.
   */
  onJoinAppraise: Handler;
  onShowDetail: Handler;
  onStartAppraise?: Handler;
  onEndAppraise?: Handler;
  onShowMoreSetting?: Handler;
};

/**
 * What a row must know beyond its activity. `phase` is that of the tab in which the row stands,
 * not one worked out here from its times.
 */
export type ListContext = {
  role: Role;
  kind: ListKind;
  phase: Phase;
  /** the activity whose name is highlighted */
  activity_id?: string;
};
type AppraiseListItemProps = ListContext & AppraisalHandlers & { item: Appraisal };

/** An activity in which members appraise each other, with its actions. */
export function AppraiseListItem({ item, role, kind, phase, activity_id, ...handlers }: AppraiseListItemProps) {
  // `join` is both the condition and the text of its link, so its wording can change with the
  // phase.
  const { isStaff, changes, join, detail } = appraisalActions(role, kind, phase);
  // Binds a handler to this activity and phase. If the page has not set the handler, the press
  // does nothing.
  const press = (handler?: Handler) => () => handler?.(item, phase);
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <MainTitle
          title={item.name}
          numberOfLines={1}
          style={[styles.name, item.id === activity_id && styles.highlighted]}
        />
        {item.is_submit === YES && <Tag text="已提交" />}
        <View style={styles.space} />
        {changes && phase === Phase.running && <Link text="立即截止" onPress={press(handlers.onEndAppraise)} />}
        {changes && phase === Phase.upcoming && <Link text="立即开始" onPress={press(handlers.onStartAppraise)} />}
        {changes && <IconButton icon="setting" label="评价设置" onPress={press(handlers.onShowMoreSetting)} />}
      </View>
      <Desc text={marksLine(item)} />
      {isStaff && <Desc text={judgesLine(item)} />}
      <Desc text={periodLine(item)} />
      {(join || detail) && (
        <View style={styles.bar}>
          {join && <Link text={join} style={styles.button} onPress={press(handlers.onJoinAppraise)} />}
          {join && detail && <LineSeparator group style={styles.line} />}
          {detail && <Link text="查看详情" style={styles.button} onPress={press(handlers.onShowDetail)} />}
        </View>
      )}
    </View>
  );
}

type LinkProps = { text: string; style?: object; onPress: () => void };
const Link = ({ text, style, onPress }: LinkProps) => (
  <Button text={text} type={BUTTON_TYPE.CLEAR} size={SIZE} textStyle={styles.link} style={style} onPress={onPress} />
);

/**
 * A single object for all links. `Link` reads it only while rendering, when the module has been
 * evaluated, so it may stand below the component.
 */
const SIZE = { height: 32, fontSize: sizes.TitleFont };
/**
 * The bar's bottom margin of -12 cancels the card's padding of 12, so that its buttons, 44 high,
 * reach down to the lower edge of the card.
 */
const styles = StyleSheet.create({
  card: { gap: 4, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  head: { ...baseStyles.row_vc, gap: 12, minHeight: 32 },
  name: { flexShrink: 1 },
  highlighted: { color: colors.BLUE },
  space: { flexGrow: 1 },
  link: { color: colors.BLUE },
  bar: { ...baseStyles.row_vc, marginTop: 8, marginBottom: -12, borderTopWidth: 1, borderColor: colors.GRAY },
  button: { flex: 1, height: 44 },
  line: { height: 20 },
});
