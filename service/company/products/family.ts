/**
 * A line of products as a catalogue prints it: what can be chosen, and how number and description follow from it.
 *
 * Each choice names its columns, "size|Bore Diameter|Width", and lists its options in the same form,
 * "6205|25 mm|15 mm". Columns in capitals are attributes that people see; the others only make up part numbers.
 * `{column}` stands for the chosen value in the templates.
 */
export interface Family {
  /** Categories from the top, separated by ">". */
  path: string;
  /** The picture's name, see `drawings.ts`. */
  drawing: string;
  brands: readonly string[];
  choices: Record<string, readonly string[]>;
  partNo: string;
  text: string;
  /** From the first option of the first choice to the last. */
  price: readonly [number, number];
  unit?: Unit;
  features?: readonly string[];
  isHazardous?: boolean;
}

export interface Unit {
  code: string;
  name: string;
  quantity: number;
}

export const each: Unit = { code: 'EA', name: 'EACH', quantity: 1 };
export const pair: Unit = { code: 'PR', name: 'PAIR', quantity: 2 };
export const foot: Unit = { code: 'FT', name: 'FOOT', quantity: 1 };
export const box: Unit = { code: 'BX', name: 'BOX', quantity: 100 };

/** Whole numbers from one to another. */
export function series(from: number, to: number, step = 1): number[] {
  return Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, index) => from + index * step);
}
