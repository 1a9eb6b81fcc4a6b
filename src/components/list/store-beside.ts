import type { Store } from '../../data/store';
import type { Component } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { MasterNavContainer } from '../navigation';
import { List } from './list';

/** What the list beside a page shows, for the page's action panel to filter and sort; null where it covers the list. */
export function storeBeside(page: Component): Store<any> | null {
  const list = screen.isWide ? page.up(MasterNavContainer)?.getMaster() : null;
  return list instanceof List ? list.getStore() : null;
}
