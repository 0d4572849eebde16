import { Image, type ImageContentFit, type ImageStyle } from 'expo-image';
import { useState } from 'react';
import type { ImageSourcePropType, StyleProp } from 'react-native';

type CustomFastImageProps = {
  /** address of the picture */
  uri?: string;
  /** shown while the picture is on its way, and when there is none */
  defaultSource?: ImageSourcePropType;
  resizeMode?: ImageContentFit;
  style?: StyleProp<ImageStyle>;
  'aria-label'?: string;
};

/** A picture that the device keeps once it has been loaded. */
export function CustomFastImage({ uri, defaultSource, resizeMode = 'cover', ...rest }: CustomFastImageProps) {
  const [broken, setBroken] = useState<string>();
  const source = uri && uri !== broken ? { uri } : (defaultSource as number);
  return (
    <Image
      source={source}
      placeholder={defaultSource as number}
      contentFit={resizeMode}
      placeholderContentFit={resizeMode}
      onError={() => setBroken(uri)}
      {...rest}
    />
  );
}
