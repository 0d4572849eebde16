import type { DimensionValue } from 'react-native';

type Property = 'width' | 'height' | 'margin' | 'marginTop' | 'marginRight' | 'marginBottom' | 'marginLeft';

/** Sizes are written as numbers, as "100%" or as "160px". */
export type Measure = DimensionValue | `${number}px`;
/** Form fields take their size and margins as plain props. */
export type Measures = { [name in Property]?: Measure } & { flex?: number };

const parseMeasure = (value: unknown) =>
  typeof value === 'string' && value.endsWith('px') ? Number.parseFloat(value) : value;

export const toStyle = (measures: Measures) =>
  Object.fromEntries(
    Object.entries(measures)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [name, parseMeasure(value)]),
  ) as { [name in Property]?: DimensionValue };
