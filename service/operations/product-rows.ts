/*
 * Turns a product into the flat rows that clients receive, fitted to who is asking. readerOf works
 * out from the call's session and parameters which customer, branch and rights apply, and both row
 * builders take that Reader, so it has to be made first. productRow gives the full form and
 * customerProductRow the upper-case one for a customer's lists; they share the stock figures and
 * the picture address. Price and staff fields are spread in under a condition, so for other
 * readers the keys are absent, not empty.
 */
import type { Company } from '../company/company.ts';
import { type Customer, findCustomer } from '../company/customers.ts';
import { organisation } from '../company/organisation.ts';
import { attributes, description, type Product } from '../company/products/catalogue.ts';
import { type CustomerPart, customerParts } from '../company/products/customer-parts.ts';
import { customerPrice } from '../company/products/price.ts';
import { hasCompanions, hasRelated } from '../company/products/related.ts';
import { tqNumber } from '../company/products/search.ts';
import { centerOf, draw, stockAt, stockInBranches, stockInCenters } from '../company/products/stock.ts';
import { inLanguages, pathIn } from '../company/products/taxonomy.ts';
import type { Call } from '../operation.ts';

/** For whom products are listed: prices, stock and stock numbers depend on it. */
export interface Reader {
  company: Company;
  customer?: Customer;
  /**
   * Without a branch the row builders report 0 for local stock and for the stock of the branch's
   * center.
   */
  branch?: string;
  isStaff: boolean;
  seesPrices: boolean;
}

/** Staff name a customer and a location; customers are themselves, at one of their own accounts. */
export function readerOf({ company, session, params }: Call): Reader {
  const { user } = session;
  // Two spellings of the parameter are accepted. With || an empty first one falls through to the
  // second.
  const number = params.customerNo || params.CUSTOMER_NO;
  if (user?.type === 'ULDA') {
    // The location named in the call wins over the one kept in the session. A place that is
    // unknown or has no branch leaves the reader without one.
    const place = company
      .get(organisation)
      .locations.get(params.tqLoc || params.TQ_LOC || session.rollup || '');
    return {
      company,
      customer: number ? findCustomer(company, undefined, number) : undefined,
      branch: place?.branch?.id,
      isStaff: true,
      seesPrices: true,
    };
  }
  // A number outside the user's own list is ignored without an error and the session's customer is
  // used instead. This check keeps customers from reading one another's prices and stock numbers.
  const own = number && user?.customers.includes(number) ? number : session.customer;
  const customer = user && own ? findCustomer(company, undefined, own) : undefined;
  // Visitors who are not signed in do see prices; a signed-in customer needs the viewPrice flag.
  const seesPrices = !user || user.flags.includes('viewPrice');
  return { company, customer, branch: customer?.branch, isStaff: false, seesPrices };
}

const COUNTRIES = ['United States', 'Germany', 'Japan', 'Portugal', 'México', 'Canada', 'Taiwan', ''];
/**
 * productRow picks from this list by multiplying with a literal 7, its length, so both have to
 * change together.
 */
const COST_SOURCES = ['M2', 'M4', 'R2', 'P6', 'RB', 'CT', 'ST'];
const IMAGES = '/torvek3/fsdb/images/item/';

/** The file's name begins with the drawing's. Some products have no picture, of some it is lost. */
export function pictureName(product: Product): string {
  // One draw decides both cases, so the ranges cannot overlap: 0.02 gives no picture, 0.05 gives a
  // name that starts with "lost", and 0.07 or more gives the family's drawing.
  const luck = draw(product, 'picture');
  if (luck < 0.03) return '';
  return `${luck < 0.07 ? 'lost' : product.line.family.drawing}-${product.itemNo}.svg`;
}

function pictureAddress(product: Product): string {
  const name = pictureName(product);
  // An empty name stays empty; otherwise products without a picture would be given the bare folder
  // as their address.
  return name && IMAGES + name;
}

export function productRow(product: Product, reader: Reader) {
  const { brand, line, partNo, groupSerial, itemNo } = product;
  const { family, unit } = line;
  const { company, customer, isStaff, seesPrices } = reader;
  // Stays undefined without a customer, or when the product is not among that customer's parts.
  // The order fields are then left out of the row.
  const part = customer && customerParts(company, customer.number).get(product);
  const text = description(product);
  const isZCoded = groupSerial.startsWith('Z');
  // The two clean-ups of the part number differ: "6204-2rs" becomes "6204 2RS" in the description,
  // but "62042rs " with a space at its end as the additional number. The country is picked by
  // scaling a draw to the list, so 0.5 of 8 entries gives index 4, México; a draw of 1 would fall
  // outside it.
  return {
    itemNo,
    edpNo: String(product.at + 1),
    mfrCtlNo: brand.number,
    groupSerial,
    tqno: tqNumber(product),
    upcNo: product.upc,
    productGroupNo: line.group,
    manufacturerName: brand.name.toUpperCase(),
    manufacturerPartNo: partNo,
    manufacturerDescription: partNo.toUpperCase().replace(/[^A-Z0-9./]+/g, ' '),
    shortDescriptions: inLanguages(() => text),
    additionalPartNos:
      draw(product, 'second number') < 0.2 ? [`${partNo.replace(/[^A-Za-z0-9]/g, '')} `] : [],
    breadcrumbs: inLanguages((language) => pathIn(language, line)),
    containingNodes: inLanguages((language) => [pathIn(language, line)]),
    thumbNailImagePath: pictureAddress(product),
    fullSizeImagePath: pictureAddress(product),

    ...(seesPrices && { defaultSalesUnitPrice: product.price, unitPrice: customerPrice(product, customer) }),
    defaultSalesUom: unit.code,
    defaultSalesUomDescription: unit.name,
    defaultSalesUomQty: unit.quantity,
    uomDescription: unit.name,
    minimumTransferQty: 1,

    ...inventory(product, reader),
    isActive: draw(product, 'active') > 0.015,
    isObsolete: draw(product, 'obsolete') < 0.03,
    isHazardous: family.isHazardous ?? false,
    isCatalogItem: !isZCoded,
    hasSupplierAvailability: draw(product, 'supplier') < 0.6,
    hasInterchangeItems: !groupSerial.startsWith('X'),
    hasDisplayableTaxonomy: true,
    hasCADDrawings: false,
    hasMoreInfo: family.features !== undefined,
    itemStatus: 'A',
    countryOfOrigin: COUNTRIES[Math.floor(draw(product, 'country') * COUNTRIES.length)],
    RELATED_ITEMS: hasRelated(product) ? 'Y' : 'N',
    ALSO_BOUGHT: hasCompanions(product) ? 'Y' : 'N',
    featuresAndBenefits: family.features ?? [],
    ...attributeLists(product),

    ...(part && ordered(part)),
    ...(isStaff && {
      marketPrice: product.price,
      costSource: draw(product, 'cost') < 0.2 ? COST_SOURCES[Math.floor(draw(product, 'source') * 7)] : '',
      hasOpportunities: draw(product, 'opportunity') < 0.08 ? 'Y' : 'N',
    }),
  };
}

function attributeLists(product: Product) {
  // The key is made from the shown name, so "Bore Dia." becomes "BORE_DIA_". The first attribute
  // is the highlighted one, which makes the order that the catalogue gives them matter.
  const all = attributes(product).map(([name, value], index) => ({
    name: name.toUpperCase().replace(/[^A-Z0-9]+/g, '_'),
    displayName: name,
    value,
    isHighlighted: index === 0,
  }));
  // The first three are primary and the rest secondary, so a product with three or fewer has an
  // empty second list. If two names come down to the same key, attributesByName keeps the later
  // one while the lists hold both.
  return {
    attributes: all,
    primaryAttributes: all.slice(0, 3),
    secondaryAttributes: all.slice(3),
    attributesByName: Object.fromEntries(all.map((each) => [each.name, each])),
  };
}

function inventory(product: Product, { company, branch }: Reader) {
  const center = branch && centerOf(company, branch);
  const allDcInv = stockInCenters(product);
  // corpInv adds the branches to the centers, so it already contains allDcInv and the two must not
  // be summed.
  return {
    allDcInv,
    corpInv: allDcInv + stockInBranches(product, company.get(organisation).branches),
    locInv: branch ? stockAt(product, branch) : 0,
    dcInv: center ? stockAt(product, center) : 0,
  };
}

function ordered({ stockNo, lastOrdered, quantity }: CustomerPart) {
  return { customerStockNo: stockNo, lastOrderedDate: longDate(lastOrdered), lastOrderedQty: quantity };
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** "Mar 5, 2025 02:07:00 PM" */
function longDate(date: Date): string {
  // Read in UTC, as are the other parts of the date, so the server's time zone does not shift the
  // text.
  const hour = date.getUTCHours();
  // Hours 0 and 12 leave a remainder of 0 and are shown as 12; hour 14 becomes 2, then "02" once
  // padded.
  const time = [hour % 12 || 12, date.getUTCMinutes(), date.getUTCSeconds()];
  const digits = time.map((part) => String(part).padStart(2, '0')).join(':');
  const day = `${MONTHS[date.getUTCMonth()]} ${date.getUTCDate()}, ${date.getUTCFullYear()}`;
  return `${day} ${digits} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** The form of the lists that belong to a customer; the names of some have a beginning of their own. */
export function customerProductRow(product: Product, reader: Reader, prefix = '') {
  const { company, customer, isStaff, seesPrices } = reader;
  const { line, brand, price } = product;
  const stock = inventory(product, reader);
  // Falls back to the list price, so this form has a unit price even where the customer has none
  // of its own.
  const unitPrice = customerPrice(product, customer) ?? price;
  // Cost is set at 70 percent of the unit price, rounded to cents: 12.34 gives 863.8, rounded to
  // 864, so 8.64. The fixed profit of 30 percent below belongs to this factor.
  const cost = unitPrice && Math.round(unitPrice * 70) / 100;
  const row = {
    ITEM_NO: product.itemNo,
    MFR_CTL_NO: brand.number,
    GROUP_SERIAL: product.groupSerial,
    MFR_NAME: brand.name.toUpperCase(),
    MFG_PART_NO: product.partNo,
    PRIMARY_IMAGE: pictureAddress(product),
    ...(seesPrices && { UNIT_PRICE: unitPrice, UNIT_SELL_PRICE: unitPrice, MARKET_PRICE: price }),
    // What goods cost the company is nobody else's business.
    ...(isStaff && { TQ_COST: cost, CUSTOMER_COST: cost, GROSS_PROFIT_PCT: unitPrice ? 30 : undefined }),
    defaultSalesUom: line.unit.code,
    defaultSalesUomDescription: line.unit.name,
    defaultSalesUomQty: line.unit.quantity,
    TQ_LOC_AVAIL: stock.locInv,
    SRV_DC_AVAIL: stock.dcInv,
    ALL_DC_AVAIL: stock.allDcInv,
    CORP_AVAIL: stock.corpInv,
    SUP_CON_AVAIL: 'N',
    IS_SUPPLIER_CONNECT: 'N',
    HAS_ADD_ON_ITEMS: hasRelated(product) ? 'Y' : 'N',
    HAS_MULTIPLE_UOM: 'N',
    TRANSFER_MIN_QTY: 1,
  };
  // The prefix goes before each name in row, the defaultSales ones included. The three fields
  // after it keep their names whatever the prefix.
  return {
    ...Object.fromEntries(Object.entries(row).map(([name, value]) => [prefix + name, value])),
    T_ITEM_DESCR: description(product),
    thumbNailImagePath: pictureAddress(product),
    customerStockNo: customer && customerParts(company, customer.number).get(product)?.stockNo,
  };
}
