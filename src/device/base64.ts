/** Bytes as a text that any storage keeps. */
export const toText = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));
export const toBytes = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
