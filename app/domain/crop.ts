type Size = { width: number; height: number };
/** A square part of a picture, in the picture's own points. */
export type Square = { x: number; y: number; side: number };

/** How much closer than the whole picture one may come. */
const CLOSEST = 5;

const within = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value));

const inside = ({ x, y, side }: Square, { width, height }: Size): Square => ({
  side,
  x: within(x, 0, width - side),
  y: within(y, 0, height - side),
});

/** As much as a square can hold, from the middle. */
export function widest({ width, height }: Size): Square {
  const side = Math.min(width, height);
  return { side, x: (width - side) / 2, y: (height - side) / 2 };
}

/** The picture has been moved under the square, by points of its own. */
export const moved = (square: Square, x: number, y: number, picture: Size) =>
  inside({ ...square, x: square.x - x, y: square.y - y }, picture);

/** The picture has been enlarged about the square's middle. */
export function zoomed(square: Square, by: number, picture: Size) {
  const most = Math.min(picture.width, picture.height);
  const side = within(square.side / by, most / CLOSEST, most);
  const inset = (square.side - side) / 2;
  return inside({ side, x: square.x + inset, y: square.y + inset }, picture);
}
