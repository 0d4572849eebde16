/*
 * Opens the description editor as a local web page and passes its edits to `writeOnPage`. The save
 * state flows back separately: the page watches the unsaved texts of the course and shows a
 * warning in the footer while one of them is too long.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { Desc } from '#/components';
import { isLongDescription } from '#/domain/courseSettings';
import type { WrittenText } from '#/domain/pageCalls';
import { localPageHandlers } from '#/flows/pageCalls';
import { onSaveStateChange, unsavedText, writeOnPage } from '#/flows/texts/saving';
import { localPath } from '#/net/localPath';
import { WebPage } from '#/parts/web/WebPage';
import { localPage } from '#/platform/localPage';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';

/** The description of the current course. Each change is stored at once, unless the text is too long. */
export default function CourseDescriptionPage({ route }: NativeStackScreenProps<Routes, 'courseDescription'>) {
  const { mode } = route.params;
  // Fixed at opening, so edits keep going to the same course if the store changes meanwhile.
  const [{ id: group_id = '', site_id = '' }] = useState(useSelector(({ home }: RootState) => home.course));
  // The snapshot is a boolean, which React can compare between calls. Returning the list itself
  // could give a new object each time and cause endless rendering. Entries that are not strings
  // are ignored.
  const isTooLong = useSyncExternalStore(onSaveStateChange, () =>
    unsavedText(site_id).some((text) => typeof text === 'string' && isLongDescription(text)),
  );
  const onRichChange = (written: WrittenText) =>
    writeOnPage({ kind: 'description', at: { site_id, group_id } }, written);
  return (
    <WebPage
      title="课程简介"
      isSlow
      address={localPage(localPath('groupDescription', { site_id, mode }))}
      handlers={{ ...localPageHandlers, onRichChange }}
      footer={() => isTooLong && <Desc text="课程介绍不能超过500字" style={styles.problem} />}
    />
  );
}

const styles = StyleSheet.create({ problem: { padding: sizes.WarpRowDistance, color: colors.RED } });
