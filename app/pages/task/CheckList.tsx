/*
 * Shows options as rows with a check mark, and a separate check for all of them at once. The
 * selection belongs to the caller: a press computes the complete new list of ids and hands it to
 * onChange, and the marks change when that list comes back as chosen.
 */
import { memo, type ReactElement, useMemo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CheckCircleItem, CustomFlatList, MainTitle, Title } from '#/components';
import { useLatestCallback } from '#/components/hooks/useLatestCallback';
import { isAllChosen, type Option, toggled } from '#/parts/choice/selection';

type Choice = {
  options: Option[];
  /** ids */
  chosen: string[];
  /**
   * Receives the whole new selection, not just the id that was pressed.
   */
  onChange: (chosen: string[]) => void;
  disabled?: boolean;
};

/** Selects all options of a list, or none. */
export const CheckAll = ({ options, chosen, onChange, disabled, style }: Choice & { style?: StyleProp<ViewStyle> }) => (
  <CheckCircleItem
    left={false}
    size={CHECK_SIZE}
    checked={isAllChosen(options, chosen)}
    disabled={disabled}
    style={style}
    onPress={(checked) => onChange(checked ? options.map(({ id }) => id) : [])}
  >
    <MainTitle title="全部" style={styles.all} />
  </CheckCircleItem>
);

type CheckRowProps = { id: string; name?: string; checked: boolean; disabled?: boolean; onPress: (id: string) => void };

/**
 * Gets its id and a shared handler instead of a closure of its own. Its props therefore stay equal
 * while its mark does, and memo can skip it when another row is pressed.
 */
const CheckRow = memo(({ id, name = '', checked, disabled, onPress }: CheckRowProps) => (
  <CheckCircleItem
    left={false}
    size={CHECK_SIZE}
    checked={checked}
    disabled={disabled}
    style={checkRow}
    onPress={() => onPress(id)}
  >
    <Title title={name} numberOfLines={1} style={styles.name} />
  </CheckCircleItem>
));

type CheckListProps = Choice & {
  /** other content of the page. It scrolls with the rows, so that the list can render only those in sight. */
  header?: ReactElement;
  footer?: ReactElement;
  /** style of the card around the rows */
  cardStyle?: StyleProp<ViewStyle>;
  /**
   * Applies to the content container inside the list, not to the list itself.
   */
  style?: StyleProp<ViewStyle>;
};

/** A page for selecting people, groups or classes. */
export function CheckList({ options, chosen, onChange, disabled, header, footer, cardStyle, style }: CheckListProps) {
  // Spares each row a search through the array. The set is also the list's extraData: it is a new
  // object whenever chosen changes, which tells the list to render rows again although the options
  // are the same.
  const ids = useMemo(() => new Set(chosen), [chosen]);
  // The memo of the rows only helps while this function keeps its identity; an inline arrow here
  // would render every visible row at each change.
  const toggle = useLatestCallback((id: string) => onChange(toggled(chosen, id)));
  return (
    <CustomFlatList
      data={options}
      extraData={ids}
      keyExtractor={({ id }) => id}
      renderItem={({ item: { id, name } }) => (
        <View style={[styles.card, cardStyle]}>
          <CheckRow id={id} name={name} checked={ids.has(id)} disabled={disabled} onPress={toggle} />
        </View>
      )}
      ListHeaderComponent={header}
      ListFooterComponent={footer}
      initialNumToRender={12}
      windowSize={7}
      contentContainerStyle={style}
    />
  );
}

/**
 * May stand below the components that use it, since they read it only when they render, after the
 * module has been evaluated.
 */
const CHECK_SIZE = 20;
/** For a row outside the list that looks the same. */
export const checkRow: ViewStyle = {
  height: 48,
  marginLeft: sizes.WarpInRowDistance,
  paddingRight: sizes.WarpInRowDistance,
  borderBottomWidth: 1,
  borderColor: colors.GRAY,
};
const styles = StyleSheet.create({
  all: { color: colors.LIGHTBLACK },
  card: { backgroundColor: colors.WHITE },
  name: { flex: 1 },
});
