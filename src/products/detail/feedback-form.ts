/*
 * Asks for an e-mail address and a comment on a product and sends both to the server. Opinion
 * names the two fields, opinion ties the inputs to them, and FeedbackForm sets the form above a
 * footer whose button calls send. There submit is handed the form, the request to make, the
 * closing message and the page to leave.
 */
import { bindings, Container, define, element } from '../../foundation/component';
import { Email, FormFooter, inputsOf, TextArea } from '../../components/fields';
import { finishAsGuest } from '../../components/for-guests';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { record, text } from '../../data/record';
import { user } from '../../data/session/current';
import type { Product } from '../records/product';
import { feedback } from './operations';

class Opinion extends record('product feedback', { EMAIL: text(), COMMENT: text() }) {}

const opinion = inputsOf(Opinion);

class OpinionForm extends define(opinion.Form, {
  type: 'products_opinion',
  eConfig: {
    txtEmail: opinion(Email, 'EMAIL', {
      placeholder: 'Email Address',
      errorName: 'Email Address',
      required: true,
    }),
    txtaComment: opinion(TextArea, 'COMMENT', {
      placeholder: 'Leave a comment',
      errorName: 'Comment',
      required: true,
    }),
  },
}) {}

/** What a person thinks of a product's page. */
export class FeedbackForm extends define(Container, {
  type: 'products_form_feedback',
  settings: { title: 'Product Feedback', scrollable: true, product: null as Product | null },
  eConfig: { form: element(OpinionForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<FeedbackForm>({
    subTitle: (me) => me.getProduct()?.displayName,
    footer: { btnSave: (me) => ({ text: 'Send', handler: () => me.send() }) },
  });

  protected override ready() {
    super.ready();
    finishAsGuest(this);
  }

  /**
   * The product is asserted, so the form has to be created with one: the default of null would
   * throw here.
   */
  send() {
    const { itemNo: itemId } = this.getProduct()!;
    const originUrl = `products/detail/${itemId}`;
    return submit<Opinion>({
      form: this.getForm()!,
      // The record's upper-case fields are renamed to what the operation takes. For item 12,
      // itemId is 12 and originUrl is products/detail/12.
      send: ({ COMMENT: userComments, EMAIL: userEmailAddress }) => {
        const parameters = { originUrl, itemId, userComments, userEmailAddress };
        return sendNew('feedback', this, (options) => feedback.submitProduct({ parameters }, options));
      },
      done: {
        title: 'Feedback Submitted',
        message: user.isUldaUser ? 'Thank you for your feedback' : 'Thank you for chosing Torvek Industries',
      },
      leave: this,
    });
  }
}
