import type { Component, Content } from '../../foundation/component';
import { ask } from '../../foundation/controls';

/** Explains something above the page, which waits until it has been read. A component ends with it. */
export async function showInfoPanel(title: string, body: Component | Exclude<Content, string | symbol>) {
  await ask({ title, body: () => body, answers: [{ text: 'Ok', value: true, kind: 'steel' }] });
}
