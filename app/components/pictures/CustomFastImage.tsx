/*
 * Adds a `uri` shorthand to `CustomImage`; other props pass through unchanged, and a given
 * `source` wins over `uri`.
 */
import type { ComponentProps } from 'react';
import { CustomImage } from './CustomImage';

/** `uri` is short for `source={{ uri }}`. */
type CustomFastImageProps = ComponentProps<typeof CustomImage> & { uri?: string };

export const CustomFastImage = ({ uri, source = { uri }, ...rest }: CustomFastImageProps) => (
  <CustomImage source={source} {...rest} />
);
