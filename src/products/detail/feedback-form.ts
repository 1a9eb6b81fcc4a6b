import { define, Display } from '../../foundation/component';
import type { Product } from '../records/product';
export class FeedbackForm extends define(Display, {
  type: 'products_form_feedback',
  settings: { product: null as Product | null },
}) {}
