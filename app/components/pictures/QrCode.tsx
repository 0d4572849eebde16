import encodeQR from 'qr';
import Svg, { Path } from 'react-native-svg';
import { colors } from '#/assets/theme';

type QrCodeProps = { text: string; size?: number };

/**
 * Draws only the black dots: the background has to be light, also around the code.
 * Not exported from the index, since its libraries are large and the first screens don't need them.
 */
export function QrCode({ text, size = 240 }: QrCodeProps) {
  const dots = encodeQR(text, 'raw', { border: 1 });
  const codeSize = dots.length - 2;
  // The dots overlap a little, or fine lines would show between them.
  const dark = dots.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? [`M${x} ${y}h1.02v1.02h-1.02z`] : [])));
  return (
    <Svg width={size} height={size} viewBox={`1 1 ${codeSize} ${codeSize}`} role="img" aria-label="二维码">
      <Path d={dark.join('')} fill={colors.BLACK} />
    </Svg>
  );
}
