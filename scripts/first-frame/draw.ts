import './browser';
import { create, register } from '../../src/foundation/component';
import { onBindingError } from '../../src/foundation/reactive';
import { session } from '../../src/data/session/current';
import { Guest } from '../../src/data/session/user-records';
import { TqMain } from '../../src/app/main/main-view';

onBindingError((error) => {
  console.error(error);
  process.exit(1);
});
// What is drawn waits for it.
register('products_page_taxonomy', () => new Promise(() => {}));
session.user.setUserData(new Guest());
const main = create(TqMain);
// Bindings follow in a later step, and what stands in for the page after that.
for (let step = 0; step < 2; step++) await new Promise((settled) => setTimeout(settled));

const leadsTo = (el: Element | undefined, hash: string | null) => el?.setAttribute('data-hash', hash ?? '');
const tabs = main.el.querySelectorAll('.tabbar > .tab');
main.getTabPanel()!.tabs.forEach((tab, index) => leadsTo(tabs[index], tab.getRoute()));
leadsTo(main.getMainToolbar()?.getBtnLoc()?.el, 'locations');
leadsTo(main.getMainToolbar()?.getBtnSign()?.el, 'login');

process.stdout.write(main.el.outerHTML.replaceAll(/<!--.*?-->/g, ''), () => process.exit());
