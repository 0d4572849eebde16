import { Image, type ImageContentFit, type ImageProps } from 'expo-image';
import { useEffect, useState } from 'react';
import type { ImageStyle, StyleProp } from 'react-native';
import { backoffDelay } from '#/platform/wait';
import { useLatestCallback } from '../hooks/useLatestCallback';
import { useOnStale } from '../hooks/useOnStale';

/** A bundled picture, as `require` returns it, or one at a URL. */
export type Picture = number | { uri?: string };

type CustomImageProps = Omit<ImageProps, 'source' | 'placeholder' | 'style'> & {
  source?: Picture;
  /** shown while the picture loads, and if there is none */
  defaultSource?: Picture;
  resizeMode?: ImageContentFit;
  style?: StyleProp<ImageStyle>;
};

export function CustomImage({ source, defaultSource, resizeMode = 'contain', onError, ...rest }: CustomImageProps) {
  /** The URL that failed to load. In browsers, bundled pictures can fail, too; they have no URL here. */
  const [failed, setFailed] = useState<{ address?: string }>();
  const [attempts, setAttempts] = useState(0);
  const address = typeof source === 'object' ? source.uri : undefined;
  const hasFailed = failed !== undefined && failed.address === address;
  const showsDefault = typeof source !== 'number' && (!address || hasFailed);
  const retry = () => {
    setFailed(undefined);
    setAttempts(attempts + 1);
  };
  return (
    <>
      <Image
        // An `Image` never retries by itself: a new key mounts a new one.
        key={attempts}
        source={showsDefault ? defaultSource : source}
        // Placeholders report no errors: without a picture, the default one is the source instead.
        placeholder={showsDefault ? undefined : defaultSource}
        // Else the previous picture would stay until this one has loaded.
        recyclingKey={address}
        contentFit={resizeMode}
        placeholderContentFit={resizeMode}
        // Most pictures are decorative.
        accessibilityLabel=""
        onError={(event) => {
          setFailed({ address });
          onError?.(event);
        }}
        {...rest}
      />
      {hasFailed && <AutoRetry attempts={attempts} onRetry={retry} />}
    </>
  );
}

/**
 * A failed picture can't be told from a missing one: after this many retries it waits until the user or the connection
 * returns.
 */
const MAX_RETRIES = 3;

/** Mounted only for failed pictures: the others need no listeners. */
function AutoRetry({ attempts, onRetry }: { attempts: number; onRetry: () => void }) {
  const retry = useLatestCallback(onRetry);
  useOnStale(retry);
  useEffect(() => {
    if (attempts >= MAX_RETRIES) return;
    const timer = setTimeout(retry, backoffDelay(attempts + 1));
    return () => clearTimeout(timer);
  }, [attempts, retry]);
  return null;
}
