/*
 * Times filling the page with ten thousand buttons, once through plain DOM calls and once through
 * the component layer. Before the race each way runs once, and the two must leave identical
 * markup, so that the same result is compared. The components may take up to three times what the
 * hand-written loop took in the same run.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import { Container, create } from '../src/foundation/component';
import { Button } from '../src/foundation/controls/button';
import { race, type Figure } from './bench';

const count = 10_000;
const tapped = () => {};

function byHand() {
  const holder = document.createElement('div');
  holder.className = 'container layout-flow';
  for (let index = 0; index < count; index++) {
    const button = document.createElement('button');
    button.className = 'button go';
    button.type = 'button';
    button.textContent = `Order ${index}`;
    button.onclick = tapped;
    holder.append(button);
  }
  document.body.replaceChildren(holder);
}

function ours() {
  const holder = create(Container);
  for (let index = 0; index < count; index++)
    holder.add(Button, { text: `Order ${index}`, kind: 'go', handler: tapped });
  document.body.replaceChildren(holder.el);
  // Handed back rather than called here, so that race ends the holder after it has read the clock.
  return () => holder.end();
}

export function run(): Figure[] {
  byHand();
  const markup = document.body.innerHTML;
  const end = ours();
  if (document.body.innerHTML !== markup) throw new Error('The markup differs');
  end();
  const times = race({ byHand, ours });
  return [
    { name: `${count} buttons by hand`, value: times.byHand, unit: ' ms' },
    { name: `${count} buttons`, value: times.ours, limit: times.byHand * 3, unit: ' ms' },
  ];
}
