import { Component, create, type Given, type Kind } from '../../foundation/component';
import type { Specimen } from '../../foundation/testing/specimen';
import { MasterNavContainer, NavContainer, Wizard, WizardContainer, type Navigator } from '.';

const steps = ['Shipping Address', 'Shipping Options', 'Payment Info', 'Review'];

/** A page on top of another one, so that there is a way back. */
function stack(given: Given<Component['$settings']>) {
  const made = create(NavContainer);
  made.add(Component, { title: 'Open Orders' });
  void made.activate(made.add(Component, given));
  return made;
}

function onStep<T extends Navigator>(kind: Kind<T>, index: number, given: Given<T['$settings']> = {}) {
  const made = create(kind, given);
  const pages = steps.map((title) => made.add(Component, { title }));
  void made.activate(pages[index]!);
  return made;
}

function master() {
  const made = create(MasterNavContainer, { height: 200 });
  made.setMaster(create(Component, { title: 'Larkfield Paper Co', cls: 'empty' }));
  made.getMaster()!.el.textContent = 'Lines';
  const page = made.add(Component, {
    title: 'Larkfield Paper Co',
    subTitle: 'OCN: 4471820',
    showAction: true,
  });
  page.el.textContent = 'Line 2';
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
      rest: () => onStep(WizardContainer, 1),
      pressed: () => onStep(WizardContainer, 2, { header: { allowNavigation: true } }),
    },
  },
  {
    title: 'Steps that say themselves when they are done',
    isWide: true,
    states: { rest: () => onStep(Wizard, 2, { title: 'Order Checkout', subTitle: '2 Products' }) },
  },
  { title: 'A list beside its pages', isWide: true, states: { rest: master } },
] satisfies Specimen[];
