/** "name*=UTF-8''a%20b.pdf" where it is given, else "name=…" with or without quotation marks. */
function namedIn(disposition: string) {
  const encoded = /filename\*\s*=\s*([\w-]+)'[^']*'([^;]+)/i.exec(disposition);
  if (encoded) {
    try {
      return decodeURIComponent(encoded[2]!.trim());
    } catch {
      // the plain name counts
    }
  }
  const quoted = /filename\s*=\s*"((?:[^"\\]|\\.)*)"/i.exec(disposition);
  if (quoted) return quoted[1]!.replaceAll(/\\(["\\])/g, '$1');
  return /filename\s*=\s*([^;]+)/i.exec(disposition)?.[1]?.trim();
}

/** No folders, no characters that file systems refuse, no name that hides or leads upwards. */
const cleaned = (name: string) =>
  name
    .split(/[\\/]/)
    .at(-1)!
    // oxlint-disable-next-line no-control-regex
    .replaceAll(/[\u0000-\u001f:*?"<>|]/g, '')
    .replace(/^[.\s]+/, '')
    .trim();

/** The name under which a reply's bytes are saved: the server's, else the time. */
export function fileNameOf(headers: Headers) {
  const name = namedIn(headers.get('content-disposition') ?? '');
  return (name && cleaned(name)) || String(Date.now());
}
