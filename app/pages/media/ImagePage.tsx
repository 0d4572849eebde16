import { useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { type CustomPreviewImageRef, PageContainer, useAnswer } from '#/components';
import { mayDownload } from '#/domain/files';
import { downloadToCamera } from '#/flows/download';
import { queryResourceInfo } from '#/net/courseCalls';
import { FileHeader } from '#/parts/media/FileHeader';
import { LargePicture } from '#/parts/media/LargePicture';
import { Studied } from '#/parts/resource/ResourceFooter';
import { useCourseOf } from '#/parts/resource/useCourseOf';
import type { Opened } from '#/session/routes';

/** Whoever opens it may have named it without an ending. */
const KIND = 'image/*';

/** One picture, to be looked at closely: a resource, or one that a web page shows. */
export default function ImagePage() {
  const opened = useRoute().params as Opened;
  const { item } = opened;
  const file = useAnswer(queryResourceInfo, item.url ? undefined : { quote_id: item.quote_id ?? '' });
  const course = useCourseOf(opened);
  const viewer = useRef<CustomPreviewImageRef>(null);

  const refresh = () => {
    file.refresh();
    viewer.current?.rotate();
  };
  return (
    <PageContainer>
      <FileHeader
        title={item.name}
        onSave={mayDownload(item) ? () => void downloadToCamera({ ...item, mimetype: KIND }) : undefined}
        onRefresh={refresh}
      />
      <LargePicture ref={viewer} file={file} address={item.url} />
      <Studied opened={opened} course={course} />
    </PageContainer>
  );
}
