import type { Plugin, Rolldown } from 'vite';

/** Takes the place of Vite's own: runs in the page, around each `import()`. */
const loader = `
  // Come again, those of the page itself would count more than what later parts say.
  const own = [...document.querySelectorAll('link[rel=stylesheet]')].map((link) => [link.href, true]);
  const linked = Object.fromEntries(own);
  const addLink = (rel, href) => {
    const link = Object.assign(document.createElement('link'), { rel, href });
    document.head.append(link);
    return link;
  };
  const addSheet = (href) =>
    new Promise((resolve, reject) => {
      const link = addLink('stylesheet', href);
      link.onload = resolve;
      link.onerror = () => {
        link.remove();
        reject(new Error(href));
      };
    });
  // Firefox and Chrome before 156 never ask again for a script that they couldn't have once: they import only what is
  // there, and no page for maintenance in its place. A device's own files always are, and can't be fetched.
  const asksOnce = location.host && /Firefox|Chrome\\/1([0-4]\\d|5[0-5])/.test(navigator.userAgent);
  const fetchScript = async (href) => {
    const { type } = await (await fetch(href)).blob();
    if (!/script/.test(type)) throw new Error(href);
  };
  const add = async (href) => {
    try {
      await (linked[href] ??= href.endsWith('.css')
        ? addSheet(href)
        : asksOnce
          ? fetchScript(href)
          : addLink('modulepreload', href));
    } catch (error) {
      delete linked[href];
      throw error;
    }
  };
  export const __vitePreload = (load, files = [], from) => {
    // Without others, a part's own script isn't named.
    const wanted = asksOnce && !files.length ? /[^\`'"]+\\.js/.exec(load) : files;
    const added = Promise.all(wanted.map((each) => add(new URL(each, from).href)));
    return Promise.all([asksOnce ? added.then(load) : load(), added])
      .then(([part]) => part)
      .catch((error) => {
        dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload: error }));
        throw error;
      });
  };`;

/** The styles of all parts in the order in which Vite would write them into one sheet. */
function sheetsInOrder(bundle: Rolldown.OutputBundle): string[] {
  const chunks = new Set<Rolldown.OutputChunk>();
  const sheets = new Set<string>();
  const later = new Set<string>();
  function collect(name: string) {
    const chunk = bundle[name];
    if (chunk?.type !== 'chunk' || chunks.has(chunk)) return;
    chunks.add(chunk);
    chunk.imports.forEach(collect);
    for (const each of chunk.dynamicImports) later.add(each);
    for (const each of chunk.viteMetadata!.importedCss) sheets.add(each);
  }
  for (const [name, each] of Object.entries(bundle)) if (each.type === 'chunk' && each.isEntry) collect(name);
  // It grows meanwhile.
  for (const each of later) collect(each);
  return [...sheets];
}

/** In the place of a link, so that the page is drawn without asking the server again. */
function writeIntoPage(bundle: Rolldown.OutputBundle, sheet: string) {
  const styles = String((bundle[sheet] as Rolldown.OutputAsset).source);
  const page = bundle['index.html'] as Rolldown.OutputAsset;
  const link = new RegExp(`<link [^>]*${sheet}">`);
  page.source = String(page.source).replace(link, () => `<style>${styles}</style>`);
  delete bundle[sheet];
}

/**
 * The styles of the first screen stand in the page itself.
 *
 * All scripts of a part that comes later are asked for at once, not one level after the other. The styles of all of them
 * stand in one sheet, which the first screen doesn't wait for: it comes beside the first part that needs any of it. A
 * part that can't be had is told as `offerNewBuilds` expects it.
 */
export function laterParts(): Plugin {
  return {
    name: 'later-parts',
    enforce: 'post',
    apply: 'build',
    load: { order: 'pre', handler: (id) => (id === '\0vite/preload-helper.js' ? loader : null) },
    generateBundle(_options, bundle) {
      const chunks = Object.values(bundle).filter((each) => each.type === 'chunk');
      const first = new Set(
        chunks.flatMap((each) => (each.isEntry ? [...each.viteMetadata!.importedCss] : [])),
      );
      const later = sheetsInOrder(bundle).filter((each) => !first.has(each));
      if (!later.length) return;
      const source = later.map((each) => (bundle[each] as Rolldown.OutputAsset).source).join('');
      const sheet = this.getFileName(this.emitFile({ type: 'asset', name: 'later.css', source }));
      for (const { viteMetadata } of chunks) {
        const styles = viteMetadata!.importedCss;
        const isStyled = later.filter((each) => styles.delete(each)).length > 0;
        if (isStyled) styles.add(sheet);
        for (const each of first) styles.delete(each);
      }
      for (const each of later) delete bundle[each];
      for (const each of first) writeIntoPage(bundle, each);
    },
  };
}
