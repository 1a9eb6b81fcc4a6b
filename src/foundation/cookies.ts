const write = (name: string, value: string, expires: Date, more = '') => {
  document.cookie = `${name}=${value}; expires=${expires.toUTCString()}${more}`;
};

export const setCookie = (name: string, value: string, days: number) =>
  write(name, value, new Date(Date.now() + days * 864e5));

/** Lasts until the browser closes, for every page of the address. */
export const setPageCookie = (name: string, value: string) => {
  document.cookie = `${name}=${value}; path=/`;
};

/** The value of a cookie; empty for one that isn't there. */
export function getCookie(name: string): string {
  const cookies = document.cookie.split(';').map((each) => each.trimStart());
  return cookies.find((each) => each.startsWith(`${name}=`))?.slice(name.length + 1) ?? '';
}

export const checkCookie = (name: string) => getCookie(name) !== '';

export const deleteCookie = (name: string) => write(name, '', new Date(0), '; path=/');
