import { link } from '../foundation/router';

/** The alerts of a location, or of one customer there; without one, those of the person's own location. */
export const goToAlerts = link('alerts/list/:tqLoc?/:partnerId?');
export const goToAlert = link('alerts/detail/:id');
/** The rule that raises alerts. */
export const goToRule = link('alerts/edit/:id');
