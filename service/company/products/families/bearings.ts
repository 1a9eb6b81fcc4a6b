/*
 * Describes the bearing families as data: their categories, brands, choices, templates and price
 * range. The dimension table feeds five families through `metric` and the two mounted ones
 * directly; spherical, needle and plain bearings compute their sizes from `series`. The key of a
 * choice names its columns, and each option has to hold as many parts in the same order, or values
 * land under the wrong name. Placeholders in `partNo` and `text` have to match those column names
 * exactly, including case.
 */
import { type Family, series } from '../family.ts';

/** Bore with outside diameter and width of the light, medium and heavy series, in millimetres. */
const METRIC = [
  ['00', 10, 26, 8, 30, 9, 35, 11],
  ['01', 12, 28, 8, 32, 10, 37, 12],
  ['02', 15, 32, 9, 35, 11, 42, 13],
  ['03', 17, 35, 10, 40, 12, 47, 14],
  ['04', 20, 42, 12, 47, 14, 52, 15],
  ['05', 25, 47, 12, 52, 15, 62, 17],
  ['06', 30, 55, 13, 62, 16, 72, 19],
  ['07', 35, 62, 14, 72, 17, 80, 21],
  ['08', 40, 68, 15, 80, 18, 90, 23],
  ['09', 45, 75, 16, 85, 19, 100, 25],
  ['10', 50, 80, 16, 90, 20, 110, 27],
] as const;

/**
 * Turns each row of the table into three options, one for each series, with the prefix in front of
 * the bore code. `metric('60', '62', '63')` makes "6005|25 mm|47 mm|12 mm", "6205|25 mm|52 mm|15
 * mm" and "6305|25 mm|62 mm|17 mm" from row 05. Prefixes may differ in length: cylindrical rollers
 * pass "10", "2" and "3" and get 1005, 205 and 305.
 */
function metric(light: string, medium: string, heavy: string): string[] {
  // The bore grows from row to row and the three series alternate within it. This order matters
  // because a family's price runs from the first option of its first choice to the last, so
  // grouping by series instead would shift prices.
  return METRIC.flatMap(([code, bore, d0, w0, d2, w2, d3, w3]) => [
    `${light}${code}|${bore} mm|${d0} mm|${w0} mm`,
    `${medium}${code}|${bore} mm|${d2} mm|${w2} mm`,
    `${heavy}${code}|${bore} mm|${d3} mm|${w3} mm`,
  ]);
}

/**
 * Inch bores for the mounted bearings, in rising order and kept as text because the fraction
 * appears unchanged in both part number and attribute: "1-3/16" becomes " 2-1-3/16|1-3/16 in",
 * which gives a part number such as "UCP 2-1-3/16".
 */
const SHAFTS = ['1/2', '5/8', '3/4', '7/8', '1', '1-3/16', '1-1/4', '1-7/16', '1-1/2', '1-15/16', '2-3/16'];
/**
 * Flange blocks build their duty codes from the first letter: "Medium" becomes " MD|Medium" and
 * "Heavy" " HD|Heavy". "Light" is compared by its full text and gets an empty code, so renaming it
 * here alone would put a code into its part numbers.
 */
const LOADS = ['Light', 'Medium', 'Heavy'];
/**
 * Nothing before the "|" means that the usual clearance leaves no trace in the part number. The
 * blank in " C3" separates the code from what precedes it: "6205-2RS" and "6205-2RS C3". Spherical
 * rollers spread this list into a new one to add C4, which leaves the other families as they are.
 */
const CLEARANCES = ['|Normal', ' C3|C3'];

/**
 * The first choice has to stay first: the price range follows it, and `substitutes` compares
 * products by it. Spherical sizes are calculated: code 5 is padded to "22205", with a bore of 5 ×
 * 5 = 25 mm and an outside diameter of 5 × 8.6 + 12 = 55 mm. Mounted bearings skip the three
 * smallest bores with `slice(3)` and start with " 203|17 mm"; the blank gives "UCP 203". Fixed
 * words in `text` also serve the search, so rewording them changes what a family is found by.
 */
export const bearings: readonly Family[] = [
  {
    path: 'Bearings>Ball Bearings>Deep Groove Ball Bearings',
    drawing: 'bearing',
    brands: ['Halvorn', 'Nydrel', 'Vosskar', 'Drevanne'],
    choices: {
      'size|Bore Diameter|Outside Diameter|Width': metric('60', '62', '63'),
      'seal|Seal Type': ['|Open', '-2RS|Two contact seals', '-ZZ|Two metal shields'],
      'clearance|Internal Clearance': CLEARANCES,
    },
    partNo: '{size}{seal}{clearance}',
    text: 'Deep groove ball bearing, {Bore Diameter} × {Outside Diameter} × {Width}, {Seal Type}',
    price: [3.4, 96],
    features: [
      'Low friction for high speeds',
      'Carries radial and axial loads',
      'Greased for life when sealed or shielded',
    ],
  },
  {
    path: 'Bearings>Ball Bearings>Angular Contact Ball Bearings',
    drawing: 'bearing',
    brands: ['Halvorn', 'Nydrel', 'Vosskar'],
    choices: {
      'size|Bore Diameter|Outside Diameter|Width': metric('70', '72', '73'),
      'angle|Contact Angle': ['C|15°', 'AC|25°', 'B|40°'],
      'cage|Cage': ['TN|Polyamide', 'M|Machined brass', 'J|Pressed steel'],
    },
    partNo: '{size}-{angle}-{cage}',
    text: 'Angular contact ball bearing, {Bore Diameter} bore, {Contact Angle} contact angle, {Cage} cage',
    price: [18, 640],
  },
  {
    path: 'Bearings>Ball Bearings>Self-Aligning Ball Bearings',
    drawing: 'bearing',
    brands: ['Halvorn', 'Drevanne', 'Eskarn'],
    choices: {
      'size|Bore Diameter|Outside Diameter|Width': metric('10', '12', '13'),
      'bore|Bore Type': ['|Cylindrical', 'K|Tapered 1 to 12'],
      'seal|Seal Type': ['|Open', '-2RS|Two contact seals'],
      'clearance|Internal Clearance': CLEARANCES,
    },
    partNo: '{size}{bore}{seal}{clearance}',
    text: 'Self-aligning ball bearing, {Bore Diameter} × {Outside Diameter} × {Width}, {Bore Type} bore',
    price: [14, 280],
  },
  {
    path: 'Bearings>Roller Bearings>Tapered Roller Bearings',
    drawing: 'tapered',
    brands: ['Halvorn', 'Tavrick', 'Vosskar', 'Upper Valley Precision Manufacturing and Engineering Works'],
    choices: {
      'size|Bore Diameter|Outside Diameter|Width': metric('320', '302', '303'),
      'form|Arrangement': ['X|Cone and cup', 'C|Cone only', 'U|Cup only', 'DF|Matched pair, face to face'],
      'steel|Steel': ['|Through-hardened', '-H|Case-hardened'],
    },
    partNo: '{size}{form}{steel}',
    text: 'Tapered roller bearing, {Arrangement}, {Bore Diameter} × {Outside Diameter} × {Width}, {Steel} steel',
    price: [11, 390],
  },
  {
    path: 'Bearings>Roller Bearings>Cylindrical Roller Bearings',
    drawing: 'tapered',
    brands: ['Halvorn', 'Nydrel', 'Tavrick'],
    choices: {
      'size|Bore Diameter|Outside Diameter|Width': metric('10', '2', '3'),
      'form|Flanges': ['NU|None on the inner ring', 'N|None on the outer ring', 'NJ|One on the inner ring'],
      'cage|Cage': ['ECP|Polyamide', 'ECM|Machined brass'],
      'clearance|Internal Clearance': CLEARANCES,
    },
    partNo: '{form}{size}{cage}{clearance}',
    text: 'Cylindrical roller bearing, {Bore Diameter} × {Outside Diameter} × {Width}, {Cage} cage',
    price: [24, 720],
  },
  {
    path: 'Bearings>Roller Bearings>Spherical Roller Bearings',
    drawing: 'tapered',
    brands: ['Halvorn', 'Vosskar', 'Eskarn'],
    choices: {
      'size|Bore Diameter|Outside Diameter': series(5, 60).map(
        (code) => `222${String(code).padStart(2, '0')}|${code * 5} mm|${Math.round(code * 8.6 + 12)} mm`,
      ),
      'bore|Bore Type': ['|Cylindrical', 'K|Tapered 1 to 12'],
      'groove|Lubrication Groove': ['|None', 'W33|With three holes'],
      'clearance|Internal Clearance': [...CLEARANCES, ' C4|C4'],
    },
    partNo: '{size}{bore}{groove}{clearance}',
    text: 'Spherical roller bearing, {Bore Diameter} bore, {Outside Diameter} outside diameter, {Bore Type}',
    price: [62, 14_800],
  },
  {
    path: 'Bearings>Roller Bearings>Needle Roller Bearings',
    drawing: 'needle',
    brands: ['Nydrel', 'Drevanne', 'Eskarn'],
    choices: {
      'bore|Bore Diameter|Outside Diameter': series(6, 50, 2).map((d) => `${d}|${d} mm|${d + 8} mm`),
      'width|Width': ['10|10 mm', '12|12 mm', '16|16 mm', '20|20 mm'],
      'form|Shape': ['HK|Open ends', 'BK|One closed end', 'NK|Machined ring'],
      'seal|Seal Type': ['|Open', 'RS|One seal'],
    },
    partNo: '{form}{bore}{width}{seal}',
    text: 'Needle roller bearing, {Bore Diameter} × {Outside Diameter} × {Width}, {Shape}',
    price: [1.9, 48],
  },
  {
    path: 'Bearings>Mounted Bearings>Pillow Blocks',
    drawing: 'block',
    brands: ['Halvorn', 'Ostrand', 'Corvask', "D'Avrenne & Sons"],
    choices: {
      'size|Bore Diameter': [
        ...METRIC.slice(3).map(([code, bore]) => ` 2${code}|${bore} mm`),
        ...SHAFTS.map((inches) => ` 2-${inches}|${inches} in`),
      ],
      'form|Housing': ['UCP|Cast iron', 'SUCP|Stainless steel', 'PP|Pressed steel', 'TP|Thermoplastic'],
      'lock|Locking': ['|Set screw', ' EC|Eccentric collar', ' CC|Concentric collar'],
    },
    partNo: '{form}{size}{lock}',
    text: 'Pillow block, {Housing}, {Bore Diameter} bore, {Locking}',
    price: [16, 310],
    features: ['Takes up misalignment', 'Ready to mount', 'Can be greased while it runs'],
  },
  {
    path: 'Bearings>Mounted Bearings>Flange Blocks',
    drawing: 'flange',
    brands: ['Halvorn', 'Corvask', "D'Avrenne & Sons"],
    choices: {
      'size|Bore Diameter': [
        ...METRIC.slice(3).map(([code, bore]) => ` 2${code}|${bore} mm`),
        ...SHAFTS.map((inches) => ` 2-${inches}|${inches} in`),
      ],
      'form|Bolt Holes': ['UCF|Four', 'UCFL|Two', 'UCFB|Three'],
      'duty|Duty': LOADS.map((load) => `${load === 'Light' ? '' : ` ${load[0]}D`}|${load}`),
      'lock|Locking': ['|Set screw', ' EC|Eccentric collar'],
    },
    partNo: '{form}{size}{duty}{lock}',
    text: 'Flange block bearing, {Bolt Holes} bolt holes, {Bore Diameter} bore, {Duty} duty',
    price: [17, 340],
  },
  {
    path: 'Bearings>Plain Bearings',
    drawing: 'bushing',
    brands: ['Corvask', 'Kessim', 'Wendrel'],
    choices: {
      'bore|Bore Diameter|Outside Diameter': series(6, 60, 3).map((d) => `${d}|${d} mm|${d + 6} mm`),
      'length|Length': ['10|10 mm', '20|20 mm', '30|30 mm', '50|50 mm'],
      'material|Material': ['BZ|Oil-filled bronze', 'PT|PTFE-lined steel', 'NY|Nylon', 'CI|Cast iron'],
      'form|Shape': ['|Straight', 'F|Flanged'],
    },
    partNo: '{material}{form}-{bore}-{length}',
    text: '{Shape} bushing, {Material}, {Bore Diameter} × {Outside Diameter} × {Length}',
    price: [0.85, 64],
  },
];
