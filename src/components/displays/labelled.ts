import { html, nothing, type Content } from '../../foundation/component';

/** A label and its value; null leaves the line out, an empty text doesn't. */
export type Labelled = readonly [label: string, value: Content | number | null | undefined];

const isShown = ([, value]: Labelled) => value !== null && value !== undefined && value !== nothing;

const pairs = (rows: readonly Labelled[]) =>
  rows.filter(isShown).map(
    ([label, value]) =>
      html`<dt>${label}</dt>
        <dd>${value}</dd>`,
  );

/** Each label in a box with its value; whoever places them gives the list around them. */
export const boxes = (rows: readonly Labelled[]) =>
  rows.filter(isShown).map(
    ([label, value]) =>
      html`<div>
        <dt>${label}</dt>
        <dd>${value}</dd>
      </div>`,
  );

/** "By: Ann"; nothing without a value. */
export const labelled = (label: string, text: string | null | undefined) => (text ? `${label}: ${text}` : '');

/** Labels on the left, values beside them. */
export const facts = (rows: readonly Labelled[]) => html`<dl class="facts">${pairs(rows)}</dl>`;

/** The same in two even columns with stripes, for long lists. */
export const specs = (rows: readonly Labelled[]) => html`<dl class="specs striped">${boxes(rows)}</dl>`;

/** Numbers that are compared with the goods. */
export const plate = (rows: readonly Labelled[]) => html`<dl class="plate">${boxes(rows)}</dl>`;

/** A part of a data sheet under its heading; nothing without content. */
export const section = (heading: string, content: Content | null) =>
  content === null || content === nothing
    ? nothing
    : html`<section class="section">
        <h3 class="heading">${heading}</h3>
        ${content}
      </section>`;
