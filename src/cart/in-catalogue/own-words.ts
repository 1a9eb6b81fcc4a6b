/*
 * Offers a form for an item that the catalogue lacks, described in the person's own words. The
 * description starts as the search term; with a quantity it becomes a product with fixed
 * placeholder numbers, which goes through the same order as any other. Only after the order
 * accepts it are the fields emptied and the cart opened.
 */
import { NumberField, PlainText } from '../../components/fields';
import { order } from '../../components/order';
import { UNCATALOGUED } from '../../data/constants';
import { checkValidation } from '../../components/validation';
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { Product } from '../../products/records/product';
import { goToCart } from '../links';
import './own-words.css';

class Instructions extends define(Display, { type: 'om_own_words_instructions' }) {
  static css = 'empty';
  override template() {
    return html`<p class="or"><span>or</span></p>
      Enter an Item description and Add to Cart<br />to request a quote.`;
  }
}

/** What the catalogue doesn't know, as somebody calls it. */
const inOwnWords = (words: string, qty: number) =>
  new Product({
    qty,
    manufacturerPartNo: words,
    manufacturerDescription: words,
    mfrCtlNo: '00000',
    groupSerial: 'Z00000',
    itemNo: UNCATALOGUED,
    defaultSalesUom: 'EA',
    defaultSalesUomQty: 1,
  });

/** Puts an item into the cart that nobody has found. */
export class OwnWords extends define(Container, {
  type: 'om_form_z_code_simple',
  settings: { searchTerm: '' },
  eConfig: {
    disInstructions: element(Instructions),
    row: element(Container, { cls: 'pair' }),
    txtDescription: element(PlainText, {
      placeholder: 'Enter Item Description',
      errorName: 'Item Description',
      required: true,
    }),
    numQty: element(NumberField, {
      cls: 'qty',
      placeholder: 'QTY',
      errorName: 'Quantity',
      required: true,
      minValue: 0.01,
    }),
    btnAdd: element(Button, { text: 'Add to Cart', kind: 'go' }),
  },
  eLayout: ['disInstructions', { name: 'row', children: ['txtDescription', 'numQty'] }, 'btnAdd'],
}) {
  static css = 'form';
  static bindings = bindings<OwnWords>({ btnAdd: { handler: (me) => () => me.putIntoCart() } });

  protected override ready() {
    super.ready();
    // What was searched for is a beginning; from then on the words are the person's.
    this.getTxtDescription()!.setValue(this.getSearchTerm());
  }

  /** The words are nowhere else until they are in the cart. */
  get isChanged() {
    // The untouched search term doesn't count as work, but any quantity does. After a search for
    // "Red felt", the form is unchanged until the words differ or a quantity is entered; an
    // emptied description alone doesn't count either.
    const words = this.getTxtDescription()!.getValue();
    return (!!words && words !== this.getSearchTerm()) || this.getNumQty()!.getValue() !== null;
  }

  async putIntoCart() {
    const [description, quantity] = [this.getTxtDescription()!, this.getNumQty()!];
    // Has to come before the values are used: both fields are required, so past this point the
    // quantity isn't null.
    if (!checkValidation(this.validate())) return;
    const item = inOwnWords(description.getValue(), quantity.getValue()!);
    // On failure the words and the quantity stay for another attempt.
    if (!(await order.addToCart(item, { silent: true })).success) return;
    // Both fields are emptied before leaving, so that the form no longer counts as changed.
    description.setValue('');
    quantity.setValue(null);
    await goToCart({}, { force: true });
  }
}
