/** Invented manufacturers; the order gives them their numbers, so new ones go to the end. */
const NAMES = [
  'Halvorn',
  'Ostrand',
  'Kessim',
  'Morrow',
  'Varnholt',
  "Miller's",
  'Aldrune',
  'Bexholm',
  'Corvask',
  'Drevanne',
  'Eskarn',
  'Fornhild',
  'Grovanti',
  'Hestrom',
  'Ivaldor',
  'Jorvanne',
  'Lormund',
  'Mavrenne',
  'Nydrel',
  'Oskarell',
  'Pellvane',
  'Quorrin',
  'Rustavel',
  'Tavrick',
  'Ulvane',
  'Vosskar',
  'Wendrel',
  'Zellmark',
  "D'Avrenne & Sons",
  'Grønnvik',
  'Tri-Lune',
  'Upper Valley Precision Manufacturing and Engineering Works',
];

export interface Brand {
  /** The manufacturer control number: five digits. */
  number: string;
  name: string;
  /** What its own page says; few brands have one. */
  story?: string;
}

const STORIES: Record<string, string> = {
  Halvorn: 'Rolling bearings for machines that run day and night. Every Halvorn bearing is measured twice.',
  Ostrand: 'Belts and seals from one house, made to outlast the machine around them.',
  Morrow: 'Gears, gearmotors and reducers. Cut, hardened and ground under one roof since 1921.',
  "Miller's": "Oils and greases by people who mill. Miller's keeps grain, paper and steel moving.",
  Varnholt: 'Motors from a twelfth to a thousand horsepower, ready to ship.',
};

export const brands: readonly Brand[] = NAMES.map((name, index) => ({
  number: String(10_013 + index * 271),
  name,
  story: STORIES[name],
}));

/** By number or, in any case of letters, by name. */
export function findBrand(number?: string, name?: string): Brand | undefined {
  if (number) return brands.find((brand) => brand.number === number);
  return brands.find((brand) => brand.name.toLowerCase() === name?.trim().toLowerCase());
}
