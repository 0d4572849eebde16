/*
 * Renders a list of named entries, each of which either runs its own `open` or, if it has none,
 * turns grey and answers a press with a toast that refers to the web.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CustomImage, Header, PageContainer, Row, Rows } from '#/components';
import { toast_info } from '#/feedback/toast';

export type ToolEntry = {
  /**
   * Also the React key of the row, so two entries of one menu must not share a title.
   */
  title: string;
  /**
   * An image bundled with the app, which React Native represents by a number.
   */
  picture: number;
  /** what has none is only on the web */
  open?: () => void;
};

/** Leads to what a course tells of its people. */
export const ToolMenu = ({ title, entries }: { title: string; entries: ToolEntry[] }) => (
  <PageContainer>
    <Header title={title} />
    <ScrollView contentContainerStyle={styles.menu}>
      {entries.map(({ title: name, picture, open }) => (
        <Rows key={name} style={!open && styles.closed}>
          <Row
            picture={<CustomImage source={picture} style={styles.picture} />}
            title={name}
            onPress={open ?? (() => toast_info(`移动端暂未开放${name}功能，请去web端查看。`))}
          />
        </Rows>
      ))}
    </ScrollView>
  </PageContainer>
);

const styles = StyleSheet.create({
  menu: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  picture: { width: 32, height: 32 },
  closed: { backgroundColor: colors.GRAY },
});
