/*
 * Supplies what the routes in index.ts open, once their dynamic import has loaded this module.
 * Most functions wrap the creation of a page in `toggled`, so the component is made inside a
 * callback and its values are read then. Texts and feedback are paired with the information menu,
 * the three contact pages with the menu of contact ways. The remaining functions return a tab
 * change, a move to another address or a hash, or ask before they clear something.
 */
import { touchId } from '../data/local/touch-id';
import { notice } from '../data/request/notice';
import { user } from '../data/session/current';
import { Navigator, toggled } from '../components/navigation';
import { pages } from '../components/pages';
import { create, element } from '../foundation/component';
import { screen } from '../foundation/screen';
import { CommentPage, QuotePage } from './contact/contact-forms';
import { Comment, RequestQuote, sender } from './contact/contact-message';
import { ContactView } from './contact/contact-view';
import { ContactUs } from './contact/contact-us';
import { Feedback } from './feedback/feedback-page';
import { entries } from './menu/entries';
import { Information } from './menu/information';
import { InformationView } from './menu/information-view';
import { goToAbout } from './links';
import { CompanyText } from './texts/company-text';
import { webCatalogue } from './settings';
import { type TextName, texts } from './texts/texts';

const beside = element(InformationView);
const besideWays = element(ContactView);

/** Guests and customers have it on their last tab. */
export function informationPage() {
  // Ulda users get the menu as a page of its own; for everybody else it is the first page of the
  // More tab. The screen is asked within the callback, when the page is made.
  if (user.isUldaUser) return toggled(() => (screen.isPhone ? create(Information) : create(InformationView)));
  return async () => {
    const tab = await pages.showTab('more_tab_panel');
    // Returns the tab to its menu if an earlier page is still open there. A tab that isn't a
    // Navigator is only shown.
    if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true });
  };
}

export const textPage = (text: TextName, section = '') =>
  toggled(() => create(CompanyText, { text, section, beside }));

export const feedbackPage = () => toggled(() => create(Feedback, { beside }));

export const contactPage = () => toggled(() => create(ContactUs, { beside: besideWays }));

/**
 * Each opening makes a new message, so nothing typed earlier comes back, unlike the feedback
 * draft. Without a known sender it starts from an empty object.
 */
export const commentPage = () =>
  toggled(() => create(CommentPage, { beside: besideWays, form: { value: new Comment(sender() ?? {}) } }));

export const quotePage = () =>
  toggled(() => create(QuotePage, { beside: besideWays, form: { value: new RequestQuote(sender() ?? {}) } }));

/** The hash of what the menu leads to, or of one of the company's texts. */
export function categoryPage(category: string) {
  // Has to come before the lookup, since it leaves for another address instead of naming a hash.
  if (category === 'desktop') return () => location.assign(webCatalogue);
  // "ccpa" counts through `texts` although the menu has no such entry. `Object.hasOwn` keeps
  // inherited names such as "toString" out, and an entry without a route gives undefined, which
  // equals no category. Whatever is unknown ends at the About text.
  const isKnown =
    Object.hasOwn(texts, category) || entries.some(({ route }) => route?.(entries) === category);
  return isKnown ? category : goToAbout.hash();
}

const question = { title: 'Notice', message: 'Are you sure you want to reset your Touch ID settings?' };

/**
 * The cache is cleared only after a yes; any other answer changes nothing.
 */
export async function resetFingerprints() {
  if (await notice.confirm(question)) await touchId.clearCache();
}
