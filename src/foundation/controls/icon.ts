import { html, type TemplateResult } from 'lit-html';
import { icons } from '../../resources/icons';
import { pictures } from '../../resources/pictures';

export type IconName = keyof typeof icons;
export type PictureName = keyof typeof pictures;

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

/** An icon for a template; it takes the colour and size of the text around it. */
export const icon = (name: IconName) => drawn(icons[name], 'icon');

/** What stands where a photograph is missing. */
export const picture = (name: PictureName, size: '' | 'mid' | 'big' = '') =>
  drawn(pictures[name], `picture ${size}`.trim());

export const logo = () => drawn(pictures.logo, 'logo');

/** An icon for a component that builds its element itself. */
export function iconElement(name: IconName): SVGElement {
  let element = elements.get(name);
  if (!element) {
    const holder = document.createElement('template');
    holder.innerHTML = icons[name];
    element = holder.content.firstElementChild as SVGElement;
    element.setAttribute('class', 'icon');
    element.setAttribute('aria-hidden', 'true');
    elements.set(name, element);
  }
  return element.cloneNode(true) as SVGElement;
}
