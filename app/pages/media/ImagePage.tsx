import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import {
  CustomPreviewImage,
  type CustomPreviewImageRef,
  FailedView,
  Header,
  IconButton,
  LoadingView,
  PageContainer,
  useAnswer,
} from '#/components';
import { downloadToCamera } from '#/flows/download';
import { queryResourceInfo } from '#/net/courseCalls';
import { Studied } from '#/parts/resource/ResourceFooter';
import type { Routes } from '#/session/routes';

const DOWNLOADABLE = 2;

/** One picture, to be looked at closely: a resource, or one that a web page shows. */
export default function ImagePage({ route: { params } }: NativeStackScreenProps<Routes, 'img'>) {
  const { item } = params;
  const address = 'url' in item ? item.url : undefined;
  const file = useAnswer(queryResourceInfo, address ? undefined : { quote_id: item.quote_id ?? '' });
  const [room, setRoom] = useState({ width: 0, height: 0 });
  const viewer = useRef<CustomPreviewImageRef>(null);

  const refresh = () => {
    file.refresh();
    viewer.current?.rotate();
  };
  return (
    <PageContainer>
      <Header title={item.name}>
        {item.download === DOWNLOADABLE && (
          <IconButton icon="download" label="下载" onPress={() => void downloadToCamera(item)} />
        )}
        <IconButton icon="refresh" label="刷新" onPress={refresh} />
      </Header>
      <View style={styles.ground} onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout)}>
        {file.failed ? (
          <FailedView onRetry={file.retry} style={styles.failed} />
        ) : (
          <LoadingView showLoading={file.busy || !room.width}>
            <CustomPreviewImage ref={viewer} source_url={address ?? file.data?.url} {...room} />
          </LoadingView>
        )}
      </View>
      <Studied opened={params} />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: colors.BLACK },
  failed: { backgroundColor: colors.BG },
});
