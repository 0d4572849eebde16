export type Size = { width: number; height: number };
export type Point = { x: number; y: number };
/** Where a picture lies in its box before it is turned and scaled, both about its middle. */
export type Placement = Size & { left: number; top: number; scale: number };

const MAX_SCALE = 2;

/** Places a picture so that, turned by `angle`, it fills its box along one side and lies in the middle of the other. */
export function fit(picture: Size, box: Size, angle: number): Placement {
  const [pictureWidth, pictureHeight] =
    angle % 180 === 0 ? [picture.width, picture.height] : [picture.height, picture.width];
  const ratio = Math.min(box.width / pictureWidth, box.height / pictureHeight);
  const width = picture.width * ratio;
  const height = picture.height * ratio;
  return { width, height, left: (box.width - width) / 2, top: (box.height - height) / 2, scale: 1 };
}

/** Rotates counterclockwise by a quarter turn. */
export const quarterTurn = (angle: number) => (angle + 270) % 360;

export const drag = <P extends Placement>(placement: P, from: Point, to: Point): P => ({
  ...placement,
  left: placement.left + to.x - from.x,
  top: placement.top + to.y - from.y,
});

/** Scales a picture around a point of its box, which stays in place on the screen. */
export function zoom<P extends Placement>(placement: P, center: Point, factor: number): P {
  const scale = Math.min(MAX_SCALE, placement.scale * factor);
  const ratio = scale / placement.scale;
  const half = { x: placement.width / 2, y: placement.height / 2 };
  return {
    ...placement,
    scale,
    left: ratio * (placement.left + half.x - center.x) - half.x + center.x,
    top: ratio * (placement.top + half.y - center.y) - half.y + center.y,
  };
}

export const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
