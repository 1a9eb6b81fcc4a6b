/*
 * Invites people to comment on a product's content, with a button that opens the feedback form.
 */
import { create, define, html } from '../../foundation/component';
import { pages } from '../../components/pages';
import type { Product } from '../records/product';
import { FeedbackForm } from './feedback-form';
import { ProductSection } from './product-section';

export class Feedback extends define(ProductSection, { type: 'products_widget_feedback' }) {
  static css = 'form';

  protected override show(product: Product) {
    // The form is created on the click, so each click adds a new one, for the product of this
    // rendering.
    const openForm = () => pages.addItemToTab(create(FeedbackForm, { product }));
    return html`<p>How can we make our product content better?</p>
      <button type="button" class="button" @click=${openForm}>Leave Feedback</button>`;
  }
}
