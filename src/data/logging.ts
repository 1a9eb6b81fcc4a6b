/* oxlint-disable no-console */

/** The platform's log. Never hand it passwords, tokens or what people typed. */
export const logging = {
  log: (message: unknown) => console.log(message),
  warn: (message: unknown) => console.warn(message),
  error: (message: unknown) => console.error(message),
  info: (message: unknown) => console.info(message),
  debug: (message: unknown) => console.debug(message),
};
