import { Image, type ImageContentFit, type ImageProps } from 'expo-image';
import { useEffect, useState } from 'react';
import type { ImageStyle, StyleProp } from 'react-native';
import { backoffDelay } from '#/platform/wait';
import { useLatestCallback } from '../hooks/useLatestCallback';
import { useOnStale } from '../hooks/useOnStale';

/** A picture of the app's own, as `require` gives it, or one at an address. */
export type Picture = number | { uri?: string };

type CustomImageProps = Omit<ImageProps, 'source' | 'placeholder' | 'style'> & {
  source?: Picture;
  /** shown while the picture is on its way, and when there is none */
  defaultSource?: Picture;
  resizeMode?: ImageContentFit;
  style?: StyleProp<ImageStyle>;
};

export function CustomImage({ source, defaultSource, resizeMode = 'contain', onError, ...rest }: CustomImageProps) {
  /** What could not be had. In browsers the app's own pictures, which have no address here, can get lost, too. */
  const [lost, setLost] = useState<{ address?: string }>();
  const [tries, setTries] = useState(0);
  const address = typeof source === 'object' ? source.uri : undefined;
  const isLost = lost !== undefined && lost.address === address;
  const missing = typeof source !== 'number' && (!address || isLost);
  const tryAgain = () => {
    setLost(undefined);
    setTries(tries + 1);
  };
  return (
    <>
      <Image
        // A picture that has failed is asked for again only by a new one.
        key={tries}
        source={missing ? defaultSource : source}
        // Nobody is told when a placeholder fails.
        placeholder={missing ? undefined : defaultSource}
        // Without it, the picture before would stay until this one is there.
        recyclingKey={address}
        contentFit={resizeMode}
        placeholderContentFit={resizeMode}
        // Most only repeat what is written beside them.
        accessibilityLabel=""
        onError={(event) => {
          setLost({ address });
          onError?.(event);
        }}
        {...rest}
      />
      {isLost && <Again tries={tries} run={tryAgain} />}
    </>
  );
}

/** One that is lost looks like one that doesn't exist: after so many tries it waits until the user or the line is back. */
const MOST_TRIES = 3;

/** Only for pictures that could not be had: most never need to listen. */
function Again({ tries, run }: { tries: number; run: () => void }) {
  const again = useLatestCallback(run);
  useOnStale(again);
  useEffect(() => {
    if (tries >= MOST_TRIES) return;
    const timer = setTimeout(again, backoffDelay(tries + 1));
    return () => clearTimeout(timer);
  }, [tries, again]);
  return null;
}
