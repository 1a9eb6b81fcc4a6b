/** The server then begins a new session. */
export function dropSessionCookie() {
  if (typeof document === 'undefined') return;
  document.cookie = `JSESSIONID=; expires=${new Date(0).toUTCString()}; path=/`;
}
