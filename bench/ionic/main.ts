/*
 * Draws a list page from Ionic's web components, as the peer that bench/first-screen.bench.ts
 * opens and times. The library is set up first, then the elements are registered, and last the
 * whole markup goes into the body at once. That benchmark waits for a label directly inside a
 * hydrated `ion-item`, so the rows have to keep this nesting.
 */
import '@ionic/core/css/core.css';
import '@ionic/core/css/normalize.css';
import '@ionic/core/css/structure.css';
import '@ionic/core/css/typography.css';
import { initialize } from '@ionic/core/components';
import { defineCustomElement as app } from '@ionic/core/components/ion-app.js';
import { defineCustomElement as content } from '@ionic/core/components/ion-content.js';
import { defineCustomElement as footer } from '@ionic/core/components/ion-footer.js';
import { defineCustomElement as header } from '@ionic/core/components/ion-header.js';
import { defineCustomElement as item } from '@ionic/core/components/ion-item.js';
import { defineCustomElement as label } from '@ionic/core/components/ion-label.js';
import { defineCustomElement as list } from '@ionic/core/components/ion-list.js';
import { defineCustomElement as tabBar } from '@ionic/core/components/ion-tab-bar.js';
import { defineCustomElement as tabButton } from '@ionic/core/components/ion-tab-button.js';
import { defineCustomElement as title } from '@ionic/core/components/ion-title.js';
import { defineCustomElement as toolbar } from '@ionic/core/components/ion-toolbar.js';

// A page as small as such a page can be: title bar, thirty rows, five tabs.
initialize();
// An element added to the markup below has to be imported and listed here as well: a tag that
// nothing registers stays without behaviour.
for (const define of [app, content, footer, header, item, label, list, tabBar, tabButton, title, toolbar])
  define();

const tabs = ['Home', 'Search', 'Cart', 'Order', 'More'];
const rows = Array.from({ length: 30 }, (_, index) => `Category ${index + 1}`);
// The value of `selected-tab` has to equal the `tab` of one of the buttons, here the first.
document.body.innerHTML = `<ion-app>
  <ion-header><ion-toolbar><ion-title>Products</ion-title></ion-toolbar></ion-header>
  <ion-content><ion-list>
    ${rows.map((name) => `<ion-item button><ion-label>${name}</ion-label></ion-item>`).join('')}
  </ion-list></ion-content>
  <ion-footer><ion-tab-bar selected-tab="Home">
    ${tabs.map((name) => `<ion-tab-button tab="${name}"><ion-label>${name}</ion-label></ion-tab-button>`).join('')}
  </ion-tab-bar></ion-footer>
</ion-app>`;
