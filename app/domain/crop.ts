type Size = { width: number; height: number };
/** The selected square, in pixels of the picture. */
export type Square = { x: number; y: number; side: number };

const MAX_ZOOM = 5;

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value));

const keepInside = ({ x, y, side }: Square, { width, height }: Size): Square => ({
  side,
  x: clamp(x, 0, width - side),
  y: clamp(y, 0, height - side),
});

/** The largest possible square, centred. */
export function largestSquare({ width, height }: Size): Square {
  const side = Math.min(width, height);
  return { side, x: (width - side) / 2, y: (height - side) / 2 };
}

/** Moves the picture under the square by `x` and `y` of its own pixels. */
export const moveCrop = (square: Square, x: number, y: number, picture: Size) =>
  keepInside({ ...square, x: square.x - x, y: square.y - y }, picture);

/** Zooms about the centre of the square. */
export function zoomCrop(square: Square, by: number, picture: Size) {
  const most = Math.min(picture.width, picture.height);
  const side = clamp(square.side / by, most / MAX_ZOOM, most);
  const inset = (square.side - side) / 2;
  return keepInside({ side, x: square.x + inset, y: square.y + inset }, picture);
}
