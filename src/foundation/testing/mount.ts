import { create, type Component, type Given, type Kind } from '../component';

const mounted: Component[] = [];

/** Shows a component on the test page; it ends with the test. */
export const mount = <T extends Component>(kind: Kind<T>, given: Given<T['$settings']> = {}): T =>
  show(create(kind, given));

/** The same for one that something else has made. */
export function show<T extends Component>(made: T): T {
  mounted.push(made);
  if (!made.isFloated) document.body.append(made.el);
  return made;
}

export function endMounted() {
  for (const each of mounted.splice(0).reverse()) each.end();
}
