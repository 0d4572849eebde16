/*
 * Draws the title bar of a course's resources, with a button that opens the settings for public
 * access. It keeps only whether the dialog is open; changes go straight to the handlers of the
 * parent. With rows below, it joins them into one card, and without rows it is round on all sides.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { IconButton, MainTitle } from '#/components';
import type { Course } from '#/domain/records';
import type { ResourceHandlers } from './courseHandlers';
import { SetResourcePublicModal } from './SetResourcePublicModal';

type ResourceHeaderProps = {
  course: Partial<Course>;
  handlers: Pick<ResourceHandlers, 'setAllPublic' | 'setAutoPublic'>;
  /** there are no rows below */
  alone: boolean;
};

/** The header above a course's resources, for users who may change them. */
export function ResourceHeader({ course, handlers, alone }: ResourceHeaderProps) {
  // The dialog is mounted only while this is true, so it starts with fresh state each time it
  // opens.
  const [open, setOpen] = useState(false);
  return (
    <View style={[styles.card, alone ? styles.alone : styles.joined]}>
      <View style={[styles.row, !alone && styles.lined]}>
        <MainTitle title="备授课" />
        <IconButton
          icon="more"
          label="公开设置"
          color={colors.BLUE}
          style={styles.button}
          onPress={() => setOpen(true)}
        />
      </View>
      {open && (
        <SetResourcePublicModal
          course={course}
          onAllPublicChange={handlers.setAllPublic}
          onAutoPublicChange={handlers.setAutoPublic}
          onClose={() => setOpen(false)}
        />
      )}
    </View>
  );
}

/**
 * Corners, margin and padding need the same value. With a radius of 8, the joined card would be 52
 * + 8 high and the rows would start 8 higher, right below the title's row.
 */
const RADIUS = sizes.MiddleRadius;
const styles = StyleSheet.create({
  card: { borderTopLeftRadius: RADIUS, borderTopRightRadius: RADIUS, backgroundColor: colors.WHITE },
  alone: { borderRadius: RADIUS },
  // Extends below the round corners of the first row, so that both look like one card.
  joined: { marginBottom: -RADIUS, paddingBottom: RADIUS },
  row: { ...baseStyles.row_hsb_vc, height: 52, paddingHorizontal: sizes.WarpInRowDistance },
  lined: { borderBottomWidth: 1, borderColor: colors.GRAY },
  button: { ...baseStyles.row_hc_vc, width: 28, height: 28, borderRadius: 14, backgroundColor: colors.LIGHTBLUE },
});
