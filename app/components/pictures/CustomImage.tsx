import { Image, type ImageContentFit, type ImageProps } from 'expo-image';
import { useState } from 'react';
import type { ImageStyle, StyleProp } from 'react-native';
import { useReturn } from '../hooks/useReturn';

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
  const [broken, setBroken] = useState<string>();
  const address = typeof source === 'object' ? source.uri : undefined;
  const missing = typeof source !== 'number' && (!address || address === broken);
  return (
    <>
      <Image
        source={missing ? defaultSource : source}
        placeholder={defaultSource}
        // Without it, the picture before would stay until this one is there.
        recyclingKey={address}
        contentFit={resizeMode}
        placeholderContentFit={resizeMode}
        onError={(event) => {
          setBroken(address);
          onError?.(event);
        }}
        {...rest}
      />
      {broken && <OnReturn run={() => setBroken(undefined)} />}
    </>
  );
}

/** Only for pictures that could not be had, perhaps since the line was cut: most never need to listen. */
function OnReturn({ run }: { run: () => void }) {
  useReturn(run);
  return null;
}
