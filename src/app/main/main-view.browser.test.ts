import { expect, test } from 'vitest';
import { Container, create } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { TqMain } from './main-view';

test('a page that comes late opens where it was asked for, not over another tab', async () => {
  const main = mount(TqMain);
  await main.showTab('home_tab_panel');
  let come!: (page: Container) => void;
  const opening = main.addItemToTab(new Promise<Container>((resolve) => (come = resolve)), false);
  const late = create(Container, { title: 'Late' });
  await main.showTab('more_tab_panel');
  come(late);
  await opening;
  expect(late.isEnded).toBe(true);
});
