/*
 * Makes up papers about manufacturers: price letters, buyers at the distribution centers and
 * inventory figures. Nothing is stored; each reply is generated anew from a random source seeded
 * with a text such as the manufacturer's number. Finding a letter again by its timestamp therefore
 * depends on equal seeds giving equal draws, made in the same order.
 */
import { email, personName } from '../company/names.ts';
import { locationOf } from './user-data.ts';
import { brands, findBrand } from '../company/products/brands.ts';
import { centers } from '../company/products/stock.ts';
import { random } from '../company/random.ts';
import { type Call, Download, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';
import { pdf } from '../pdf.ts';

/** What is known of a manufacturer: letters about its prices, who buys from it, and how its goods sell. */
export const manufacturerPapers: Operations = {
  'Manufacturer.VendorIncreases': {
    required: ['mfrCtlNo'],
    answer: (call) => page(call, lettersOf(call.params.mfrCtlNo)),
  },
  'Manufacturer.PriceIncreaseLetter': {
    required: ['ctmstmp'],
    byAddress: true,
    answer({ params }) {
      // The request brings only a timestamp, so the letters of every brand are generated again and
      // searched. The timestamp ends in the manufacturer's number, which keeps letters of two
      // brands from the same day apart.
      const letters = brands.flatMap(({ number }) => lettersOf(number));
      const letter = letters.find(({ CREATION_TMSTMP }) => CREATION_TMSTMP === params.ctmstmp);
      if (!letter) throw new Refusal(GENERAL_ERROR, 'There is no such letter.');
      const { LETTER_HEADER, INCREASE_PCT_DESC, EFFECTIVE_DATE, SHORT_DESCRIPTION } = letter;
      const text = [LETTER_HEADER, '', SHORT_DESCRIPTION, `${INCREASE_PCT_DESC} from ${EFFECTIVE_DATE}`];
      return new Download(`letter-${EFFECTIVE_DATE}.pdf`, 'application/pdf', pdf(text));
    },
  },
  'VendorMaintenance.ApprovedVendors': {
    answer: (call) =>
      page(
        call,
        brands.flatMap(({ number }) => buyersOf(number)),
      ),
  },
  'InventoryAnalysis.CurrentBusPeriod': {
    answer() {
      // Uses the server's local time. `getMonth` counts from 0, so March 2025 gives "03/2025".
      const now = new Date();
      const month = String(now.getMonth() + 1).padStart(2, '0');
      return { invCurrentBusPeriod: `${month}/${now.getFullYear()}` };
    },
  },
  'InventoryAnalysis.InventoryAnalysisReportList': {
    signedIn: 'ULDA',
    required: ['invManufacturerFilter'],
    answer: (call) => page(call, analysis(call)),
  },
};

const GROUPS = ['Bearings', 'Belts & Sheaves', 'Seals', 'Motors', 'Lubricants'];

/**
 * An unknown number yields no letters, and the `brand!` below is then never reached. Draws are
 * taken in the order of the fields, so adding or moving one changes the later dates and with them
 * the timestamps that letters are found by.
 */
function lettersOf(number = '') {
  const brand = findBrand(number);
  const source = random(`letters ${number}`);
  return Array.from({ length: brand ? source.int(1, 5) : 0 }, (_, index) => {
    // One letter a year, starting in 2021: index 2 with month 3 gives "2023-03-01".
    const day = `${2021 + index}-${String(source.int(1, 12)).padStart(2, '0')}-01`;
    return {
      MFR_CTL_NO: number,
      CREATION_TMSTMP: `${day} 09:15:00.0${number}`,
      EFFECTIVE_DATE: day,
      SHORT_DESCRIPTION: source.pick(GROUPS),
      INCREASE_PCT_DESC: `${source.int(2, 9)}.${source.int(0, 9)}%`,
      LETTER_HEADER: `${brand!.name}: change of prices`,
      PRICE_UPDATE_FLAG: 'Y',
      ACTIVE_FLAG: 'Y',
    };
  });
}

/** One for each distribution center that keeps the manufacturer's goods. */
function buyersOf(number: string) {
  // Needs the number of a known brand, which holds for its caller, as that goes through `brands`.
  const brand = findBrand(number)!;
  const source = random(`buyers ${number}`);
  return centers.slice(0, source.int(2, centers.length)).map(({ id }, index) => {
    // The name is drawn even for the second buyer, whose NAME and EMP_EMAIL stay empty, because
    // the sign-in name is made from it.
    const { given, family } = personName(source);
    return {
      MFR_CTL_NO: number,
      MFR_NAME: brand.name.toUpperCase(),
      TQ_LOC: id,
      DESC_LONG: source.pick(GROUPS),
      BUYER_USERID: `${given[0]}${family}`.replace(/\W/g, '').toUpperCase().slice(0, 8),
      // Who has left is known by the sign-in name only.
      NAME: index === 1 ? '' : `${given} ${family}`,
      EMP_EMAIL: index === 1 ? '' : email(given, family, 'torvek.example'),
      DATE_APPROVED: '2022-04-01',
    };
  });
}

/**
 * Multiplies quantities, value and item count by level. A level that is not listed counts as 0 and
 * gives an empty report.
 */
const SIZES: Readonly<Record<string, number>> = { BR: 1, DV: 12, GR: 60, CO: 200, CV: 240 };

/** Nothing for a branch that keeps none of the manufacturer's goods. */
function analysis({ company, params, session }: Call) {
  const { invManufacturerFilter: number = '', invOneStepFilter: level = '' } = params;
  const place = locationOf(company, session.rollup)?.id ?? '';
  // Manufacturer, place and level are all in the seed, so each combination has its own figures.
  const source = random(`${number} ${place} ${level}`);
  const size = SIZES[level] ?? 0;
  if (!findBrand(number) || !size || source.chance(0.1)) return [];
  // The two partial values are shares of this one. Level DV with a draw of 5000 gives 60000, and
  // from it 4800 and 7800.
  const value = size * source.int(4_000, 90_000);
  return [
    {
      MFR_CTL_NO: number,
      INVENTORY_QTY: size * source.int(200, 4000),
      INVENTORY_VALUE: value,
      ITEM_COUNT: size * source.int(20, 90),
      RU_NM_INV_VALUE: Math.round(value * 0.08),
      RU_EX_INV_VALUE: Math.round(value * 0.13),
      TURNS: source.int(150, 600) / 100,
    },
  ];
}
