import { useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { Platform } from 'react-native';
import { FailedView, Header, IconButton, LoadingView, PageContainer, useAnswer } from '#/components';
import { mayDownload } from '#/domain/files';
import { downloadToLocal, toWebDownload } from '#/flows/download';
import { loadAudio } from '#/parts/media/loadAudio';
import { WatchedAudio } from '#/parts/media/WatchedAudio';
import { ResourceFooter } from '#/parts/resource/ResourceFooter';
import { useCurrentResource } from '#/parts/resource/useCurrentResource';
import type { Opened } from '#/session/routes';

/** Plays a sound of a course, of the user's documents, or one that a page names. */
export default function AudioPage() {
  const opened = useRoute().params as Opened;
  const { item, isCourse } = opened;
  const { quote_id = '' } = item;
  const { data: sound, busy, failed, retry, refresh } = useAnswer(loadAudio, { quote_id });
  const resource = useCurrentResource(opened, { isMedia: true, media_id: quote_id });

  /** where a sound that is loaded anew goes on */
  const reached = useRef<number>(undefined);
  const [played, setPlayed] = useState<number>();
  const again = () => {
    setPlayed(reached.current);
    refresh();
  };
  const download = () => (Platform.OS === 'android' ? downloadToLocal(item) : void toWebDownload(item));

  return (
    <PageContainer>
      <Header title={item.name}>
        {mayDownload(item) && <IconButton icon="download" label="下载" onPress={download} />}
        <IconButton icon="refresh" label="刷新" onPress={again} />
      </Header>
      {failed ? (
        <FailedView onRetry={retry} />
      ) : (
        <LoadingView showLoading={busy}>
          {sound && (
            <WatchedAudio
              {...sound}
              name={item.name}
              media_id={quote_id}
              group_id={isCourse ? item.group_id : undefined}
              played={played ?? sound.record?.played}
              onPlayed={(seconds) => {
                reached.current = seconds;
              }}
              onWatched={resource.finishing.watched}
            />
          )}
        </LoadingView>
      )}
      <ResourceFooter {...resource} />
    </PageContainer>
  );
}
