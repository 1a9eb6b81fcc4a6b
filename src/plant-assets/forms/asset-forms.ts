/*
 * Builds the forms in which people edit an asset: what it is, its tag, where it is, and the pair
 * that a new asset needs. Inputs stand for fields of the edited record, and settings made with
 * ofRecord are worked out from that record and its site. A chosen status or place goes through
 * changeStatus or choosePlace and not straight into its field, since other fields have to follow.
 * The status that results decides which location inputs there are. The transaction lives in the
 * settings of the location form and not in the asset.
 */
import { inputsOf, Select, Text, ValidCodes } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { session, user } from '../../data/session/current';
import { ownPlace } from '../../data/session/place-of-page';
import { bindings, Bound, define, element } from '../../foundation/component';
import { assetTypes } from '../code-lists';
import { PlaceFastFind } from '../place-fast-find';
import { Asset } from '../records/asset';
import { TQStorerooms } from '../stores';
import { changeStatus, isAway, isInPlant, isInStore } from './moves';
import { among, editedIn, keepsAround, ofRecord, placeIn } from './of-record';

/**
 * Settings made with ofRecord search upwards from the input for its form, so they stay undefined
 * until the input stands in a form whose record belongs to a site.
 */
const asset = inputsOf(Asset);

/**
 * The customer look-up reads one field and writes two others: the chosen id is looked up among the
 * site's customers, and giveTo stores what it finds. An id that finds nothing empties both.
 */
export class AssetInfo extends define(asset.Form, {
  type: 'qel_form_asset_info',
  eConfig: {
    txtCustAssetNo: asset(Text, 'CUST_ASSET_NO', { placeholder: 'Asset Number' }),
    txtAssetDescr: asset(Text, 'ASSET_DESC', { placeholder: 'Asset Description' }),
    selAssetStatus: asset(ValidCodes, 'ASSET_STATUS_CD', {
      codeType: 'QELASTST',
      placeholder: 'Select Status',
      // A code that the list lacks stays as it is.
      autoSelect: ofRecord(({ ASSET_STATUS_CD }: Asset) => !ASSET_STATUS_CD),
    }),
    selAssetGroup: asset(ValidCodes, 'ASSET_GRP_CD', { codeType: 'QELGRPCD', placeholder: 'Select Group' }),
    selAssetType: asset(Select, 'ASSET_TYPE_CD', {
      options: assetTypes,
      placeholder: 'Select Type',
      clearable: true,
    }),
    /** Whose it is: an account stands in the asset by its branch and its number. */
    ffCustomer: asset(PlaceFastFind, 'CUSTOMER_ACCOUNT_ID', {
      ...among('customers'),
      value: ofRecord(
        ({ CUSTOMER_ACCOUNT_ID }: Asset): unknown => CUSTOMER_ACCOUNT_ID,
        (id, edited, site) => giveTo(edited, site.find('customers', id as string)),
      ),
    }),
    txtSerialNo: asset(Text, 'SERIAL_NO', { placeholder: 'Serial Number' }),
    txtModelNo: asset(Text, 'MODEL_NO', { placeholder: 'Model Number' }),
  },
}) {
  protected override ready() {
    super.ready();
    // Follows the record as well as its customer, since a form may be ready before it has a
    // record; editedIn gives null until then.
    this.follow(
      () => [editedIn(this), this.getValue()?.FULL_CUSTOMER_NO] as const,
      ([found, customer]) => {
        // Only an asset without a customer gets the first account of the site, so a choice that
        // somebody made stays. In a site without customers rows[0] is undefined, and giveTo writes
        // two empty strings.
        if (found && !customer) giveTo(found.record, found.site.list('customers').rows[0]);
      },
    );
  }
}

/**
 * Sets branch and number in one call, so that they come from the same account; null or undefined
 * empties both. An account with TQ_LOCATION 'TX13' and CUSTOMER_NUMBER '77' gives AP_TQ_LOC 'TX13'
 * and CUST_NO '77'.
 */
const giveTo = (
  edited: Asset,
  account: { TQ_LOCATION: string; CUSTOMER_NUMBER: string } | null | undefined,
) => edited.set({ AP_TQ_LOC: account?.TQ_LOCATION ?? '', CUST_NO: account?.CUSTOMER_NUMBER ?? '' });

export class AssetTagInfo extends define(asset.Form, {
  type: 'qel_form_asset_tag_info',
  eConfig: {
    selTagType: asset(ValidCodes, 'TAG_TYPE', { codeType: 'QELTGTYP', placeholder: 'Select Tag Type' }),
    txtTagValue: asset(Text, 'TAG_ID', { placeholder: 'Tag Value', barcode: true }),
  },
}) {}

/** What leaves the plant goes by the person's own branch, unless they choose another one. */
function moveTo(asset: Asset, status: string) {
  // Has to come first: isAway reads the new status, and changeStatus may bring back a branch that
  // was chosen earlier, which must not be overwritten. An asset that goes from 'IS' to 'OR' with
  // no AL_TQ_LOC gets the person's own 'TX13'; a place that is no branch fills nothing in.
  changeStatus(asset, status);
  const place = ownPlace(user);
  if (isAway(asset) && !asset.AL_TQ_LOC && place?.isBranch) asset.set({ AL_TQ_LOC: place.id });
}

/**
 * One bound setting serves three inputs, as it finds the record anew from whichever input asks.
 * Without a connection they can be read but not changed.
 */
const whileAway = { readOnly: ofRecord(() => !session.isOnline) };

/** Where an asset is; its status decides what can be said. */
export class AssetLocationInfo extends define(asset.Form, {
  type: 'qel_form_asset_location_info',
  settings: {
    /** By what it moves. They stay while somebody looks at another status. */
    transactionType: null as unknown,
    transactionNo: '',
  },
  eConfig: {
    selLocationStatus: asset(ValidCodes, 'LOC_STATUS_CD', {
      codeType: 'QELLOCST',
      placeholder: 'Select Location Status',
      value: ofRecord(
        ({ LOC_STATUS_CD }: Asset): unknown => LOC_STATUS_CD,
        (status, edited) => moveTo(edited, (status as string | null) ?? ''),
      ),
      // Where else it is, only the server could tell.
      filters: ofRecord(({ phantom }: Asset) => {
        // Only a new asset without a connection loses 'OR' and 'SI'. In all other cases the list
        // is empty and lets each code through.
        const unknown = phantom && !session.isOnline ? ['OR', 'SI'] : [];
        return [{ property: 'CODE', filterFn: ({ CODE }: { CODE: string }) => !unknown.includes(CODE) }];
      }),
    }),
    ffDepartment: asset(PlaceFastFind, 'DEPARTMENT_ID', placeIn('departments', 'DEPARTMENT_ID')),
    ffProdLine: asset(PlaceFastFind, 'PROD_LINE_ID', {
      ...placeIn('productionLines', 'PROD_LINE_ID'),
      within: ofRecord(({ DEPARTMENT_ID }: Asset) => ({ DEPARTMENT_ID })),
    }),
    ffMachine: asset(PlaceFastFind, 'MACHINE_ID', {
      ...placeIn('machines', 'MACHINE_ID'),
      within: ofRecord(({ DEPARTMENT_ID, PROD_LINE_ID }: Asset) => ({ DEPARTMENT_ID, PROD_LINE_ID })),
    }),
    ffStoreroom: asset(PlaceFastFind, 'STORE_ID', {
      ...placeIn('storerooms', 'STORE_ID'),
      within: ofRecord(({ DEPARTMENT_ID }: Asset) => ({ DEPARTMENT_ID })),
    }),
    txtBayLocation: asset(Text, 'BAY_LOCATION', { placeholder: 'Bay Location' }),
    ffSupplier: asset(fastFind.SupplierSearch, 'AL_SUP_LOC_NO', {
      placeholder: 'Select Supplier',
      autoLoad: ofRecord(() => session.isOnline),
      ...whileAway,
    }),
    ffLocation: asset(fastFind.Location, 'AL_TQ_LOC', {
      placeholder: 'Select TQ Location',
      defaultToCurrent: false,
      store: { filters: [{ property: 'isBranch', value: true }] },
      ...whileAway,
    }),
    selTQStoreroom: asset(Select, 'TQ_STOREROOM_NO', {
      placeholder: 'Select TQ Storeroom',
      store: TQStorerooms,
      params: ofRecord((_asset, { site }) => ({ tqLoc: site.PRIMARY_TQ_LOC })),
      displayField: 'FULL_DISPLAY',
      valueField: 'STOREROOM_NO',
      ...whileAway,
    }),
    ffTransactionType: element(fastFind.ValidCodes, {
      store: 'QELTRTP',
      placeholder: 'Transaction Type',
      errorName: 'Transaction Type',
      required: true,
    }),
    txtTransactionNo: element(Text, {
      placeholder: 'Transaction Number',
      errorName: 'Transaction Number',
      required: true,
    }),
  },
}) {
  /**
   * An asset with status 'IS' shows department, line, machine and bay, one with 'II' or 'CI'
   * department and storeroom, one with 'OR' or 'SI' supplier, location and TQ storeroom. Any other
   * status, also an empty one, shows none of them. Kinds of place that the site doesn't keep stay
   * hidden whatever the status is.
   */
  static bindings = bindings<AssetLocationInfo>({
    ffDepartment: {
      when: (me) => keepsAround(me, 'departments') && (isInPlant(me.getValue()) || isInStore(me.getValue())),
    },
    ffProdLine: { when: (me) => keepsAround(me, 'productionLines') && isInPlant(me.getValue()) },
    ffMachine: { when: (me) => keepsAround(me, 'machines') && isInPlant(me.getValue()) },
    ffStoreroom: { when: (me) => keepsAround(me, 'storerooms') && isInStore(me.getValue()) },
    txtBayLocation: { when: (me) => isInPlant(me.getValue()) },
    ffSupplier: { when: (me) => isAway(me.getValue()) },
    ffLocation: { when: (me) => isAway(me.getValue()) },
    selTQStoreroom: { when: (me) => isAway(me.getValue()) },
    ffTransactionType: {
      // The value is kept in the form's settings, so it outlives the input when that goes and
      // comes back.
      when: (me) => me.isMove,
      value: new Bound<unknown, AssetLocationInfo>(
        (me) => me.getTransactionType(),
        (type, me) => me.setTransactionType(type),
      ),
    },
    txtTransactionNo: {
      when: (me) => me.isMove,
      value: new Bound<string, AssetLocationInfo>(
        (me) => me.getTransactionNo(),
        (number, me) => me.setTransactionNo(number),
      ),
    },
  });

  protected override ready() {
    super.ready();
    this.showAfter(
      ({ LOC_STATUS_CD }) => LOC_STATUS_CD,
      () => this.el,
    );
  }

  /** The history tells by which transaction a known asset has moved. */
  get isMove() {
    // A new asset is no move, however much of it has been filled in.
    const edited = this.getValue();
    return !edited.phantom && edited.isDirty;
  }

  /**
   * Asks the inputs and not the settings: where there are no inputs both values are undefined,
   * even if the settings still hold a number that was typed before.
   */
  get transaction() {
    return {
      transactionType: this.getFfTransactionType()?.getValue() as string | undefined,
      transactionNo: this.getTxtTransactionNo()?.getValue(),
    };
  }

  /**
   * The input itself stores only the supplier's number, so the name is put beside it here. The
   * record is fetched when somebody selects, not when the input is made, so it is the one being
   * edited then. The field is null when the input goes away.
   */
  updateFfSupplier(field: fastFind.SupplierSearch | null) {
    field?.on('before_select', (_field, supplier) => {
      this.getValue().set({ SUPPLIER_NAME: supplier.get('SupplierName') as string });
    });
  }
}

/** A new asset, with where it is. */
export class NewAssetInfo extends define(asset.Form, {
  type: 'qel_form_new_asset',
  eConfig: { info: element(AssetInfo), location: element(AssetLocationInfo) },
}) {}
