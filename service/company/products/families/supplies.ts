/*
 * Describes safety gear and hand tools as families, in the same form as the other groups: options
 * carry a code for the part number and the words people read. Short lists are written out, while
 * regular sizes come from `series`. Gloves and hearing protection also set the unit they are sold
 * in, a pair and a box of 100.
 */
import { box, type Family, pair, series } from '../family.ts';

/**
 * Runs from small to large because gloves have it as their first choice, which the price follows.
 * The code ends the part number, as in "GLNI-A2K-M".
 */
const SIZES = ['S|Small', 'M|Medium', 'L|Large', 'XL|Extra large', '2X|Double extra large'];

/**
 * Drill diameters count in halves: `series(2, 40)` divided by 2 gives 1, 1.5, 2 and so on up to 20
 * mm. Their material choice fills two attributes at once, so "TN" means high-speed steel with
 * titanium, and carbide can't be combined with that coating. Lower-case `{material}` is the code
 * and `{Material}` the name; swapping them would print "High-speed steel" in the part number. For
 * hearing protection, "box of 100" in the text has to agree with the quantity of `box`.
 */
export const supplies: readonly Family[] = [
  {
    path: 'Safety>Gloves',
    drawing: 'glove',
    brands: ['Pellvane', 'Ulvane', "Miller's", 'Rustavel'],
    choices: {
      'size|Size': SIZES,
      'material|Material': [
        'LE|Leather',
        'NI|Nitrile coated',
        'PU|Polyurethane coated',
        'KV|Aramid',
        'LX|Latex',
      ],
      'cut|Cut Level': ['A1|A1', 'A2|A2', 'A4|A4', 'A6|A6'],
      'cuff|Cuff': ['K|Knit', 'G|Gauntlet'],
    },
    partNo: 'GL{material}-{cut}{cuff}-{size}',
    text: "Worker's gloves, {Material}, cut level {Cut Level}, {Cuff} cuff, {Size}",
    price: [1.8, 64],
    unit: pair,
  },
  {
    path: 'Safety>Eye Protection',
    drawing: 'glasses',
    brands: ['Pellvane', 'Ulvane', 'Ivaldor'],
    choices: {
      'form|Type': ['SG|Safety glasses', 'OG|Over-glasses', 'GO|Goggles', 'FS|Face shield'],
      'lens|Lens': ['C|Clear', 'G|Gray', 'A|Amber', 'M|Mirror', 'I|Indoor and outdoor'],
      'coat|Coating': ['|None', 'AF|Anti-fog', 'AS|Scratch resistant'],
      'power|Magnification': ['|None', '-15|+1.5', '-20|+2.0', '-25|+2.5'],
      'frame|Frame': ['B|Black', 'R|Red', 'N|Clear'],
    },
    partNo: '{form}{lens}{coat}{frame}{power}',
    text: '{Type}, {Lens} lens, {Frame} frame',
    price: [2.2, 58],
  },
  {
    path: 'Safety>Hearing Protection',
    drawing: 'ear-plug',
    brands: ['Pellvane', 'Ivaldor', 'Ulvane', 'Grønnvik'],
    choices: {
      'form|Type': [
        'PF|Foam plugs',
        'PR|Reusable plugs',
        'BD|Banded plugs',
        'MU|Muffs',
        'MC|Muffs for hard hats',
      ],
      'noise|Noise Reduction': series(21, 33, 2).map((noise) => `${noise}|${noise} dB`),
      'cord|Cord': ['|Without', 'C|Corded'],
      'colour|Color': ['Y|Yellow', 'O|Orange', 'B|Blue'],
    },
    partNo: 'HP{form}{noise}{cord}-{colour}',
    text: '{Type}, {Noise Reduction}, {Color}, box of 100',
    price: [9.5, 240],
    unit: box,
  },
  {
    path: 'Tools>Wrenches',
    drawing: 'wrench',
    brands: ['Rustavel', 'Lormund', "D'Avrenne & Sons"],
    choices: {
      'size|Opening': series(6, 50).map((size) => `${size}|${size} mm`),
      'form|Type': ['CW|Combination', 'OE|Open end', 'BE|Box end', 'RW|Ratcheting', 'FN|Flare nut'],
      'finish|Finish': ['C|Chrome', 'B|Black oxide'],
    },
    partNo: '{form}{finish}-{size}',
    text: '{Type} wrench, {Opening}, {Finish}',
    price: [5.4, 168],
  },
  {
    path: 'Tools>Bearing Pullers',
    drawing: 'puller',
    brands: ['Halvorn', 'Rustavel', 'Lormund', 'Upper Valley Precision Manufacturing and Engineering Works'],
    choices: {
      'reach|Reach': series(2, 24, 2).map((reach) => `${reach}|${reach} in`),
      'jaws|Jaws': ['2|Two', '3|Three'],
      'load|Capacity': ['1|1 ton', '5|5 tons', '10|10 tons', '20|20 tons', '50|50 tons'],
      'drive|Drive': ['M|Screw', 'H|Hydraulic'],
    },
    partNo: 'BP{jaws}{drive}-{load}T-{reach}',
    text: 'Bearing puller, {Jaws} jaws, {Reach} reach, {Capacity}, {Drive}',
    price: [34, 6_700],
    features: ["Won't mark the shaft", 'Jaws hold themselves under load'],
  },
  {
    path: 'Tools>Drill Bits',
    drawing: 'drill',
    brands: ['Corvask', 'Tavrick', 'Aldrune'],
    choices: {
      'size|Diameter': series(2, 40).map((size) => `${size / 2}|${size / 2} mm`),
      'length|Length': ['S|Stub', 'J|Jobber', 'L|Long'],
      'material|Material|Coating': [
        'HS|High-speed steel|None',
        'TN|High-speed steel|Titanium',
        'CO|Cobalt|None',
        'CB|Carbide|None',
      ],
    },
    partNo: 'DB{material}{length}-{size}',
    text: '{Length} drill bit, {Diameter}, {Material}',
    price: [0.95, 148],
  },
];
