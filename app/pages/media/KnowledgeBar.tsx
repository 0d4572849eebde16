/*
 * Loads the knowledge points and the tags of a resource with two queries and offers them as two
 * tabs. The same tab bar is drawn on the page and again inside the sheet, and both copies share
 * the selected tab and the open state. Choosing a tab or opening the sheet refreshes the answer on
 * show, so the lists follow changes made meanwhile.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, FailedView, IconButton, type Pager, Popover, ScrollSelectBar, Sheet, useQuery } from '#/components';
import type { Knowledge, Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { HomeApi } from '#/net/api';
import { knowledgePoints, tagsOf } from './knowledge';

type KnowledgeBarProps = {
  node_id?: string;
  group_id?: string;
  loginRole?: Role;
  /** for pages with a black background */
  isDark?: boolean;
};

/** The knowledge points and tags of a resource: a bar that expands into a panel. */
export function KnowledgeBar({ node_id, group_id, loginRole, isDark = false }: KnowledgeBarProps) {
  // Both ids are needed. If one is missing or empty, both queries get `undefined` instead of
  // half-filled fields.
  const fields = node_id && group_id ? { group_id, activity_node_id: node_id } : undefined;
  const knowledges = useQuery(HomeApi.getResourceKnowledge, fields, { once: true });
  const tags = useQuery(HomeApi.getResourceBindTag, fields, { once: true });
  const [selected, setSelected] = useState(0);
  const [isOpen, setOpen] = useState(false);

  // The order counts: an entry's index is its key in the bar and the value of `selected`. Missing
  // data become empty lists, so the bar can be drawn while the queries run.
  const pages = [
    { title: '知识点', empty: '暂未添加知识点', answer: knowledges, entries: knowledgePoints(knowledges.data ?? []) },
    { title: '标签', empty: '暂未添加标签', answer: tags, entries: tagsOf(tags.data ?? []) },
  ];
  // For students the bar stays away until one of the lists has an entry, so also during loading or
  // after a failure. Other roles see it even when both are empty. The return has to stay below the
  // hooks, which must run on each render.
  if (loginRole === STUDENT && !pages.some(({ entries }) => entries.length)) return null;

  const page = pages[selected];
  // Refreshes the chosen tab's answer even if that tab was selected already.
  const select = (index: number) => {
    setSelected(index);
    pages[index]?.answer.refresh();
  };
  // A function and not a constant, because the copy on the page may be on black, while the one in
  // the sheet is always light.
  const bar = (onBlack = false) => (
    <View style={[styles.bar, onBlack && styles.black]}>
      <ScrollSelectBar
        source={pages.map(({ title }, key) => ({ key, title }))}
        selectedIndex={selected}
        onSelect={({ key }) => select(key)}
        isScroll={false}
        showLine
        spaceDistance={24}
        textWarpStyle={styles.tab}
        textStyle={[styles.title, onBlack && styles.onBlack]}
        selectStyle={styles.selected}
        selectLineStyle={styles.line}
      />
      <IconButton
        icon={isOpen ? 'up' : 'down'}
        label={isOpen ? '收起' : '展开'}
        size={sizes.MiddleIcon}
        color={onBlack ? colors.LimitGRAY : undefined}
        style={styles.arrow}
        onPress={() => {
          // `isOpen` keeps the value of this render after `setOpen`, so the next line refreshes
          // when the sheet opens, not when it closes.
          setOpen(!isOpen);
          if (!isOpen) select(selected);
        }}
      />
    </View>
  );
  return (
    <>
      {bar(isDark)}
      <Sheet open={isOpen} onClose={() => setOpen(false)} label="知识点与标签">
        {bar()}
        <ScrollView style={styles.panel} contentContainerStyle={styles.chips}>
          {page?.entries.map((entry) => (
            <Chip key={`${entry.id} ${entry.title}`} {...entry} />
          ))}
          {page && !page.entries.length && <EmptyPanel text={page.empty} {...page.answer} />}
        </ScrollView>
      </Sheet>
    </>
  );
}

/**
 * A failure comes first and offers a retry. While the query is busy nothing shows, so "no entries"
 * never appears before the answer is there.
 */
const EmptyPanel = ({ text, busy, failed, retry }: Pager & { text: string }) =>
  failed ? <FailedView onRetry={retry} /> : !busy && <Desc text={text} />;

/**
 * An entry with a `kg_vertic_id` is blue, one without is green, for text and border alike. The
 * popover shows the title, the id and the graph's name; a missing id or name leaves its place
 * blank.
 */
function Chip({ title, id = '', kg_name = '', kg_vertic_id }: Knowledge) {
  const color = kg_vertic_id ? colors.BLUE : colors.GREEN;
  return (
    <Popover text={`标签名称：${title}\n标签ID：${id}\n所属图谱：${kg_name}`} style={styles.details}>
      <Text style={[styles.chip, { color, borderColor: color }]}>{title}</Text>
    </Popover>
  );
}

/**
 * The tabs are as high as the bar, 44, and the panel has a fixed height of 240, so the sheet keeps
 * its size when the tabs hold different numbers of chips.
 */
const styles = StyleSheet.create({
  bar: {
    ...baseStyles.row_hsb_vc,
    height: 44,
    paddingLeft: sizes.WarpRowDistance,
    backgroundColor: colors.WHITE,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: colors.LimitGRAY,
  },
  black: { backgroundColor: colors.BLACK, borderColor: colors.LIGHTBLACK },
  onBlack: { color: colors.LimitGRAY },
  tab: { height: 44, paddingVertical: 0, justifyContent: 'center' },
  title: { fontSize: sizes.TitleFont, color: colors.MIDDLEBLACK },
  selected: { color: colors.BLUE },
  line: { width: 30, backgroundColor: colors.BLUE },
  arrow: { ...baseStyles.row_hc_vc, width: 44, height: 44 },
  panel: { height: 240 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, padding: sizes.WarpRowDistance },
  chip: {
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: sizes.SmallRadius,
    fontSize: sizes.SubtitleFont,
  },
  details: { textAlign: 'left' },
});
