import { bindings, Container, define, element } from '../../foundation/component';
import { Email, FormFooter, TextArea } from '../../components/fields';
import { submit } from '../../components/submit';
import { user } from '../../data/session/current';
import { feedback } from '../operations';
import type { Product } from '../records/product';

/** What a person thinks of a product's page. */
export class FeedbackForm extends define(Container, {
  type: 'products_form_feedback',
  settings: { title: 'Product Feedback', scrollable: true, product: null as Product | null },
  eConfig: {
    fields: element(Container, { cls: 'form' }),
    txtEmail: element(Email, {
      name: 'EMAIL',
      placeholder: 'Email Address',
      errorName: 'Email Address',
      required: true,
    }),
    txtaComment: element(TextArea, {
      name: 'COMMENT',
      placeholder: 'Leave a comment',
      errorName: 'Comment',
      required: true,
    }),
    footer: element(FormFooter),
  },
  eLayout: [{ name: 'fields', children: ['txtEmail', 'txtaComment'] }, 'footer'],
}) {
  static bindings = bindings<FeedbackForm>({
    subTitle: (me) => me.getProduct()?.displayName,
    footer: { btnSave: (me) => ({ text: 'Send', handler: () => me.send() }) },
  });

  send() {
    const { itemNo } = this.getProduct()!;
    const parameters = {
      originUrl: `products/detail/${itemNo}`,
      itemId: itemNo,
      userComments: this.getTxtaComment()!.getValue(),
      userEmailAddress: this.getTxtEmail()!.getValue(),
    };
    return submit({
      check: this,
      send: () => feedback.submitProduct({ parameters }),
      done: {
        title: 'Feedback Submitted',
        message: user.isUldaUser ? 'Thank you for your feedback' : 'Thank you for chosing Torvek Industries',
      },
      leave: this,
    });
  }
}
