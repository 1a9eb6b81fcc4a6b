const settled = (begin: (done: () => void) => unknown) =>
  new Promise<void>((done) => {
    begin(done);
    // An answer may take long, and nothing is drawn in a tab that nobody sees.
    setTimeout(done, 100);
  });

/** The page with which `index.html` begins before the application has come. */
export const firstPicture = () => document.querySelector('#loading.first-page');

/** What it has asked for may have come while the browser was busy: it is seen before the application is built. */
export async function showWhatHasCome() {
  await settled((done) => window.asked?.reply.catch(() => {}).finally(done) ?? done());
  await settled((done) => requestAnimationFrame(() => setTimeout(done)));
}

/** Gives way to the page itself, in which what was begun goes on. */
export async function goOnFrom(picture: Element, main: Element) {
  const both = (selector: string) =>
    [picture, main].map((each) => each.querySelector<HTMLInputElement>(selector));
  const isBehind = () => {
    const [shown, own] = both('.row');
    return shown && !own;
  };
  for (let step = 0; step < 100 && isBehind(); step++) await new Promise((drawn) => setTimeout(drawn));
  const [list, ownList] = both('.scrollable');
  const [box, ownBox] = both('input');
  const top = list?.scrollTop;
  const isTyping = box === document.activeElement;
  picture.remove();
  // Whoever has tapped on something is on another page by now.
  if (location.hash.length > 1) return;
  if (ownList && top) ownList.scrollTop = top;
  if (isTyping) ownBox?.focus();
  if (!ownBox || !box?.value) return;
  ownBox.value = box.value;
  ownBox.dispatchEvent(new Event('input', { bubbles: true }));
}
