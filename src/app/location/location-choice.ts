/*
 * Shows the selector of locations and takes it away again. The latest one is kept for the module
 * in `selector`, so a second request while it lives closes it. A chosen location goes to the
 * session first.
 */
import { create, Panel } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { pages } from '../../components/pages';
import { signIn } from '../../data/session/current';
import type { RollupNode } from '../../data/session/rollup-node';
import { LocationSelector } from './location-selector';

let selector: LocationSelector | null = null;

/** Lets staff choose their location, over the tabs on a phone, beside the page on a tablet; or closes that again. */
export async function toggleLocationChoice() {
  if (selector && !selector.isEnded) return close();
  selector = create(LocationSelector);
  selector.on('btn_cancel_tap', () => void close());
  selector.on('location_selected', (_selector, node) => void choose(node));
  return screen.isPhone ? pages.cover(selector, 'down') : float(selector);
}

function float(inside: LocationSelector) {
  const panel = create(Panel, {
    edge: 'right',
    layout: 'fit',
    title: 'Locations',
    cls: 'location-container',
    destroyOnHide: true,
  });
  panel.insert(inside);
  panel.show();
}

async function choose(node: RollupNode) {
  // A change that doesn't succeed leaves the selector open for another choice.
  if ((await signIn.location.changeUserLocation(node)).success) await close();
}

async function close() {
  // The parent, not the present size of the screen, tells how the selector was shown and so how it
  // has to leave.
  const { parent } = selector ?? {};
  if (parent instanceof Panel) parent.hide();
  else await pages.goBackToTabs();
}
