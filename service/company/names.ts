/*
 * Draws invented names, addresses, phone numbers and amounts for the rest of the data. The drawing
 * functions take the random source from their caller and keep nothing between calls, so a result
 * depends on the draws and the fixed lists alone. Those lists mix in accents, apostrophes, hyphens
 * and very short or long entries, which pass through unchanged. Only the email builder reduces
 * them to plain letters.
 */
import type { City } from './places.ts';
import type { Random } from './random.ts';

/** Names, streets and numbers as people enter them, the awkward ones included. */

const GIVEN =
  words(`James Mary Robert Patricia John Jennifer Michael Linda David Elizabeth William Barbara Richard
  Susan Joseph Jessica Thomas Sarah Carlos Karen Daniel Lisa Matthew Nancy Anthony Sandra Marcus Ashley Donald Emily
  Steven Kimberly Andrew Margaret Paul Donna Joshua Michelle Kenneth Carol Kevin Amanda Brian Melissa Jorge Deborah
  Ronald Stephanie Timothy Rebecca Jason Sharon Jeffrey Laura Ryan Cynthia Jacob Dorothy Gary Amy Siobhán José Zoë
  Jean-Luc Mary-Kate D'Andre Ng Bartholomew`);
/**
 * These serve twice: as surnames of people and, with 's added, as owners in front of company
 * names.
 */
const FAMILY =
  words(`Smith Johnson Williams Brown Jones Garcia Miller Davis Rodriguez Martinez Hernandez Lopez
  Gonzalez Wilson Anderson Thomas Taylor Moore Jackson Martin Lee Perez Thompson White Harris Sanchez Clark Ramirez
  Lewis Robinson Walker Young Allen King Wright Scott Torres Nguyen Hill Flores Green Adams Nelson Baker Hall Rivera
  Campbell Mitchell Carter Roberts Gomez Phillips Evans Turner Diaz Parker Cruz Edwards Collins Reyes O'Neill O'Brien
  D'Angelo Müller Núñez McAllister Smith-Featherstonehaugh Li Ó`);
const STREETS =
  words(`Industrial Commerce Main Foundry Railroad Airport Enterprise Mill Harbor Technology Lincoln
  Jefferson Oak Cedar Steelworks Quarry Distribution Innovation O'Connell`);
const STREET_KINDS = ['Blvd', 'Dr', 'St', 'Pkwy', 'Rd', 'Ave', 'Way', 'Ln'];

/**
 * A hyphen keeps two words in one entry, since `words` splits at whitespace; Great-Plains appears
 * with its hyphen in the finished name.
 */
const COMPANY_FIRST =
  words(`Acorn Allied Apex Atlas Beacon Bluewater Cardinal Cascade Central Coastal Crown Delta
  Eagle Eastern Evergreen Falcon Granite Great-Plains Highland Horizon Ironwood Keystone Lakeside Liberty Magnolia
  Meridian Midland National Northern Pinnacle Pioneer Prairie Premier Redstone Ridgeline Riverbend Sierra Silverline
  Southern Sterling Summit Superior Tidewater Titan Tri-County Union United Valley Vanguard Western`);
/**
 * Written out as an array because some entries contain blanks, at which `words` would split them.
 */
const COMPANY_TRADE = [
  'Steel',
  'Paper',
  'Foods',
  'Bottling',
  'Cement',
  'Chemical',
  'Lumber',
  'Mining & Aggregates',
  'Packaging',
  'Plastics',
  'Poultry',
  'Refining',
  'Textiles',
  'Tire & Rubber',
  'Aluminum',
  'Bakery',
  'Conveyor Systems',
  'Dairy',
  'Foundry',
  'Grain',
  'Hydraulics',
  'Machine Works',
  'Power & Light',
  'Water Authority',
];
/**
 * The empty entry makes companies without a legal form; it is dropped before the parts are joined,
 * so no blank is left at the end.
 */
const COMPANY_KIND = ['Inc', 'Inc.', 'LLC', 'Corp', 'Co', 'Company', 'Ltd', 'Group', 'L.P.', ''];

/** Names that have broken screens: quotes, markup, lengths, signs of other alphabets. */
const AWKWARD_COMPANIES = [
  "O'Reilly's Mill & Gin",
  'Smith <Sons> & Daughters',
  '<b>Bold</b> Fasteners',
  'The "Real" Bearing Co',
  'Société Générale de Pâtes et Papiers du Québec',
  'A',
  '3M-Style Tapes; Adhesives, & More',
  'Consolidated Amalgamated Interstate Manufacturing, Warehousing and Distribution Partners of the Greater Tri-State Area, LLC',
  "Ke'alohilani Sugar",
  'Ñandú Minería S.A. de C.V.',
  '100% Cotton',
  "Robert'); DROP TABLE Customers;--",
  'null',
  'Back\\slash Pipe | Valve',
  '株式会社サンプル',
];

export function personName(source: Random): { given: string; family: string } {
  return { given: source.pick(GIVEN), family: source.pick(FAMILY) };
}

export function companyName(source: Random): string {
  // About one name in a hundred comes whole from the awkward list and skips the assembly below.
  if (source.chance(0.01)) return source.pick(AWKWARD_COMPANIES);
  const parts = [source.pick(COMPANY_FIRST), source.pick(COMPANY_TRADE), source.pick(COMPANY_KIND)];
  // The owner goes in front, as in "Baker's Apex Steel LLC".
  if (source.chance(0.15)) parts.unshift(`${source.pick(FAMILY)}'s`);
  return parts.filter(Boolean).join(' ');
}

export interface Place {
  line1: string;
  line2: string;
  city: string;
  county: string;
  state: string;
  country: string;
  postal: string;
  plusFour: string;
}

/**
 * The postal code of a city is only the beginning of an address's code. A city with 787 and a draw
 * of 5 gives 78705, the 5 being padded to two digits; in Canada a blank, a digit, a letter and a
 * digit follow instead.
 */
export function place(source: Random, city: City): Place {
  // Only US addresses can have the four extra digits, and about four in ten of them do.
  const isUs = city.country === 'US';
  return {
    line1: `${source.int(1, 19999)} ${source.pick(STREETS)} ${source.pick(STREET_KINDS)}`,
    line2: source.chance(0.25)
      ? source.pick([`Suite ${source.int(100, 999)}`, 'Dock #4', 'Attn: Receiving'])
      : '',
    city: city.name,
    county: city.county,
    state: city.state,
    country: city.country,
    postal:
      city.country === 'CA'
        ? `${city.postal} ${source.int(1, 9)}${source.pick(['A', 'B', 'K'])}${source.int(0, 9)}`
        : `${city.postal}${String(source.int(1, 99)).padStart(2, '0')}`,
    plusFour: isUs && source.chance(0.4) ? String(source.int(1000, 9999)) : '',
  };
}

/** Ten digits, of the range that is never given to anybody. */
export function phone(source: Random): string {
  // The last part is drawn with three digits and padded to four, which makes ten in all: 512, 555
  // and 142 give 5125550142.
  return `${source.int(201, 989)}555${String(source.int(100, 199)).padStart(4, '0')}`;
}

export function email(given: string, family: string, domain: string): string {
  // NFD splits an accented letter into the letter and its mark, so that the next step removes only
  // the mark: Núñez becomes nunez. Without it the whole letter would go. Apostrophes and hyphens
  // vanish too, so O'Neill becomes oneill.
  const plain = (text: string) =>
    text
      .normalize('NFD')
      .replace(/[^A-Za-z]/g, '')
      .toLowerCase();
  // A family name without any Latin letter would leave nothing after the dot, so an x takes its
  // place.
  return `${plain(given)}.${plain(family) || 'x'}@${domain}`;
}

/** Any order of size from `least` on, with the extremes 0.03 and 1,250,000.00 among them. */
export function amount(source: Random, least = 0.03): number {
  const most = 1_250_000;
  // These two values can come up whatever `least` is, so a result may lie below it.
  if (source.chance(0.02)) return source.pick([0.03, most]);
  // The draw is an exponent, which spreads the amounts evenly over the orders of magnitude instead
  // of crowding them near the top. From 0.03, a draw of 0.5 gives the square root of 0.03 *
  // 1,250,000, rounded to 193.65. `least` must be above zero, as it is a divisor.
  return Math.round(100 * least * (most / least) ** source.next()) / 100;
}

/**
 * Has to stay a function declaration: the lists above call it while the module loads, and a
 * `const` down here would not be ready by then. Trimming first avoids empty entries at the ends.
 */
function words(text: string): string[] {
  return text.trim().split(/\s+/);
}
