/*
 * Registers three components and the routes of the information, contact and branch pages without
 * loading their code. Components and pages are reached through dynamic imports that run when they
 * are asked for; from their modules only types are imported here, and turning one of those into a
 * plain import would pull its code into the start. A `page` callback loads the module and then
 * yields what is to be opened, usually a function.
 */
import { user } from '../data/session/current';
import { register } from '../foundation/component';
import { route, router } from '../foundation/router';
import type { Searched } from './branches/lists';
import type { Shake } from './feedback/shake';
import {
  goToAbout,
  goToCcpa,
  goToContact,
  goToContactForm,
  goToFeedback,
  goToInformation,
  goToLegal,
  goToLocations,
  goToNearBranches,
  goToPrivacy,
  goToQuoteForm,
  goToStateBranches,
  goToStates,
  goToTerms,
  resetFingerprints,
} from './links';
import type { Information } from './menu/information';
import type { InformationView } from './menu/information-view';

register('information', async () => (await import('./menu/information')).Information);
register('informationlistcontainer', async () => (await import('./menu/information-view')).InformationView);
register('shake', async () => (await import('./feedback/shake')).Shake);

/**
 * Ties the registered names to their classes for the type checker. The keys have to match the
 * names passed to `register` above, and nothing compares the two at run time.
 */
declare module '../foundation/component/registry' {
  interface Types {
    information: Information;
    informationlistcontainer: InformationView;
    shake: Shake;
  }
}

/**
 * Calling this for every route costs little: a module is evaluated once, and later imports give
 * the same instance.
 */
const load = () => import('./open-page');
const loadBranches = () => import('./branches/open-locator');

/**
 * Serves both the search by postal code and the list of a state. `branch` is taken out and
 * everything else is the search: code 1, zip 30318 and a branch become `{ code, zip }` and, apart
 * from it, the branch, which may be undefined.
 */
async function branchesPage({ branch, ...searched }: Searched & { readonly branch?: string }) {
  const { openBranches } = await loadBranches();
  return () => openBranches(searched, branch);
}

router.add(
  route(goToInformation, { page: async () => (await load()).informationPage() }),
  route(goToAbout, { page: async () => (await load()).textPage('about') }),
  route(goToTerms, { page: async () => (await load()).textPage('terms') }),
  route(goToPrivacy, { page: async ({ section }) => (await load()).textPage('privacy', section) }),
  route(goToLegal, { page: async () => (await load()).textPage('legal') }),
  route(goToCcpa, { page: async () => (await load()).textPage('ccpa') }),
  route(goToFeedback, { page: async () => (await load()).feedbackPage() }),
  route(goToContact, { page: async () => (await load()).contactPage() }),
  route(goToContactForm, { page: async () => (await load()).commentPage() }),
  route(goToQuoteForm, { page: async () => (await load()).quotePage() }),
  route(goToLocations, { page: async () => (await loadBranches()).toggleLocator }),
  route('locations/main', { page: async () => (await loadBranches()).newSearch }),
  route(goToStates, {
    page: async ({ code }) => {
      const { openStates } = await loadBranches();
      // Hands back a function, as the neighbouring routes do, so the module is loaded first and
      // the list opens when the router calls it.
      return () => openStates(code);
    },
  }),
  route(goToNearBranches, { page: branchesPage }),
  route(goToStateBranches, { page: branchesPage }),
  route(resetFingerprints, { page: async () => (await load()).resetFingerprints }),
  /** Older forms of links, which named the page beside the menu. */
  route('information/:category', { page: async ({ category }) => (await load()).categoryPage(category) }),
  route('information/account/:category', {
    // Only this older form asks for a customer's sign-in; the category is then resolved just as in
    // the route above.
    before: () => user.isTqComUser,
    page: async ({ category }) => (await load()).categoryPage(category),
  }),
);
