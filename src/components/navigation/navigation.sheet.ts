/*
 * Builds sample screens for a title bar, a wizard and a list with pages beside it, and exports
 * them as specimens with named states. A state is a function, so its components are created only
 * when it is called. The helpers add pages to a new container and start showing one without
 * waiting for the move to end.
 */
import {
  bindings,
  Component,
  create,
  define,
  element,
  html,
  type Given,
  type Kind,
} from '../../foundation/component';
import type { Specimen } from '../../foundation/testing/specimen';
import { record, text } from '../../data/record';
import { Store } from '../../data/store';
import { List } from '../list/list';
import { MasterNavContainer, NavContainer, Wizard, type Navigator } from '.';

const steps = ['Shipping Address', 'Shipping Options', 'Payment Info', 'Review'];

/** A page on top of another one, so that there is a way back. */
function stack(given: Given<Component['$settings']>) {
  const made = create(NavContainer);
  made.add(Component, { title: 'Open Orders' });
  // The second page stands at index 1, and hasWayBack needs an index above 0.
  void made.activate(made.add(Component, given));
  return made;
}

function onStep<T extends Navigator>(kind: Kind<T>, index: number, given: Given<T['$settings']> = {}) {
  const made = create(kind, given);
  const pages = steps.map((title) => made.add(Component, { title }));
  // The index must lie between 0 and 3, since the assertion only silences the compiler: 2 shows
  // 'Payment Info'.
  void made.activate(pages[index]!);
  return made;
}

const Line = record('sheet_line', { no: text(), name: text() });
type Line = InstanceType<typeof Line>;
const lines = ['Ball Bearing 6205-2RS', 'Shaft Seal 25x52x7', 'Motor 5HP 1750RPM 184T'];

class Lines extends define(List<Line>, { type: 'sheet_lines', settings: { title: 'Order Lines' } }) {
  protected override row({ no, name }: Line) {
    return html`<span class="main"
      ><span class="name">${name}</span><span class="small">Line ${no}</span></span
    >`;
  }
}

class OrderLines extends define(MasterNavContainer, {
  type: 'sheet_order_lines',
  eConfig: { master: element(Lines) },
}) {
  static bindings = bindings<OrderLines>({
    master: { marked: (me) => (me.pages.length ? ({ no }) => no === me.getSubTitle().at(-1) : null) },
  });
}

/** Folded on the smaller pictures. */
function orderLines(no?: string) {
  // Numbers are strings counted from 1, so the lookup below takes 1 off again: '2' finds index 1,
  // the shaft seal.
  const data = lines.map((name, at) => ({ no: `${at + 1}`, name }));
  const made = create(OrderLines, { height: 280, master: { store: new Store({ model: Line, data }) } });
  if (no) {
    const page = create(Component, { title: 'Larkfield Paper Co', subTitle: `Line ${no}`, showAction: true });
    page.el.className = 'paper empty';
    page.el.textContent = lines[Number(no) - 1]!;
    void made.addItem(page);
  }
  return made;
}

const long = 'Larkfield Paper and Packaging Company of Ridgeport, Second Drying Section';

export default [
  {
    title: 'Title bar',
    isWide: true,
    states: {
      rest: () => stack({ title: 'Search Results', subTitle: '25 mm bore', showAction: true }),
      long: () => stack({ title: long, subTitle: 'OCN: 4471820', showAction: true }),
      empty: () => stack({ title: 'Information', hideBack: true }),
    },
  },
  {
    title: 'Steps',
    isWide: true,
    states: {
      rest: () => onStep(Wizard, 2, { title: 'Order Checkout', subTitle: '2 Products' }),
    },
  },
  {
    title: 'A list beside its pages',
    isWide: true,
    states: { rest: () => orderLines('2'), empty: () => orderLines() },
  },
] satisfies Specimen[];
