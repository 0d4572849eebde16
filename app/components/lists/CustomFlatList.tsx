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
} from 'react-native';
import { Refresh } from './Refresh';
import { whileShown } from './whileShown';

// Lists draw their further rows once the app is at rest, which browsers report two seconds after a touch.
// With a limit for such work, React Native no longer waits for their report.
if (Platform.OS === 'web') InteractionManager.setDeadline(50);

type Pulled = { refreshing?: boolean | null; onRefresh?: (() => void) | null };

/** Our own control: the platform's does nothing in a browser. */
const pull = ({ refreshing, onRefresh }: Pulled): ReactElement<never> | undefined =>
  onRefresh ? ((<Refresh refreshing={refreshing ?? false} onRefresh={onRefresh} />) as ReactElement<never>) : undefined;

const scroller = Platform.OS === 'web' && {
  renderScrollComponent: (props: ScrollViewProps) => <ScrollView {...props} onScroll={whileShown(props.onScroll)} />,
};

type CustomFlatListProps<Item> = FlatListProps<Item> & { ref?: Ref<FlatList<Item>> };

/** A scrolling list. It keeps the keyboard's first tap for its rows. */
export const CustomFlatList = <Item,>({ refreshing, onRefresh, ...rest }: CustomFlatListProps<Item>) => (
  <FlatList
    keyboardShouldPersistTaps="handled"
    refreshControl={pull({ refreshing, onRefresh })}
    {...scroller}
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
    refreshControl={pull({ refreshing, onRefresh })}
    {...scroller}
    {...rest}
  />
);
