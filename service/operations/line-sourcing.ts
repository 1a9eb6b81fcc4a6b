/*
 * Lists the places a line of an order can be sourced from, stores the sources that staff choose or
 * has them chosen automatically, and quotes the cost of an item at one branch. A source belongs to
 * its line and is matched to a place by `requestTo`, so what the two changing operations write to
 * `line.sources` is what the location list reads back as quantities. Costs are reckoned in cents
 * and become dollars in `unitAmount` just before they are returned.
 */
import { type Document, hasLeft, type Line } from '../company/book/documents.ts';
import { availableFor, type PlaceType, sourcedQuantity, takeFrom } from '../company/book/sources.ts';
import type { Company } from '../company/company.ts';
import { organisation, upTo } from '../company/organisation.ts';
import { draw, centerOf, centers, isExcess, stockAt } from '../company/products/stock.ts';
import { findProduct } from '../company/products/catalogue.ts';
import { addressOf, type Supplier, suppliersOf } from '../company/suppliers.ts';
import { type Call, GENERAL_ERROR, type Operations, Refusal } from '../operation.ts';
import { askedSources } from './asked-sources.ts';
import { branchRow } from './branches.ts';
import { supportOf, unitAmount } from './line-prices.ts';
import { currencyAt } from './staff-order-reply.ts';
import { changing, checkIsHere, lineOf, orderOf } from './staff-orders.ts';

type Block = Record<string, any>;

/** Where the lines of an order that staff build come from, and what they cost there. */
export const lineSourcing: Operations = {
  'TqMobileLists.TorvekMobileSourcingList': {
    signedIn: 'ULDA',
    required: [
      'mfrCtlNo',
      'groupSerial',
      'itemNo',
      'orderLineNo',
      'prodGroupNo',
      'tqLoc',
      'customerNo',
      'orderCtlNo',
    ],
    answer(call) {
      const order = orderOf(call, call.params);
      return { sourcingList: locationsFor(call.company, order, lineOf(order, call.params.orderLineNo)) };
    },
  },
  'TorvekMobileShoppingCart.UpdateItemSourcing': changing(['itemInfo', 'sourcingInfo'], (order, call) => {
    // Without `itemInfo` the number is undefined, and it is left to `lineOf` to deal with that.
    const line = lineOf(order, call.json<Block>('itemInfo')?.ORDER_LINE_NO);
    checkIsHere([line]);
    // Each entry starts from the source the line already has at that place, so fields that the
    // request leaves out keep their values. The request's own fields come next and win, and the
    // three location fields are stored under other names. A present source that the request does
    // not name is not carried into `asked`, and a missing `sourcingInfo` gives an empty list.
    const asked = (call.json<Block[]>('sourcingInfo') ?? []).map(
      ({ sourceLoc, sourceLocType, sourceLocStoreRoomNo, ...source }) => ({
        ...line.sources?.find(({ requestTo }) => requestTo === sourceLoc),
        ...source,
        requestTo: sourceLoc,
        locType: sourceLocType,
        locStoreroomNo: sourceLocStoreRoomNo,
      }),
    );
    line.sources = askedSources(call.company, order, line, asked);
  }),
  'TorvekMobileShoppingCart.AutoSourcing': changing(['autoSourcingInfo'], (order, call) => {
    // Missing choices count as nothing ticked, which gives no places at all.
    const places = placesFor(call.company, order.branch, call.json<Block>('autoSourcingInfo') ?? {});
    const lines = order.lines.filter((line) => !hasLeft(line));
    // Every line is emptied before the first one is filled, so no line is sourced while a later
    // one still holds its old sources. Joining the two loops would break that. Lines that have
    // left keep their sources, yet the warning below looks at them too.
    for (const line of lines) line.sources = [];
    for (const line of lines) line.sources = takeFrom(call.company, order, line, places);
    return { autoSourcingWarning: order.lines.some((line) => sourcedQuantity(line) < line.quantity) };
  }),
  'TorvekMobileShoppingCart.PriceLocationInfo': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'mfrCtlNo', 'itemNo', 'groupSerial', 'sourceLoc'],
    answer: ({ company, params }) => priceAt(company, params),
  },
};

interface Place {
  id: string;
  type: PlaceType;
}

/** Where the ticked kinds of places are. */
function placesFor(company: Company, branch: string, choices: Block): Place[] {
  // There may be no own center. Then nothing is left out of `others`, and ticking the servicing
  // center adds no place.
  const own = centerOf(company, branch);
  const others = centers.filter(({ id }) => id !== own).map(({ id }) => id);
  const chosen = [
    ...(choices.autoSourceServicing === 'Y' && own ? [own] : []),
    ...(choices.autoSourceOther === 'Y' ? others : []),
  ].map((id): Place => ({ id, type: 'W' }));
  // The order is fixed: the branch itself, then its own center, then the other centers as
  // `centers` lists them. `takeFrom` receives the places in this order.
  return [...(choices.autoSourceBranch === 'Y' ? [{ id: branch, type: 'S' } as const] : []), ...chosen];
}

/** The branches of the region and those of the division that have some, all centers, and the suppliers. */
function locationsFor(company: Company, order: Document, line: Line) {
  const { locations, branches } = company.get(organisation);
  const home = locations.get(order.branch)!;
  const isNear = (id: string, role: 'DIV' | 'REG') => upTo(role, locations.get(id)!) === upTo(role, home);
  const { product } = line;
  // Branches of the same region are listed even with no stock, those elsewhere in the division
  // only with some. A line without a product therefore shows its region alone.
  const near = branches.filter(
    ({ id }) => isNear(id, 'REG') || (isNear(id, 'DIV') && product && stockAt(product, id) > 0),
  );
  // `locationRow` spreads its place into the result, so whatever `more` holds reaches the reply
  // although the parameter's type names only the location and its type.
  const row = (location: string, locationType: PlaceType, more: object) =>
    locationRow(company, order, line, { location, locationType, ...more });
  return [
    ...near.map((branch) =>
      row(branch.id, 'S', { BRANCH_INFO: branchRow(locations.get(branch.id)!, branch) }),
    ),
    ...centers.map(({ id, name }) => row(id, 'W', { BRANCH_INFO: centerRow(id, name) })),
    ...suppliersOf(company, product?.brand.number ?? line.written?.mfrCtlNo).map((supplier, index) =>
      row(supplier.SupplierNo, 'V', {
        supplierName: supplier.SupplierName,
        defaultSupFlag: index ? 'N' : 'Y',
        // Not every supplier is kept like a branch.
        ...(index < 2 && { BRANCH_INFO: supplierRow(supplier) }),
      }),
    ),
  ];
}

/**
 * Type S is a branch, W a center and V a supplier. Goods can be transferred from S and W and
 * purchased from W and V, so a center allows both.
 */
function locationRow(
  company: Company,
  order: Document,
  line: Line,
  place: { location: string; locationType: PlaceType },
) {
  const { location, locationType } = place;
  // A place the line does not use yet counts as 0 for both quantities. What the line takes there
  // is subtracted from the available quantity: with 10 available, 3 transferred and 2 purchased,
  // `qtyAvail` is 5.
  const { transferQty = 0, purchaseQty = 0 } =
    line.sources?.find(({ requestTo }) => requestTo === location) ?? {};
  const isSupplier = locationType === 'V';
  return {
    ...place,
    locationStoreroomNo: '000',
    qtyAvail: availableFor(company, order, line, location) - transferQty - purchaseQty,
    transferQty,
    purchaseQty,
    transferAllowedFlag: isSupplier ? 'N' : 'Y',
    purchaseAllowedFlag: locationType === 'S' ? 'N' : 'Y',
    excessFlag: !isSupplier && line.product && isExcess(line.product, location) ? 'Y' : 'N',
    requestType: isSupplier ? 'P' : 'T',
    requestForQuote: 'N',
    unitCost: unitAmount(costAt(line, location)),
    currencyType: 'USD',
    supplierConnectCapable: 'N',
  };
}

/** Each place has bought it at another time. */
const costAt = ({ product, cost }: Pick<Line, 'product' | 'cost'>, place: string) =>
  product ? Math.round(cost * (0.94 + 0.1 * draw(product, `${place} cost`))) : cost;

/**
 * Address parts that neither center rows nor supplier rows fill. Spreading them gives both kinds
 * of row the same empty strings.
 */
const nowhere = { SHIP_TO_ADDR2: '', SHIP_TO_ADDR3: '', SHIP_TO_ZIP4: '', SHIP_TO_ZIP_NONUSA: '' };

/**
 * The phone number ends in what follows the first two characters of the id, filled up with ones to
 * three digits: a rest of "07" becomes "107" and gives 8005550107. A rest longer than three is not
 * cut.
 */
const centerRow = (id: string, name: string) => ({
  ...nowhere,
  TQ_LOC: id,
  SHORT_NAME: name.toUpperCase(),
  SHIP_TO_NAME: `TORVEK ${name.toUpperCase()}`,
  PHONE_NO: `8005550${id.slice(2).padStart(3, '1')}`,
});

function supplierRow(supplier: Supplier) {
  const { line1, city, state, postal } = addressOf(supplier);
  return {
    ...nowhere,
    TQ_LOC: supplier.SupplierNo,
    SHORT_NAME: supplier.SupplierName,
    SHIP_TO_NAME: supplier.SupplierName,
    SHIP_TO_ADDR1: line1,
    SHIP_TO_CITY: city,
    SHIP_TO_STATE: state,
    SHIP_TO_ZIP: postal,
    PHONE_NO: supplier.SupplierPhone,
  };
}

/**
 * The same address as in `supplierRow`, but under the keys that the price reply uses and with the
 * city in capitals. Both replies depend on their own key names, so the two cannot simply be
 * merged.
 */
function supplierInfo(supplier: Supplier) {
  const { line1, city, state, postal } = addressOf(supplier);
  return {
    name: supplier.SupplierName,
    address1: line1,
    address2: '',
    address3: '',
    city: city.toUpperCase(),
    state,
    zip: postal,
    phone: supplier.SupplierPhone,
    email: `ORDERS@SUPPLIER${supplier.SupplierNo}.EXAMPLE`,
  };
}

/** What an item costs at a branch, and who supplies it there and everywhere. */
function priceAt(company: Company, { sourceLoc = '', itemNo, mfrCtlNo }: Call['params']) {
  const location = company.get(organisation).locations.get(sourceLoc.toUpperCase());
  // Location ids that exist but have no branch of their own are refused as well, since the reply
  // is built from the branch's address, phone and email.
  if (!location?.branch) throw new Refusal(GENERAL_ERROR, `${sourceLoc} is no branch.`);
  const { branch } = location;
  const { address } = branch;
  const product = findProduct(itemNo);
  const [usual, ...others] = suppliersOf(company, mfrCtlNo);
  // Decides the local supplier: below 0.4 the first of `others`, from 0.4 to below 0.8 the second,
  // and otherwise none. An unknown product gets 1 and so never has one. The `!` further down
  // relies on at least three suppliers for the manufacturer.
  const luck = product ? draw(product, sourceLoc) : 1;
  // The price is in dollars and the cost in cents, so 70 means 70 percent of the price, as in
  // `priced`. A price of 20 gives 1400; if `costAt` then draws 0.5, its factor is 0.99 and the
  // cost 1386, which is 13.86 before the branch's rate. An unknown product costs 0.
  const cost = (product?.price ?? 0) * 70;
  return {
    itemCost: unitAmount(costAt({ product, cost }, branch.id) * currencyAt(company, branch.id).rate),
    costSource: supportOf(product) ? 'Supplier Sales Support' : 'Last Receipt Cost',
    locationInfo: {
      tqLoc: branch.id,
      name: branch.name.toUpperCase(),
      address1: address.line1.toUpperCase(),
      address2: address.line2.toUpperCase(),
      address3: '',
      city: address.city.toUpperCase(),
      state: address.state,
      zip: address.postal,
      phone: branch.phone,
      email: branch.email.toUpperCase(),
    },
    ...(luck < 0.8 && { locationSupplier: supplierInfo(others[luck < 0.4 ? 0 : 1]!) }),
    ...(usual && product && { corpSupplier: supplierInfo(usual) }),
  };
}
