export type Size = { width: number; height: number };
export type Point = { x: number; y: number };
/** Where a picture lies in its box before it is turned and scaled, both about its middle. */
export type Placement = Size & { left: number; top: number; scale: number };

const MAX_SCALE = 2;

/** Places a picture so that, turned by `angle`, it fills its box along one side and lies in the middle of the other. */
export function fit(picture: Size, box: Size, angle: number): Placement {
  const [across, down] = angle % 180 === 0 ? [picture.width, picture.height] : [picture.height, picture.width];
  const ratio = Math.min(box.width / across, box.height / down);
  const width = picture.width * ratio;
  const height = picture.height * ratio;
  return { width, height, left: (box.width - width) / 2, top: (box.height - height) / 2, scale: 1 };
}

/** A quarter turn against the clock. */
export const quarterTurn = (angle: number) => (angle + 270) % 360;

export const drag = <P extends Placement>(place: P, from: Point, to: Point): P => ({
  ...place,
  left: place.left + to.x - from.x,
  top: place.top + to.y - from.y,
});

/** Grows or shrinks a picture about a point of its box, which keeps its place on the screen. */
export function zoom<P extends Placement>(place: P, about: Point, by: number): P {
  const scale = Math.min(MAX_SCALE, place.scale * by);
  const ratio = scale / place.scale;
  const middle = { x: place.width / 2, y: place.height / 2 };
  return {
    ...place,
    scale,
    left: ratio * (place.left + middle.x - about.x) - middle.x + about.x,
    top: ratio * (place.top + middle.y - about.y) - middle.y + about.y,
  };
}

export const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
