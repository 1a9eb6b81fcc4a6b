import { any, boolean, date, each, flag, number, record, storeOf, text } from '../../data/record';
import { peek } from '../../foundation/reactive';
import { isPlainObject, pruneEmpty } from '../../foundation/values';
import { toProperCase } from '../../foundation/text';
import { Attribute, Attributes } from './attribute';
import { currentPlace } from './current-place';
import { later, ownPictureAddress, textList, translated, translations, trimmed } from './texts';

/** Items whose cost the supplier supports. */
const supportedCostSources = new Set('M2 M4 M6 R2 R4 R6 P2 P4 P6 O2 O4 O6 RB'.split(' '));

const unit = () => text({ convert: (name) => name.toLowerCase() });

/** A product of the catalogue, with prices and stock for whoever asks. */
export class Product extends record('product', {
  // What it is.
  /** The distributor's item number: the key of links, requests and cart lines. */
  itemNo: text(),
  ...each(text(), ['edpNo', 'upcNo', 'productGroupNo', 'itemStatus', 'catalogPageNo']),
  ...each(text(), ['mfrCtlNo', 'manufacturerPartNo', 'manufacturerDescription', 'countryOfOrigin']),
  /** The distributor's part number. */
  tqno: text(),
  /** Its first letter marks items made to order ("Z") and those without substitutes ("X"). */
  groupSerial: text(),
  manufacturerName: text({ convert: toProperCase }),
  additionalPartNos: any({ convert: trimmed }),
  shortDescriptions: translations(),
  ...each(translations<string | readonly string[]>(), ['breadcrumbs', 'containingNodes']),
  featuresAndBenefits: textList(),
  ...each(
    storeOf(() => Attributes),
    ['attributes', 'imageAttributes', 'primaryAttributes', 'secondaryAttributes'],
  ),
  attributesByName: later(
    any<Readonly<Record<string, Attribute>>>({
      persist: false,
      default: {},
      convert: (byName) =>
        Object.fromEntries(
          Object.entries(byName).map(([name, each]) => [
            name,
            isPlainObject(each) ? Attribute.read(each) : each,
          ]),
        ),
    }),
  ),
  ...each(text({ convert: ownPictureAddress }), ['fullSizeImagePath', 'thumbNailImagePath']),
  ...each(text(), ['cadMfrAlias', 'cadPartner']),
  ...each(boolean(), ['isActive', 'isCatalogItem', 'isHazardous', 'isObsolete', 'hasSupplierAvailability']),
  ...each(boolean(), ['hasCADDrawings', 'hasDisplayableTaxonomy', 'hasInterchangeItems', 'hasMoreInfo']),
  hasScheduledItems: boolean(),
  ...each(flag(), ['RELATED_ITEMS', 'ALSO_BOUGHT']),
  productRating: number(),

  // What it costs.
  /** The customer's price. */
  unitPrice: number({ allowNull: true }),
  defaultSalesUnitPrice: number({ allowNull: true }),
  marketPrice: number(),
  uomDescription: unit(),
  defaultSalesUomDescription: unit(),
  defaultSalesUom: text(),
  defaultSalesUomQty: number(),
  costSource: text(),
  hasOpportunities: flag(),

  // Where it is: at the person's own location, its distribution centre, the division, all centres, everywhere.
  ...each(number(), ['locInv', 'dcInv', 'divInv', 'allDcInv', 'corpInv']),
  minimumTransferQty: number(),

  // What the customer knows of it.
  ...each(text(), ['customerStockNo', 'custComment']),
  lastOrderedDate: date('M j, Y h:i:s A'),
  lastOrderedQty: number(),
  /** How many go into the cart. */
  qty: number({ allowNull: true, default: 1 }),
}) {
  static override readonly keyNames = ['itemNo'];

  /** For which account or location it has its price. */
  readonly place = peek(currentPlace);
  /** When its price came: a page may stay open for days. */
  readonly readAt = new Date();
  /** The customer whose price and stock number it has where a link of staff names one, behind the branch. */
  account: string | null = null;
  /** Without one it has those of the customer for whom staff ordered when it was found. */
  orderedFor: string | null = null;

  /** The same in links that lead on to other products. */
  get buyer() {
    const [tqLoc, customerNo] = this.account?.split(' ') ?? [];
    return pruneEmpty({ customerNo, tqLoc });
  }

  /** Its price is that of another account or location than the person's present one. */
  get isPricedElsewhere() {
    return this.place !== currentPlace();
  }

  get displayName() {
    return `${this.manufacturerName} ${this.manufacturerPartNo}`;
  }

  get shortDescription() {
    return translated(this.shortDescriptions);
  }

  /** Null when the server sent none: it may not be shown to everybody. */
  get price() {
    return this.unitPrice || (this.defaultSalesUnitPrice ?? this.unitPrice);
  }

  get uom() {
    return this.uomDescription || this.defaultSalesUomDescription;
  }

  get hasCsn() {
    return !!this.customerStockNo;
  }

  get isZCode() {
    return this.groupSerial.toUpperCase().startsWith('Z');
  }

  get productSubstitution() {
    return !this.groupSerial.toUpperCase().startsWith('X');
  }

  get relatedItems() {
    return this.RELATED_ITEMS;
  }

  get alsoBought() {
    return this.ALSO_BOUGHT;
  }

  get hasCostSourceSSS() {
    return supportedCostSources.has(this.costSource);
  }

  get hasOpportunitySSS() {
    return this.hasOpportunities;
  }
}
