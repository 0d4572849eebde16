/*
 * Builds one card per entry of `ways`, whose keys are at once the list keys and the names of the
 * routes to open. Pressing a card passes on the class and the title, and remembers the choice for
 * when the teacher comes back.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomImage, CustomPressable, HEADER_TYPE, Header, MainTitle, PageContainer } from '#/components';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { type PickRoute, ways } from './ways';

/** Chooses how to pick; the last choice has a border. */
export default function PickMenuPage({ route }: NativeStackScreenProps<Routes, 'coursePickAns'>) {
  const { item, class_ids } = route.params;
  // Lasts as long as this page stays in the stack below the opened one; a menu opened anew has no
  // border.
  const [last, setLast] = useState<PickRoute>();
  return (
    <PageContainer style={styles.page}>
      <Header type={HEADER_TYPE.CLASS} title="选人" />
      <ScrollView contentContainerStyle={styles.cards}>
        {(Object.keys(ways) as PickRoute[]).map((name) => {
          // The card always has a border 2 wide, in its own background colour. Choosing it changes
          // only the colour, so nothing moves.
          const { title, icon, color } = ways[name];
          return (
            <CustomPressable
              key={name}
              style={[styles.card, name === last && { borderColor: color }]}
              onPress={() => {
                // The title goes along as a parameter, next to the class and its teaching classes.
                push(name, { item, class_ids, title });
                setLast(name);
              }}
            >
              <CustomImage source={icon} style={styles.icon} />
              <MainTitle title={title} style={styles.title} />
            </CustomPressable>
          );
        })}
      </ScrollView>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.DARK },
  cards: { gap: 12, padding: sizes.WarpRowDistance },
  card: {
    ...baseStyles.row_vc,
    gap: 20,
    height: 104,
    paddingHorizontal: 24,
    borderWidth: 2,
    borderRadius: sizes.MiddleRadius,
    borderColor: colors.DARKBLUE,
    backgroundColor: colors.DARKBLUE,
  },
  icon: { width: 44, height: 44 },
  title: { fontSize: 22, lineHeight: 30, color: colors.WHITE },
});
