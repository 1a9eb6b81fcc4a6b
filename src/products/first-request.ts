import { sendWith } from '../data/request/transport';
import { rootTaxonomy } from './root-taxonomy';

declare global {
  interface Window {
    /** What `index.html` has asked for before the application came. */
    readonly asked?: { readonly url: string; readonly reply: Promise<Response> };
  }
}

// Nearly everybody begins on the first categories: they are asked for while the rest of the application starts.
const { asked } = window;
const goOn = sendWith((url, init) => (url === asked?.url ? asked.reply : fetch(url, init)));
rootTaxonomy.prepare();
goOn();
