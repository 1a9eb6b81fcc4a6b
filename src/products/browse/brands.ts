import { bindings, Container, define, element, named, preload } from '../../foundation/component';
import { whenIdle } from '../../foundation/idle';
import { Waiting } from '../../components/displays/waiting';
import type { Store } from '../../data/store';
import type { Manufacturer } from '../records/manufacturer';

/** Holds the list of brands, which comes when somebody looks for it: the first screen does without its code. */
export class Brands extends define(Container, {
  type: 'products_brands',
  settings: { layout: 'fit' as const, store: null as Store<Manufacturer> | null },
  eConfig: { disWaiting: element(Waiting), list: named('products_list_manufacturers') },
  eLayout: ['disWaiting', 'list'],
}) {
  static bindings = bindings<Brands>({
    disWaiting: (me) => me.wasSeen && !me.getList(),
    list: { when: (me) => me.wasSeen, store: (me) => me.getStore() },
  });

  protected override ready() {
    super.ready();
    void whenIdle().then(() => preload('products_list_manufacturers'));
  }
}
