import encodeQR from 'qr';
import Svg, { Path } from 'react-native-svg';
import { colors } from '#/assets/theme';

type QrCodeProps = { text: string; size?: number };

/**
 * Black on whatever lies behind it: that has to be light, also around the code.
 * Not in the kit's index: what it draws with is large, and no screen of the start needs it.
 */
export function QrCode({ text, size = 240 }: QrCodeProps) {
  const dots = encodeQR(text, 'raw', { border: 1 });
  const inside = dots.length - 2;
  // A little wider than their places, or fine lines would show between them.
  const dark = dots.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? [`M${x} ${y}h1.02v1.02h-1.02z`] : [])));
  return (
    <Svg width={size} height={size} viewBox={`1 1 ${inside} ${inside}`} role="img" aria-label="二维码">
      <Path d={dark.join('')} fill={colors.BLACK} />
    </Svg>
  );
}
