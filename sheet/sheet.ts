/*
 * Draws a page of specimens, each component in a row of its possible states. The address decides
 * what is shown: everything, the sheets of one file, or a single screen alone. Screens appear on
 * the page as frames that load this same page again with the file and title in the address.
 */
import { html, render, type TemplateResult } from 'lit-html';
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import './sheet.css';
import { Component } from '../src/foundation/component';
import type { Specimen, State } from '../src/foundation/testing/specimen';

/**
 * Each value is a function that loads its sheet on demand, so a file that is filtered out below is
 * not loaded.
 */
const files = import.meta.glob<Specimen[]>('../src/**/*.sheet.ts', { import: 'default' });
/**
 * For example, ../src/activities/count.sheet.ts becomes count.
 */
const nameOf = (path: string) => path.replace(/^.*\/(.+)\.sheet\.ts$/, '$1');

const states: readonly State[] = ['rest', 'pressed', 'focused', 'disabled', 'wrong', 'busy', 'empty', 'long'];
const pressable = '.button, .tab, .option, .header, .row, .key, .day';
const focusable = `.box, ${pressable}, input`;

function put(shown: Component | TemplateResult, into: HTMLElement) {
  if (shown instanceof Component) into.append(shown.el);
  else render(shown, into);
}

/** One state of a component; null where it has none. */
function cell({ states: shown = {} }: Specimen, state: State): HTMLElement | null {
  const isTouched = state === 'pressed' || state === 'focused';
  // Pressed and focused fall back on the resting specimen; any other state must be given by the
  // specimen itself.
  const show = shown[state] ?? (isTouched ? shown.rest : undefined);
  if (!show) return null;
  const made = document.createElement('div');
  put(show(), made);
  if (isTouched && !shown[state]) {
    // Only a borrowed resting specimen gets the class, on its first matching control. Without such
    // a control there is nothing to show, and the cell is dropped.
    const control = made.querySelector(state === 'pressed' ? pressable : focusable);
    if (!control) return null;
    control.classList.add(state);
  }
  return made;
}

function section(specimen: Specimen, file: string) {
  const { title, isWide, screen } = specimen;
  if (screen) {
    // URLSearchParams escapes the title, which show() later compares with the decoded text.
    const address = `?${new URLSearchParams({ file, screen: title })}`;
    return html`<figure>
      <figcaption>${title}</figcaption>
      <iframe src=${address}></iframe>
    </figure>`;
  }
  const cells = states.map((state) => [state, cell(specimen, state)] as const).filter(([, made]) => made);
  return html`<section>
    <h2>${title}</h2>
    <div class="states ${isWide ? 'wide' : ''}">
      ${cells.map(([state, made]) => html`<div><small>${state}</small>${made}</div>`)}
    </div>
  </section>`;
}

const query = new URLSearchParams(location.search);
if (query.has('large')) document.documentElement.style.fontSize = '130%';

async function show() {
  const wanted = query.get('file');
  const found = Object.entries(files).filter(([path]) => !wanted || nameOf(path) === wanted);
  const screen = query.get('screen');
  // Inside a frame the screen takes over the page, and no sheet is rendered.
  if (screen) {
    const specimens = await found[0]![1]();
    await specimens.find(({ title }) => title === screen)!.screen!();
    return;
  }
  const sheets = await Promise.all(
    found.map(async ([path, load]) => (await load()).map((specimen) => section(specimen, nameOf(path)))),
  );
  render(html`<main class="specimens">${sheets}</main>`, document.body);
}

Object.assign(window, { sheets: Object.keys(files).map(nameOf) });
void show();
