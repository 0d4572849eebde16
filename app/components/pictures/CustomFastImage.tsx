import type { ComponentProps } from 'react';
import { CustomImage } from './CustomImage';

type CustomFastImageProps = Omit<ComponentProps<typeof CustomImage>, 'source'> & { uri?: string };

/** The picture at an address. */
export const CustomFastImage = ({ uri, ...rest }: CustomFastImageProps) => <CustomImage source={{ uri }} {...rest} />;
