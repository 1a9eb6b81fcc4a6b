/*
 * Renders one template into the same holder, first with a condition that is false, then with one
 * that is true.
 */
import { render } from 'lit-html';
import { expect, test } from 'vitest';
import { html } from './template';

test('a condition that does not hold prints nothing, and stays the value of an attribute', () => {
  const draw = (isNew: boolean, none?: null) => html`
    <p class="row ${isNew && 'new'}" aria-expanded=${isNew} ?hidden=${isNew}>
      ${isNew && 'New'}${[isNew && 'Hot', 'Pump']}${none}${0}
    </p>
  `;
  const holder = document.createElement('div');
  const shown = (isNew: boolean) => {
    render(draw(isNew), holder);
    const { className, ariaExpanded, hidden, textContent } = holder.querySelector('p')!;
    return [className.trim(), ariaExpanded, hidden, textContent.trim()];
  };
  // False turns into an empty string inside the class, but stays where the attribute's whole value
  // is bound. Zero is printed, since only false is replaced.
  expect(shown(false)).toEqual(['row', 'false', false, 'Pump0']);
  expect(shown(true)).toEqual(['row new', 'true', true, 'NewHotPump0']);
});
