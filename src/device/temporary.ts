let note = (_takeBack: () => void) => {};

/**
 * Whatever takes another's place, or adds to it, says with this how it is taken back. What a test puts in place goes
 * with the test by itself.
 */
export function temporary(takeBack: () => void) {
  note(takeBack);
  return takeBack;
}

export function noteTemporary(noted: (takeBack: () => void) => void) {
  note = noted;
}
