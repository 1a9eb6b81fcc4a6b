/*
 * Builds the tree of categories from the paths of the catalogue's lines and looks up places in it
 * by path or id. Paths can be given in three languages, though only the first level is translated.
 */
import { catalogue, contents, type Line, type Product } from './catalogue.ts';

export interface Category {
  id: number;
  /** Names from the top down to its own. */
  path: readonly string[];
  children: Category[];
  /** The families in it and below. */
  lines: Line[];
}

const LANGUAGES = ['en', 'es', 'fr'] as const;

/** Spanish and French names of the first level; below it English is used everywhere. */
const TRANSLATIONS: Record<string, readonly [string, string]> = {
  Bearings: ['Rodamientos', 'Roulements'],
  'Belts & Sheaves': ['Correas y poleas', 'Courroies et poulies'],
  'Chain & Sprockets': ['Cadenas y piñones', 'Chaînes et pignons'],
  'Conveyor Components': ['Componentes de transportadores', 'Composants de convoyeurs'],
  Couplings: ['Acoplamientos', 'Accouplements'],
  'Electric Motors': ['Motores eléctricos', 'Moteurs électriques'],
  Fasteners: ['Tornillería', 'Fixations'],
  'Fluid Power': ['Hidráulica y neumática', 'Hydraulique et pneumatique'],
  'Gears & Drives': ['Engranajes y transmisiones', 'Engrenages et entraînements'],
  'Hose & Fittings': ['Mangueras y conexiones', 'Tuyaux et raccords'],
  'Linear Motion': ['Movimiento lineal', 'Mouvement linéaire'],
  Lubrication: ['Lubricación', 'Lubrification'],
  Pumps: ['Bombas', 'Pompes'],
  Safety: ['Seguridad', 'Sécurité'],
  Seals: ['Sellos', "Joints d'étanchéité"],
  Tools: ['Herramientas', 'Outils'],
};

/** All categories below an invisible first one. */
export function taxonomy(): Category {
  let count = 0;
  // Ids count up in the order categories are first met, before sorting: the top gets 1000, the
  // first line's categories 1001 and up. Reordering the lines therefore changes ids.
  const make = (path: string[]): Category => ({ id: 1000 + count++, path, children: [], lines: [] });
  const top = make([]);
  for (const line of catalogue.get(contents).lines) {
    let category = top;
    top.lines.push(line);
    line.path.forEach((name, level) => {
      // Comparing one name is enough, since siblings share everything above it.
      let child = category.children.find((each) => each.path[level] === name);
      if (!child) category.children.push((child = make(line.path.slice(0, level + 1))));
      // Every level of the path gets the line, so `isWithin` needs no walk down the tree.
      child.lines.push(line);
      category = child;
    });
  }
  sort(top);
  return top;
}

function sort({ children }: Category): void {
  children.sort((a, b) => nameOf(a).localeCompare(nameOf(b), 'en'));
  children.forEach(sort);
}

export function nameOf({ path }: Category): string {
  return path.at(-1) ?? '';
}

/** A path in one of the languages, its parts separated by ">". */
export function pathIn(language: string, { path }: Pick<Category, 'path'>): string {
  // English and unknown languages give index -1, which finds nothing, so the English name stays.
  const translated = TRANSLATIONS[path[0] ?? '']?.[['es', 'fr'].indexOf(language)];
  return [translated ?? path[0], ...path.slice(1)].join('>');
}

/** One text for each language. */
export function inLanguages<T>(text: (language: string) => T): Record<string, T> {
  return Object.fromEntries(LANGUAGES.map((language) => [language, text(language)]));
}

/** By its path in any language. */
export function findCategory(path: string, from = catalogue.get(taxonomy)): Category | undefined {
  // Blanks around ">" don't matter: "Rodamientos > Ball Bearings" finds the same category as
  // "Bearings>Ball Bearings".
  const wanted = path
    .split('>')
    .map((part) => part.trim())
    .join('>');
  const isWanted = (category: Category) =>
    LANGUAGES.some((language) => pathIn(language, category) === wanted);
  // Only children are compared, so the invisible top is never found by path.
  for (const child of from.children) {
    const found = isWanted(child) ? child : findCategory(path, child);
    if (found) return found;
  }
  return undefined;
}

export function findCategoryById(id: string, from = catalogue.get(taxonomy)): Category | undefined {
  // Unlike the search by path, this tests the starting category too, so "1000" returns the top.
  if (String(from.id) === id) return from;
  for (const child of from.children) {
    const found = findCategoryById(id, child);
    if (found) return found;
  }
  return undefined;
}

export function isWithin({ line }: Product, category: Category): boolean {
  return category.lines.includes(line);
}
