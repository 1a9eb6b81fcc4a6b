/*
 * Turns the path of a picture into a complete SVG text, either a stored drawing or a brand's name
 * set on a plate. Both go through one wrapper, which adds the shared style and a view box 120
 * high. Undefined means that there is no such picture.
 */
import { findBrand } from './company/products/brands.ts';
import { drawings } from './drawings.ts';

const STYLE = `svg{fill:#fff;stroke:#141c1f;stroke-width:1.25px;stroke-linejoin:round}
.body{fill:#e6eae8}.dark{fill:#707c77}.thin{fill:none;stroke-width:1px}
.axis{fill:none;stroke:#707c77;stroke-width:.75px;stroke-dasharray:9 2 2 2}
.teeth{fill:none;stroke-width:6px;stroke-dasharray:4 4}
.tube,.bore{fill:none;stroke-width:14px}.bore{stroke:#e6eae8;stroke-width:11.5px}
.tube.slim{stroke-width:9px}.bore.slim{stroke-width:6.5px}`;

/**
 * The picture at an address: "item/bearing-00106735.svg" shows the drawing "bearing", "brand/10013.svg" that brand's
 * name plate. What isn't known is missing, as some pictures are.
 */
export function picture(path: string): string | undefined {
  const [name = ''] = (path.split('/').at(-1) ?? '').split('.');
  if (path.startsWith('brand/')) return namePlate(findBrand(name)?.name);
  // The item number goes, and "_small" with it: "bearing-00106735_small" becomes "bearing".
  const kind = name.replace(/-\d+(_small)?$/, '');
  // Without the check for own keys, a name like "constructor" would find something inherited.
  return Object.hasOwn(drawings, kind) ? image(120, drawings[kind]!) : undefined;
}

function image(width: number, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} 120"><style>${STYLE}</style>${content}</svg>`;
}

function namePlate(name?: string): string | undefined {
  if (!name) return undefined;
  // A bare ampersand would make the SVG malformed. Capitals come first, since "&AMP;" is no XML
  // entity.
  const text = name.toUpperCase().replace(/&/g, '&amp;');
  const place = 'x="180" y="72" text-anchor="middle" font-family="sans-serif" font-weight="700"';
  return image(
    360,
    `<rect class="body" x="6" y="16" width="348" height="88" rx="6"/><rect x="14" y="24" width="332" height="72" rx="2"/>
<text ${place} font-size="34" style="fill:#141c1f;stroke:none">${text}</text>`,
  );
}
