import { Container, define } from '../component';

/** The dark bar above the pages: the name on the left, stacked buttons on the right. */
export class Toolbar extends define(Container, { type: 'toolbar', settings: { docked: 'top' as const } }) {
  static css = 'toolbar';
}

/** Holds the buttons that finish a page, side by side. */
export class Footer extends define(Container, { type: 'footer', settings: { docked: 'bottom' as const } }) {
  static css = 'footer';
}
