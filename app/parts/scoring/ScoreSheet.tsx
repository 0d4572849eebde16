/*
 * Lists the criteria that take a score, each with a title, a text and a number field limited to
 * its maximum. It holds no scores itself: fields show what is in the items, and each edit goes to
 * onScore, so the page has to pass the updated items back. The total in the heading comes from the
 * first item, or is 0 for an empty list.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, InputNumber, LineSeparator, MainTitle, Title } from '#/components';
import { assembleTitle, type Criterion, isScored } from '#/domain/evaluation';

type ScoreSheetProps = {
  name?: string;
  /** all criteria, parents before their children */
  items: Criterion[];
  /** shown before each score */
  label: string;
  textOf: (node: Criterion) => string;
  /**
   * Locks only the number fields; a control from controlOf has to be locked by the page that
   * supplies it.
   */
  disabled?: boolean;
  /** without a score, it was deleted */
  onScore: (node: Criterion, score?: number) => void;
  /** another control for a criterion; gets its title */
  controlOf?: (node: Criterion, title: string) => ReactNode;
};

/** The criteria of a form, with a field for the score of each. */
export const ScoreSheet = ({
  name = '',
  items,
  label,
  textOf,
  disabled = false,
  onScore,
  controlOf,
}: ScoreSheetProps) => (
  <View style={styles.sheet}>
    <MainTitle title={`${name}（总分:${items[0]?.contentValue ?? 0}）`} style={styles.title} />
    <LineSeparator />
    {items.filter(isScored).map((node) => {
      // Gets the complete list, not the filtered one, because a parent may take no score and would
      // be missing there. The parts are joined as in “A→B”, and the result also labels the field
      // for screen readers.
      const title = assembleTitle(items, node, [node.content ?? '']).join('→');
      return (
        <View key={node.id} style={styles.criterion}>
          <Title title={title} />
          <Desc text={textOf(node)} />
          <View style={styles.line}>
            <View style={styles.score}>
              <Desc text={label} />
              <InputNumber
                value={node.score === undefined ? '' : String(node.score)}
                height={sizes.Touch}
                min={0}
                max={node.contentValue}
                disabled={disabled}
                placeholder={node.contentValue === undefined ? undefined : `0-${node.contentValue}分`}
                aria-label={title}
                onChange={(score) => onScore(node, score)}
                onEmpty={() => onScore(node)}
              />
            </View>
            {controlOf?.(node, title)}
          </View>
        </View>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  sheet: { borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  title: { padding: 12 },
  criterion: { gap: 6, padding: 12, borderBottomWidth: 1, borderColor: colors.GRAY },
  line: baseStyles.row_hsb_vc,
  score: { ...baseStyles.row_vc, gap: 12 },
});
