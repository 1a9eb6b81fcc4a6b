const isNumber = (text: string) => /^\d+$/.test(text);

const lastNull = '\0';

function bytesOf(text: string) {
  return Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join('');
}

function textOf(bytes: string) {
  return new TextDecoder('utf-8', { ignoreBOM: true }).decode(
    Uint8Array.from(bytes, (letter) => letter.charCodeAt(0)),
  );
}

const encoded = (text: string) =>
  btoa(bytesOf(text)).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');

/** Writes any text as one segment of a route, of letters, digits, "-" and "_"; numbers stay as they are. */
export const Base64 = {
  encode(text: string): string {
    if (isNumber(text)) return text;
    const segment = encoded(text);
    // Such a text would be read as a number, or lose its end.
    return isNumber(segment) || text.endsWith(lastNull) ? encoded(text + lastNull) : segment;
  },

  /** What can't have been encoded is the text itself. */
  decode(segment: string): string {
    if (isNumber(segment) || /[^\w-]/.test(segment) || segment.length % 4 === 1) return segment;
    const text = textOf(atob(segment.replaceAll('-', '+').replaceAll('_', '/')));
    return text.endsWith(lastNull) ? text.slice(0, -1) : text;
  },
};
