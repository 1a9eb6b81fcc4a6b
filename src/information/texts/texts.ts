import about from '../../resources/pages/about.html?raw';
import ccpa from '../../resources/pages/ccpa.html?raw';
import legal from '../../resources/pages/legal.html?raw';
import privacy from '../../resources/pages/privacy.html?raw';
import terms from '../../resources/pages/terms.html?raw';

/** What the company tells everybody in texts of its own: under which title, and how a reader is counted. */
export const texts = {
  about: { title: 'About Torvek Industries', visit: 'Information/About', markup: about },
  terms: { title: 'Terms & Conditions', visit: 'Information/Terms And Conditions', markup: terms },
  privacy: { title: 'Privacy Policy', visit: 'Information/Privacy Policy', markup: privacy },
  legal: { title: 'Legal Notices', visit: 'Information/Legal', markup: legal },
  ccpa: { title: 'CCPA', visit: 'Information/CCPA', markup: ccpa },
} as const;

export type TextName = keyof typeof texts;
