/*
 * Loads the sound that belongs to the opened item and plays it between a title bar and a footer.
 * The player reports its position and how much was watched: the position is kept for a reload, the
 * rest goes to the current resource, which the footer shares.
 */
import { useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { PageContainer, QueryView, useQuery } from '#/components';
import { mayDownload } from '#/domain/files';
import { saveFile } from '#/flows/download';
import { FileHeader } from '#/parts/media/FileHeader';
import { loadAudio } from '#/parts/media/loadAudio';
import { WatchedAudio } from '#/parts/media/WatchedAudio';
import type { Opened } from '#/session/routes';
import { ResourceFooter } from './ResourceFooter';
import { useCurrentResource } from './useCurrentResource';

/** Plays an audio file of a course, of the user's documents, or one that a web page names. */
export default function AudioPage() {
  const opened = useRoute().params as Opened;
  const { item, isCourse } = opened;
  const { quote_id = '' } = item;
  const { data: sound, ...answer } = useQuery(loadAudio, { quote_id }, { once: true });
  const resource = useCurrentResource(opened, { isMedia: true, media_id: quote_id });

  /** the position in seconds at which a reload continues */
  const position = useRef<number>(undefined);
  // Unset until the first reload, so playing starts at the position in the stored record. It is
  // state because the player has to receive it, while `position` is a ref so that progress does
  // not render the page again.
  const [played, setPlayed] = useState<number>();
  const reload = () => {
    // Copied before the refresh, so that the player continues at, say, second 42 instead of the
    // older recorded position.
    setPlayed(position.current);
    answer.refresh();
  };

  return (
    <PageContainer>
      <FileHeader title={item.name} onSave={mayDownload(item) ? () => saveFile(item) : undefined} onRefresh={reload} />
      <QueryView {...answer}>
        {sound && (
          <WatchedAudio
            {...sound}
            name={item.name}
            media_id={quote_id}
            group_id={isCourse ? item.group_id : undefined}
            played={played ?? sound.record?.played}
            onPlayed={(seconds) => {
              position.current = seconds;
            }}
            onWatched={resource.finishing.onWatched}
          />
        )}
      </QueryView>
      <ResourceFooter {...resource} />
    </PageContainer>
  );
}
