import { describe, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Component, define } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import {
  MasterNavContainer,
  NavContainer,
  NavigationContainer,
  Wizard,
  WizardContainer,
  type Navigator,
} from '.';

class Page extends define(Component, { type: 'test_page' }) {}
const still = { animate: false };

function bar(of: Navigator) {
  settle();
  const el = of.el.querySelector<HTMLElement>('.titlebar')!;
  const shown = [...el.querySelectorAll<HTMLElement>('.title, .subtitle, button')].map(
    (each) => each.ariaLabel || each.textContent,
  );
  return el.hidden ? null : shown;
}

describe('the title bar', () => {
  test('shows what the visible page asks for, and follows it', () => {
    const stack = mount(NavContainer);
    const first = stack.add(Page, { title: 'Orders' });
    expect(bar(stack)).toEqual(['Orders']);
    first.setShowAction(true);
    first.setSubTitle('GA03');
    expect(bar(stack)).toEqual(['Orders', 'GA03', 'Actions']);
    first.setTitle('');
    first.setSubTitle('');
    expect(bar(stack)).toBeNull();
  });

  test('of the outer stack acts for the stack inside it', async () => {
    const stack = mount(NavContainer);
    const inner = stack.add(NavContainer, { titlebar: false });
    inner.add(Page, { title: 'List' });
    const detail = inner.add(Page, { title: 'Detail', showAction: true });
    await inner.activate(detail);
    expect(bar(stack)).toEqual(['Back', 'Detail']);
    await userEvent.click(page.getByRole('button', { name: 'Back' }));
    await expect.poll(() => bar(stack)).toEqual(['List']);
    await expect.poll(() => detail.isEnded).toBe(true);
  });

  test('fires the action once, on the innermost visible page', async () => {
    const steps = mount(NavigationContainer);
    const stack = steps.add(NavContainer, { titlebar: false, showAction: true });
    const step = stack.add(Page, { title: 'Count' });
    const taps: unknown[] = [];
    step.on('btn_action_tap', (tapped) => taps.push(tapped));
    await userEvent.click(page.getByRole('button', { name: 'Actions' }));
    expect(taps).toEqual([step]);
  });
});

describe('steps', () => {
  const build = () => {
    const steps = mount(NavigationContainer);
    const pages = ['One', 'Two', 'Three'].map((title) => steps.add(Page, { title }));
    return { steps, pages };
  };

  test('are moved through in order, and tell when the end is passed', async () => {
    const { steps, pages } = build();
    const heard: string[] = [];
    for (const event of ['navigate_from_end', 'navigate_from_start'] as const)
      steps.on(event, () => heard.push(event));
    expect([await steps.next(still), await steps.next(still), await steps.next(still)]).toEqual([
      true,
      true,
      false,
    ]);
    expect(steps.activeItem).toBe(pages[2]);
    await steps.resetToFirst(still);
    expect(await steps.previous(still)).toBe(false);
    expect(heard).toEqual(['navigate_from_end', 'navigate_from_start']);
  });

  test('move once for a double tap', async () => {
    const { steps } = build();
    expect(await Promise.all([steps.next(), steps.next()])).toEqual([true, false]);
    expect(steps.activeIndex).toBe(1);
  });

  test.each(['before_navigate', 'before_navigate_from', 'before_navigate_to'] as const)(
    'stay when %s is refused, and so does the hash',
    async (event) => {
      const { steps, pages } = build();
      pages[1]!.setRoute('two');
      const refuse = () => false;
      if (event === 'before_navigate') steps.on(event, refuse);
      else pages[event === 'before_navigate_from' ? 0 : 1]!.on(event, refuse);
      const before = location.hash;
      expect(await steps.next(still)).toBe(false);
      expect([steps.activeIndex, location.hash]).toEqual([0, before]);
    },
  );

  test('inside others move first, unless they keep to themselves', async () => {
    const steps = mount(NavigationContainer);
    const inner = steps.add(NavigationContainer);
    steps.add(Page, { title: 'Last' });
    inner.add(Page, { title: 'A' });
    inner.add(Page, { title: 'B' });
    await inner.next(still);
    await steps.previous(still);
    expect([inner.activeIndex, steps.activeIndex]).toEqual([0, 0]);
    await inner.next(still);
    inner.setAllowParentNav(false);
    await steps.next(still);
    expect([inner.activeIndex, steps.activeIndex]).toEqual([1, 1]);
  });
});

test('a master and its pages: the action belongs to whoever is told to have it', () => {
  const stack = mount(MasterNavContainer, { masterControlsActions: true });
  const master = new Page().configureWith({ title: 'Orders', showAction: true }, null);
  stack.setMaster(master);
  expect(bar(stack)).toEqual(['Orders', 'Actions']);
  const detail = stack.add(Page, { title: 'Order 12' });
  expect(bar(stack)).toEqual(['Order 12', 'Actions']);
  const tapped: unknown[] = [];
  for (const each of [master, detail]) each.on('btn_action_tap', (who) => tapped.push(who));
  stack.handleActionTap();
  expect(tapped).toEqual([master]);
});

describe('wizards', () => {
  test('show where the person stands, keep their steps and end behind the last', async () => {
    const wizard = mount(WizardContainer);
    const pages = ['Address', 'Shipping', 'Review'].map((title) => wizard.add(Page, { title }));
    let ends = 0;
    wizard.on('end_of_wizard', () => ends++);
    await wizard.next(still);
    settle();
    const steps = [...wizard.el.querySelectorAll('.step')].map((step) => step.textContent);
    expect(steps).toEqual(['1', 'Shipping', '3']);
    await wizard.navigateTo(2, still);
    await wizard.navigateTo(0, still);
    await wizard.navigateToPreviousStep();
    expect(wizard.activeItem).toBe(pages[2]);
    await wizard.next(still);
    expect([ends, pages.some((each) => each.isEnded)]).toEqual([1, false]);
  });

  test('whose steps say when they are done', async () => {
    const wizard = mount(Wizard);
    const [first, last] = ['Start', 'End'].map((title) => wizard.add(Page, { title }));
    const heard: string[] = [];
    last!.on('wizard_step_begin', () => heard.push('begin'));
    wizard.on('end_of_wizard', () => heard.push('end'));
    first!.fire('wizard_step_complete');
    await expect.poll(() => heard).toEqual(['begin']);
    last!.fire('wizard_step_complete');
    expect(heard).toEqual(['begin', 'end']);
  });
});
