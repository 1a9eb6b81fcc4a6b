import { link } from '../foundation/router';

/** The alerts of a location, or of one customer there; without one, those of the person's own location. */
export const goToAlerts = link('alerts/list/:tqLoc?/:partnerId?');
export const goToAlert = link('alerts/detail/:id');

/** The rules that raise alerts, at the location where the person is. */
export const goToRules = link('alerts/management');
export const goToRule = link('alerts/edit/:id');
/** A new rule, in more steps for the type "advanced"; with an id it begins as a copy of that one. */
export const goToCreateRule = link('alerts/create/:type?/:id?');
