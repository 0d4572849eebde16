/*
 * Shows one picture on a page with a title bar, for saving and refreshing, and a study tracker in
 * its dark form. The picture comes either from the item's own address or from a query by its
 * `quote_id`, and `LargePicture` receives both sources.
 */
import { useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { PageContainer, useQuery } from '#/components';
import { mayDownload } from '#/domain/files';
import { downloadToCamera } from '#/flows/download';
import { queryResourceInfo } from '#/flows/files';
import { FileHeader } from '#/parts/media/FileHeader';
import { LargePicture, type LargePictureRef } from '#/parts/media/LargePicture';
import type { Opened } from '#/session/routes';
import { StudyTracker } from './ResourceFooter';
import { useCourseOf } from './useCourseOf';

/** The name may have no extension. */
const MIME_TYPE = 'image/*';

/** One picture that can be zoomed: a resource, or one that a web page shows. */
export default function ImagePage() {
  const opened = useRoute().params as Opened;
  const { item } = opened;
  // An item with an address passes no query fields, because nothing has to be looked up.
  const file = useQuery(queryResourceInfo, item.url ? undefined : { quote_id: item.quote_id ?? '' }, { once: true });
  const course = useCourseOf(opened);
  // The refresh button lies outside the picture, so it reaches the picture's `refresh` through
  // this ref.
  const picture = useRef<LargePictureRef>(null);
  return (
    <PageContainer>
      <FileHeader
        title={item.name}
        onSave={mayDownload(item) ? () => void downloadToCamera({ ...item, mimetype: MIME_TYPE }) : undefined}
        onRefresh={() => picture.current?.refresh()}
      />
      <LargePicture ref={picture} file={file} address={item.url} />
      <StudyTracker opened={opened} course={course} isDark />
    </PageContainer>
  );
}
