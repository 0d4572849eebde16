import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef } from 'react';
import { type CustomPreviewImageRef, Header, IconButton, PageContainer, useAnswer } from '#/components';
import { mayDownload } from '#/domain/files';
import { downloadToCamera } from '#/flows/download';
import { queryResourceInfo } from '#/net/courseCalls';
import { LargePicture } from '#/parts/media/LargePicture';
import { Studied } from '#/parts/resource/ResourceFooter';
import type { Routes } from '#/session/routes';

/** One picture, to be looked at closely: a resource, or one that a web page shows. */
export default function ImagePage({ route: { params } }: NativeStackScreenProps<Routes, 'img'>) {
  const { item } = params;
  const address = 'url' in item ? item.url : undefined;
  const file = useAnswer(queryResourceInfo, address ? undefined : { quote_id: item.quote_id ?? '' });
  const viewer = useRef<CustomPreviewImageRef>(null);

  const refresh = () => {
    file.refresh();
    viewer.current?.rotate();
  };
  return (
    <PageContainer>
      <Header title={item.name}>
        {mayDownload(item) && <IconButton icon="download" label="下载" onPress={() => void downloadToCamera(item)} />}
        <IconButton icon="refresh" label="刷新" onPress={refresh} />
      </Header>
      <LargePicture ref={viewer} file={file} address={address} />
      <Studied opened={params} />
    </PageContainer>
  );
}
