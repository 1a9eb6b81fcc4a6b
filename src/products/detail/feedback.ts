import { create, define, html } from '../../foundation/component';
import { router } from '../../foundation/router';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';

export class Feedback extends define(ProductSection, { type: 'products_widget_feedback' }) {
  static css = 'form';

  async #makeForm(product: Product) {
    const { FeedbackForm } = await import('./feedback-form');
    return create(FeedbackForm, { product });
  }

  protected override show(product: Product) {
    return html`<p>How can we make our product content better?</p>
      <button type="button" class="button" @click=${() => router.open(this, () => this.#makeForm(product))}>
        Leave Feedback
      </button>`;
  }
}
