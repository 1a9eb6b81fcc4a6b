import type { TemplateResult } from 'lit-html';
import { html } from '../template';
import { firstIcons } from '../../resources/first-icons';
import type { icons } from '../../resources/icons';
import { pictures } from '../../resources/pictures';
import { untilFetched } from '../until-fetched';

export type IconName = keyof typeof firstIcons | keyof typeof icons;
export type PictureName = keyof typeof pictures;

const sources = new Map<string, string>(Object.entries(firstIcons));
let others: Promise<unknown> | null = null;

/** Fetches the icons that the first screen does without, in one piece; the first one asked for does so too. */
export function loadIcons() {
  others ??= untilFetched(
    () => import('../../resources/icons'),
    () => true,
  ).then((each) => {
    for (const [name, source] of Object.entries(each!.icons)) sources.set(name, source);
  });
  return others;
}

const templates = new Map<string, TemplateResult>();
const elements = new Map<string, SVGElement>();

/** Our own drawing as a template: the page parses it once and copies it from then on. */
function drawn(source: string, cls: string): TemplateResult {
  const markup = source.trim().replace('<svg ', `<svg class="${cls}" aria-hidden="true" `);
  let template = templates.get(markup);
  if (!template) {
    template = html(Object.assign([markup], { raw: [markup] }));
    templates.set(markup, template);
  }
  return template;
}

/** Keeps the room of an icon that is on its way. */
const blank = '<svg></svg>';

/** An icon for a template; it takes the colour and size of the text around it. */
export function icon(name: IconName): TemplateResult {
  const source = sources.get(name);
  return source ? drawn(source, 'icon') : html`${iconElement(name)}`;
}

/** What stands where a photograph is missing. */
export const picture = (name: PictureName, size: '' | 'mid' | 'big' = '') =>
  drawn(pictures[name], `picture ${size}`.trim());

/** The company's name, for the toolbar; staff have a green lamp in it. */
export const logo = (isStaff = false) => drawn(pictures.logo, isStaff ? 'logo staff' : 'logo');

function elementOf(source: string): SVGElement {
  let element = elements.get(source);
  if (!element) {
    const holder = document.createElement('template');
    holder.innerHTML = source;
    element = holder.content.firstElementChild as SVGElement;
    element.setAttribute('class', 'icon');
    element.setAttribute('aria-hidden', 'true');
    elements.set(source, element);
  }
  return element.cloneNode(true) as SVGElement;
}

/** An icon for a component that builds its element itself. */
export function iconElement(name: IconName): SVGElement {
  const source = sources.get(name);
  if (source) return elementOf(source);
  const waiting = elementOf(blank);
  // It stays the same element: whoever asked for it may have marked or removed it.
  void loadIcons().then(() => {
    const drawing = elementOf(sources.get(name) ?? blank);
    for (const { name: each, value } of drawing.attributes)
      if (each !== 'class') waiting.setAttribute(each, value);
    waiting.replaceChildren(...drawing.childNodes);
  });
  return waiting;
}
