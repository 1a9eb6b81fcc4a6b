import { FormFooter, inputsOf, NumberField, Radio } from '../../../../components/fields';
import { catchUp, isAnother } from '../../../../components/catch-up';
import { findListed } from '../../../../components/find-created';
import { sendNew } from '../../../../components/send-new';
import { submit } from '../../../../components/submit';
import { bindings, Container, define, Display, element, html } from '../../../../foundation/component';
import { order } from '../../../current';
import { vasCode, vasItems } from '../../../operations';
import type { OrderLine } from '../../order/order-line';
import { VasItem } from '../../order/vas-items';

class VasInfo extends define(Display, { type: 'om_display_vas_info' }) {
  static css = 'section';
  override template({ DESCRIPTION, VAS_CODE }: VasItem) {
    return html`<div class="name">${DESCRIPTION}</div>
      <div class="small soft">VAS Code: ${VAS_CODE}</div>`;
  }
}

const item = inputsOf(VasItem);

class VasItemForm extends define(item.Form, {
  type: 'om_form_vas_item',
  eConfig: {
    rdoPriceType: item(Radio, 'VAS_PRICE_TYPE', {
      errorName: 'Price Type',
      across: true,
      options: [
        { text: 'Price', value: 'price' },
        { text: 'Percent', value: 'percent' },
      ],
    }),
    numQuantity: item(NumberField, 'QUANTITY', {
      label: 'Quantity',
      placeholder: 'Enter Quantity',
      required: true,
    }),
    numPrice: item(NumberField, 'VAS_UNIT_PRICE', {
      label: 'Price',
      placeholder: 'Enter Price',
      required: true,
    }),
    numPercent: item(NumberField, 'VAS_UNIT_PRICE_PCT', {
      label: 'Percent',
      placeholder: 'Enter Percentage',
      required: true,
    }),
  },
}) {
  static bindings = bindings<VasItemForm>({
    numPrice: { when: (me) => me.getValue().VAS_PRICE_TYPE === 'price' },
    numPercent: { when: (me) => me.getValue().VAS_PRICE_TYPE === 'percent' },
  });
}

/** Where a list of services belongs, as the server is asked for it. */
const placeOf = ({ VAS_TYPE, VAS_LINE_NO, TQ_LOC: VAS_TQ_LOC, VAS_CTL_NO }: VasItem) => ({
  VAS_TYPE,
  VAS_LINE_NO,
  VAS_TQ_LOC,
  VAS_CTL_NO,
});

/** Without an answer the services there say whether a new one is among them by now: it would be charged twice. */
function findOrdered(item: VasItem, others: readonly VasItem[]) {
  const known = others.map(({ VAS_SEQUENCE_NO }) => VAS_SEQUENCE_NO);
  const said = ({ VAS_CODE, QUANTITY }: VasItem) => [VAS_CODE, QUANTITY];
  return findListed<object>(vasItems, placeOf(item), said(item), (row) => {
    const each = VasItem.read(row);
    return known.includes(each.VAS_SEQUENCE_NO) ? [] : said(each);
  });
}

/**
 * Takes the service as a colleague may have changed it since, but for what was changed here. They may also have removed
 * it, and ordered another one that has its number now.
 */
export function isOtherService(item: VasItem) {
  const { VAS_SEQUENCE_NO } = item;
  const rowOf = ({ rows }: { readonly rows?: readonly VasItem[] }) => {
    const row = rows?.find((each) => String(each.VAS_SEQUENCE_NO) === VAS_SEQUENCE_NO);
    if (!row) return undefined;
    // Where it belongs, rows don't say.
    const { VAS_TYPE: _type, VAS_LINE_NO: _line, TQ_LOC: _place, VAS_CTL_NO: _order, ...service } = row;
    return service;
  };
  return isAnother(item, 'DESCRIPTION', () =>
    catchUp(item, { operation: vasItems, params: placeOf(item), rowOf }),
  );
}

/** How much of a service is ordered, and at what price. */
export class VasItemPage extends define(Container, {
  type: 'om_page_int_vas_item',
  settings: {
    scrollable: true,
    vasItem: null as VasItem | null,
    /** The server doesn't have it yet. */
    isCreate: false,
    /** What is ordered there already. */
    others: [] as readonly VasItem[],
    /** Without one it belongs to the whole order. */
    line: null as OrderLine | null,
  },
  eConfig: { info: element(VasInfo), form: element(VasItemForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<VasItemPage>({
    info: { data: (me) => me.getVasItem() },
    form: { original: (me) => me.getVasItem() },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  async #save() {
    const isSaved = await submit({
      form: this.getForm()!,
      send: async (edited: VasItem) => {
        if (!(await order.mayChange(this.getLine())).success) return { success: false };
        if (!this.getIsCreate() && (await isOtherService(edited))) return { success: false };
        const body = edited.fetchServerData() as Parameters<typeof vasCode.createVasItem>[0];
        return this.getIsCreate()
          ? sendNew(
              'service',
              edited,
              (options) => vasCode.createVasItem(body, options),
              findOrdered(edited, this.getOthers()),
            )
          : vasCode.updateVasItem(body);
      },
      leave: this,
    });
    if (isSaved) await order.refreshOrder();
    // Without an answer it may be there all the same, with what it costs.
    else await order.followOthers();
  }
}
