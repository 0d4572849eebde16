import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { Desc } from '#/components';
import { translateRichText } from '#/domain/richText';
import { localPageHandlers } from '#/flows/pageCalls';
import { saveInOrder } from '#/flows/saving';
import { localPath } from '#/net/localPath';
import { WebPage } from '#/parts/web/WebPage';
import { localPage } from '#/platform/localPage';
import type { Routes } from '#/session/routes';
import { ask } from '#/session/session';
import type { RootState } from '#/state';

const LONGEST = 500;

/** What the open course is about. Each change is stored at once, unless the text is too long. */
export default function CourseDescriptionPage({ route }: NativeStackScreenProps<Routes, 'courseDescription'>) {
  const { mode } = route.params;
  const [{ id: group_id = '', site_id = '' }] = useState(useSelector(({ home }: RootState) => home.course));
  const [isTooLong, setTooLong] = useState(false);
  const save = (description: string) =>
    saveInOrder(site_id, async () => {
      const change = { group_id, updateInfo: { description, group_id }, hideToast: true };
      return (await ask(HomeActions.updateGroup(change)))?.success === true;
    });
  const change = ({ content }: { content: string }) => {
    const tooLong = translateRichText(content).length > LONGEST;
    setTooLong(tooLong);
    // The page would offer to send it again.
    return tooLong || save(content);
  };
  return (
    <WebPage
      title="课程简介"
      isSlow
      address={localPage(localPath('groupDescription', { site_id, mode }))}
      handlers={{ ...localPageHandlers, onRichChange: change }}
      footer={() => isTooLong && <Desc text="课程介绍不能超过500字" style={styles.problem} />}
    />
  );
}

const styles = StyleSheet.create({ problem: { padding: sizes.WarpRowDistance, color: colors.RED } });
