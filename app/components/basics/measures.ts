import type { DimensionValue } from 'react-native';

type Name = 'width' | 'height' | 'margin' | 'marginTop' | 'marginRight' | 'marginBottom' | 'marginLeft';

/** Sizes are written as numbers, as "100%" or as "160px". */
export type Measure = DimensionValue | `${number}px`;
/** Fields take their place in a form by plain properties. */
export type Measures = { [name in Name]?: Measure } & { flex?: number };

const measure = (value: unknown) =>
  typeof value === 'string' && value.endsWith('px') ? Number.parseFloat(value) : value;

export const measured = (measures: Measures) =>
  Object.fromEntries(
    Object.entries(measures)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [name, measure(value)]),
  ) as { [name in Name]?: DimensionValue };
