import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions, SystemActions } from '#/actions';
import { baseStyles, colors } from '#/assets/theme';
import { Avatar, Button, FailedLine, Header, PageContainer, useQuery, useSubmit } from '#/components';
import { ensure } from '#/feedback/checks';
import { toast_fail } from '#/feedback/toast';
import { cameraAlbumDialog, cameraScanDialog } from '#/flows/scan/notices';
import { t } from '#/i18n/t';
import { SystemApi } from '#/net/api';
import { uploadFileToOss } from '#/net/upload';
import { randomUuid } from '#/platform/ids';
import { type PickedFile, type PickResult, pickFromAlbum, takePicture } from '#/platform/picker';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { AvatarTempleSelector } from './AvatarTempleSelector';
import { CropPicture } from './CropPicture';

const BYTES_PER_MB = 1024 * 1024;
const fileOf = (avatar: string) => avatar.slice(avatar.lastIndexOf('/') + 1);

/** Changes the avatar: to a new picture from the album or camera, a ready-made one, or the previous one. */
export default function UserEditAvatarPage() {
  const { avatar = '', fileCapacity } = useSelector(({ auth }: RootState) => auth.user);
  useQuery(() => dispatchAsync(AuthActions.getUserInfo()), {});
  const setting = useQuery(() => SystemApi.avatarSetting(), {});
  const [picked, setPicked] = useState<PickedFile>();
  const { busy, submit } = useSubmit();

  const { default_avatars = [], latest_setting_avatar: latest } = setting.data ?? {};
  const defaultAvatars = default_avatars.map(({ file_id }) => file_id);
  const sysAvatars = latest?.file_id && !latest.is_system ? [latest.file_id, ...defaultAvatars] : defaultAvatars;

  const change = async (id: string) => {
    const previous = fileOf(avatar);
    if (id === previous) return;
    const answer = await dispatchAsync(SystemActions.updateAvatar({ id }));
    if (!answer?.success || !previous) return;
    const recorded = await SystemApi.latestAvatar({ file_id: previous });
    if (recorded?.success) setting.retry();
  };
  const upload = async (picture: PickedFile) => {
    setPicked(undefined);
    const limit = fileCapacity?.perFileSize;
    const isSmall = limit === undefined || picture.size / BYTES_PER_MB < limit;
    const problem = t('mine:sub_page.user_edit.sub_page.avatar_update.handle_upload_avatar.toast', {
      size: limit ?? '',
    });
    if (!ensure(isSmall, problem)) return;
    const stored = await uploadFileToOss(randomUuid(), picture);
    if (stored?.success) await change(stored.data.id);
  };
  const onPicked = (pick: PickResult) => {
    if (pick && pick !== 'cancelled') setPicked(pick);
  };
  const fromAlbum = () => void cameraAlbumDialog(() => void pickFromAlbum('photo').then(onPicked));
  const fromCamera = () =>
    void cameraScanDialog(async () => {
      const taken = await takePicture();
      if (taken) onPicked(taken);
      else toast_fail('没有使用相机的权限，请在系统设置中允许');
    });

  return (
    <PageContainer>
      <Header title={t('mine:sub_page.user_edit.sub_page.avatar_update.render.header')} />
      <ScrollView contentContainerStyle={styles.page}>
        <Avatar avatar={avatar} style={styles.avatar} />
        <View style={styles.buttons}>
          <Button
            text={t('mine:sub_page.user_edit.sub_page.avatar_update.render_content.btns.0.title')}
            busy={busy}
            style={styles.button}
            onPress={fromAlbum}
          />
          <Button
            text={t('mine:sub_page.user_edit.sub_page.avatar_update.render_content.btns.1.title')}
            busy={busy}
            style={styles.button}
            onPress={fromCamera}
          />
        </View>
        {setting.failed && <FailedLine onRetry={setting.retry} />}
        {sysAvatars.length > 0 && (
          <AvatarTempleSelector
            templateData={sysAvatars}
            currentAvatar={fileOf(avatar)}
            onSelectAvatar={(id) => submit(() => change(id))}
          />
        )}
      </ScrollView>
      {picked && (
        <CropPicture
          picture={picked}
          onCancel={() => setPicked(undefined)}
          onChoose={(picture) => submit(() => upload(picture))}
        />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { padding: 24, gap: 24 },
  avatar: {
    alignSelf: 'center',
    width: 300,
    height: 300,
    borderRadius: 150,
    borderWidth: 2,
    borderColor: colors.WHITE,
  },
  buttons: { ...baseStyles.row_vc, gap: 12 },
  button: { flex: 1, height: 44 },
});
