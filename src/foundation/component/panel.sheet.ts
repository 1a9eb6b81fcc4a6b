/*
 * Lists sample screens of one menu panel at its four edges, with 3 entries or with 30 to make it
 * higher than the screen.
 */
import { Button } from '../controls/button';
import type { Specimen } from '../testing/specimen';
import { Container, create, define, Display, element, html, Panel } from './index';

class Heading extends define(Display, { type: 'panel_heading' }) {
  static css = 'titlebar';
  override template(title: string) {
    return html`<h2 class="titles title">${title}</h2>`;
  }
}

/**
 * The title setting gives only the accessible name; the visible heading is an element of its own,
 * so the words stand in both.
 */
class Menu extends define(Panel, {
  type: 'menu_panel',
  settings: { title: 'Cart Actions', count: 3 },
  eConfig: {
    heading: element(Heading, { docked: 'top', data: 'Cart Actions' }),
    actions: element(Container, { cls: 'menu' }),
    footer: element(Container, { docked: 'bottom', cls: 'footer' }),
    btnDone: element(Button, { text: 'Done', kind: 'go' }),
  },
  eLayout: ['heading', 'actions', { name: 'footer', children: ['btnDone'] }],
}) {
  /**
   * The entries are added first, because the inherited step shows a panel that starts open.
   */
  protected override ready() {
    for (let index = 1; index <= this.getCount(); index++)
      this.getActions()!.add(Button, { text: `Attachments ${index}`, kind: 'bare' });
    super.ready();
  }
}

const screen = (title: string, edge: 'left' | 'right' | 'bottom' | 'middle', count = 3): Specimen => ({
  title,
  // A function, so that no panel exists before its screen is asked for.
  screen: () => create(Menu, { edge, count, open: true, scrollable: true }),
});

export default [
  screen('Tray', 'right'),
  screen('Tray on the left', 'left', 30),
  screen('Sheet', 'bottom'),
  screen('Sheet, higher than the screen', 'bottom', 30),
  screen('Dialog', 'middle'),
  screen('Dialog, higher than the screen', 'middle', 30),
];
