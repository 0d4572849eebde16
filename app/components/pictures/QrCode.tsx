import encodeQR from 'qr';
import Svg, { Path, Rect } from 'react-native-svg';
import { colors } from '#/assets/theme';

type QrCodeProps = { text: string; size?: number };

/** Not exported from the index, since its libraries are large and the first screens don't need them. */
export function QrCode({ text, size = 240 }: QrCodeProps) {
  const dots = encodeQR(text, 'raw', { border: 2 });
  const side = dots.length;
  // The dots overlap a little, or fine lines would show between them.
  const dark = dots.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? [`M${x} ${y}h1.02v1.02h-1.02z`] : [])));
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${side} ${side}`} role="img" aria-label="二维码">
      {/* A browser may darken the page, and scanners need a light ground. */}
      <Rect width={side} height={side} fill={colors.WHITE} />
      <Path d={dark.join('')} fill={colors.BLACK} />
    </Svg>
  );
}
