/*
 * Shows the failure text and its Retry button from two settings; `retry` must be set before
 * anybody presses it.
 */
import { define, Display } from '../../foundation/component';
import { couldNotLoad } from './failure';

/** Stands in place of what didn't come. */
export class NotLoaded extends define(Display, {
  type: 'display_not_loaded',
  settings: { what: '', retry: null as (() => Promise<unknown>) | null },
}) {
  static css = 'waiting';

  override template() {
    return couldNotLoad(this.getWhat(), this.getRetry()!);
  }
}
