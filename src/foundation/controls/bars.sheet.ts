/*
 * Puts together samples of the bars, at rest and with overlong texts, as one exported list.
 * Components go through specimen with their settings at rest and what each further state changes;
 * plain markup gives its states as functions that draw it. The toolbar, the footer and the title
 * bar get made-up contents here, as they show little by themselves.
 */
import { html } from '../template';
import { Display, define, element } from '../component';
import { specimen, type Specimen } from '../testing/specimen';
import { Footer, Toolbar } from './bars';
import { Button } from './button';
import { icon, logo, picture } from './icon';
import { Notice } from './notice';
import { OptionBar } from './option-bar';

/**
 * The toolbar's eConfig takes elements of components, so the bare template of the logo needs one
 * around it.
 */
class Logo extends define(Display, { type: 'sheet_logo' }) {
  override template() {
    return logo();
  }
}

const Bar = define(Toolbar, {
  type: 'sheet_toolbar',
  eConfig: {
    logo: element(Logo),
    place: element(Button, { text: 'LOCATIONS', icon: 'map-marker-alt', kind: 'stacked' }),
    account: element(Button, { text: 'SIGN IN', icon: 'user', kind: 'stacked', badge: 2 }),
  },
});

const Buttons = define(Footer, {
  type: 'sheet_footer',
  eConfig: {
    quote: element(Button, { text: 'Quote' }),
    order: element(Button, { text: 'Order', kind: 'go' }),
  },
});

/**
 * Answers a function instead of markup, because a state in the list below is something to call
 * when it is drawn.
 */
const titleBar = (title: string) => () =>
  html`<div class="titlebar">
    <button class="button bare" aria-label="Back">${icon('angle-left')}</button>
    <div class="titles">
      <h1 class="title">${title}</h1>
      <div class="subtitle">OCN: 4471820</div>
    </div>
    <button class="button bare" aria-label="Actions">${icon('ellipsis-v')}</button>
  </div>`;

/**
 * Text and value are the same, so the value 'MTD' below chooses the middle one.
 */
const spans = ['Daily', 'MTD', 'YTD'].map((text) => ({ text, value: text }));
const long = 'Larkfield Paper and Packaging Company of Ridgeport, Second Drying Section';

const sheet: Specimen[] = [
  specimen('Toolbar', Bar, {}, {}, true),
  {
    title: 'Title bar',
    states: { rest: titleBar('Larkfield Paper Co'), long: titleBar(long) },
    isWide: true,
  },
  specimen(
    'Options',
    OptionBar,
    { options: spans, value: 'MTD' },
    { long: { options: [...spans, { text: 'Conversion Rate', value: 1 }] } },
    true,
  ),
  specimen('Footer', Buttons, {}, { long: { quote: { text: 'Save and Send the Quote Later' } } }, true),
  specimen('Notice', Notice, { text: 'ON ORDER: 24' }, { long: { text: long } }, true),
  {
    title: 'In place of pictures',
    states: { rest: () => html`${picture('mark')} ${picture('mark', 'big')}` },
  },
];
export default sheet;
