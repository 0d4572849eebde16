import type { ReactElement, Ref } from 'react';
import {
  FlatList,
  type FlatListProps,
  InteractionManager,
  Platform,
  ScrollView,
  type ScrollViewProps,
  SectionList,
  type SectionListProps,
  View,
  type ViewProps,
} from 'react-native';
import { browserOnly } from '../basics/browserOnly';
import { ignoreWhenHidden } from './ignoreWhenHidden';
import { Refresh } from './Refresh';

// Lists render further rows once the app is idle, which browsers report two seconds after a touch. With a deadline,
// React Native doesn't wait for that.
if (Platform.OS === 'web') InteractionManager.setDeadline(50);

type RefreshProps = { refreshing?: boolean | null; onRefresh?: (() => void) | null };

/** React Native's own control does nothing in browsers. */
const refreshControlFor = ({ refreshing, onRefresh }: RefreshProps): ReactElement<never> | undefined =>
  onRefresh ? ((<Refresh refreshing={refreshing ?? false} onRefresh={onRefresh} />) as ReactElement<never>) : undefined;

/** Browsers report the rows of covered screens as 0 pixels high: a list that changes there would lose its place. */
const Cell = ({ onLayout, ...rest }: ViewProps) => (
  <View {...rest} onLayout={(event) => event.nativeEvent.layout.width && onLayout?.(event)} />
);

const scrollProps = Platform.OS === 'web' && {
  CellRendererComponent: Cell,
  renderScrollComponent: (props: ScrollViewProps) => (
    <ScrollView {...props} onScroll={ignoreWhenHidden(props.onScroll)} />
  ),
};

// When a row moves to another place, browsers scroll after it.
const staysInPlace = browserOnly({ overflowAnchor: 'none' });

type CustomFlatListProps<Item> = FlatListProps<Item> & { ref?: Ref<FlatList<Item>> };

/** A `FlatList` whose rows take the first tap while the keyboard is open. */
export const CustomFlatList = <Item,>({ refreshing, onRefresh, ...rest }: CustomFlatListProps<Item>) => (
  <FlatList
    keyboardShouldPersistTaps="handled"
    refreshControl={refreshControlFor({ refreshing, onRefresh })}
    style={!rest.maintainVisibleContentPosition && staysInPlace}
    {...scrollProps}
    {...rest}
  />
);

type CustomSectionListProps<Item, Section> = SectionListProps<Item, Section> & {
  ref?: Ref<SectionList<Item, Section>>;
};

export const CustomSectionList = <Item, Section>({
  refreshing,
  onRefresh,
  ...rest
}: CustomSectionListProps<Item, Section>) => (
  <SectionList
    keyboardShouldPersistTaps="handled"
    refreshControl={refreshControlFor({ refreshing, onRefresh })}
    {...scrollProps}
    {...rest}
  />
);
