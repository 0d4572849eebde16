import encodeQR from 'qr';
import type { ColorValue } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { colors } from '#/assets/theme';

const MARGIN = 2;

type QrCodeProps = {
  text: string;
  /** without the margin */
  size?: number;
  /** A light color. The code draws its own background, since a browser may darken that of the page. */
  background?: ColorValue;
};

/** Not exported from the index, since its libraries are large and the first screens don't need them. */
export function QrCode({ text, size = 240, background = colors.WHITE }: QrCodeProps) {
  const dots = encodeQR(text, 'raw', { border: MARGIN });
  const side = dots.length;
  const width = (size * side) / (side - 2 * MARGIN);
  // The dots overlap a little, or fine lines would show between them.
  const dark = dots.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? [`M${x} ${y}h1.02v1.02h-1.02z`] : [])));
  return (
    <Svg width={width} height={width} viewBox={`0 0 ${side} ${side}`} role="img" aria-label="二维码">
      <Rect width={side} height={side} fill={background} />
      <Path d={dark.join('')} fill={colors.BLACK} />
    </Svg>
  );
}
