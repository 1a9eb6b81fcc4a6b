import './browser';
import { create } from '../../src/foundation/component';
import { onBindingError } from '../../src/foundation/reactive';
import { session } from '../../src/data/session/current';
import { sendWith } from '../../src/data/request/transport';
import { Guest } from '../../src/data/session/user-records';
import { TqMain } from '../../src/app/main/main-view';
import '../../src/products/first-page';

onBindingError((error) => {
  console.error(error);
  process.exit(1);
});
// One category stands for all: the page repeats it for each that the server tells.
sendWith(async () => Response.json({ taxonomyList: [{}], manufacturerList: [{}] }));
session.user.setUserData(new Guest());
const main = create(TqMain);
// The page is drawn step by step, and so is what it shows of the reply.
for (let step = 0; step < 20; step++) await new Promise((settled) => setTimeout(settled));

const leadsTo = (el: Element | undefined, hash: string | null) => el?.setAttribute('data-hash', hash ?? '');
const tabs = main.el.querySelectorAll('.tabbar > .tab');
main.getTabPanel()!.tabs.forEach((tab, index) => leadsTo(tabs[index], tab.getRoute()));
leadsTo(main.getMainToolbar()?.getBtnLoc()?.el, 'locations');
leadsTo(main.getMainToolbar()?.getBtnSign()?.el, 'login');

process.stdout.write(main.el.outerHTML.replaceAll(/<!--.*?-->|<img[^>]*>/g, ''), () => process.exit());
